export interface AnswerGridStyle {
  gridTemplateColumns: string;
  gridTemplateRows: string;
}

/**
 * How the answers of a multiple-choice task are laid out, for those who answer it as for those who make it.
 *
 * @param isNarrow on a phone that stands upright
 */
export function answerGridStyle(answerCount: number, isNarrow = false): AnswerGridStyle {
  const tracks = (count: number) => `repeat(${count}, minmax(0, 1fr))`;
  if (isNarrow) return { gridTemplateColumns: tracks(2), gridTemplateRows: tracks(Math.max(2, Math.ceil(answerCount / 2))) };
  return { gridTemplateColumns: tracks(answerCount > 4 ? 3 : 2), gridTemplateRows: tracks(answerCount > 6 ? 3 : 2) };
}
