/** A file that the survey editor holds until the survey is saved. */
export interface PendingSurveyFile {
  type: 'picture' | 'audio';
  file: File;
  /**
   * What it belongs to ("q": a question, "a": one of its options, "t": the small picture of a question) and its id: "q-3" is the
   * question with the id -3, which isn't stored yet.
   */
  targetIdentifier: string;
}

type Target = 'q' | 'a' | 't';

export function targetOf(kind: Target, id: number): string {
  return `${kind}${id}`;
}

export function readTarget(targetIdentifier: string): { kind: Target; id: number } {
  return { kind: targetIdentifier[0] as Target, id: Number(targetIdentifier.slice(1)) };
}
