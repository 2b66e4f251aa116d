/** A file that the survey editor holds until the survey is saved. */
export interface PendingSurveyFile {
  type: 'picture' | 'audio';
  file: File;
  /**
   * Owner ("q": the question itself, "a": one of its options), kind ("p": picture, "a": sound, "t": thumbnail) and id: "qp-3"
   * is the picture of the question with the id -3, which isn't stored yet.
   */
  targetIdentifier: string;
}

type Owner = 'q' | 'a';
export type TargetKind = 'p' | 'a' | 't';

export function targetOf(owner: Owner, kind: TargetKind, id: number): string {
  return `${owner}${kind}${id}`;
}

export function removeTargetFiles(
  files: readonly PendingSurveyFile[],
  owner: Owner,
  kinds: readonly TargetKind[],
  id: number,
): PendingSurveyFile[] {
  const targets = kinds.map((kind) => targetOf(owner, kind, id));
  return files.filter(({ targetIdentifier }) => !targets.includes(targetIdentifier));
}

/** One file for each target and type; the newest comes last. */
export function addOrReplaceFile(
  targetIdentifier: string,
  type: PendingSurveyFile['type'],
  file: File,
  files: readonly PendingSurveyFile[],
): PendingSurveyFile[] {
  const others = files.filter((each) => each.targetIdentifier !== targetIdentifier || each.type !== type);
  return [...others, { type, file, targetIdentifier }];
}
