export interface AnswerGridStyle {
  gridTemplateColumns: string;
  gridTemplateRows: string;
}

/** How the answers of a multiple-choice task are laid out, for those who answer it as for those who make it. */
export function answerGridStyle(answerCount: number): AnswerGridStyle {
  const tracks = (count: number) => `repeat(${count}, minmax(0, 1fr))`;
  return { gridTemplateColumns: tracks(answerCount > 4 ? 3 : 2), gridTemplateRows: tracks(answerCount > 6 ? 3 : 2) };
}
