import type { LabelArrowRecord, LabelRequest } from '../../../model/mappers/records/task.record';

/** Its tip lies there; it begins at its label. */
export function createArrow({ x, y }: { x: number; y: number }): LabelArrowRecord {
  return { location: { x, y, width: 0, height: 0 }, style: { fillColor: '#ffffff', borderColor: '#000000', width: 30, borderWidth: 5 } };
}

/** One text always stays: an answer has to be right somehow. */
export function removeText({ correctTexts }: LabelRequest, index: number): void {
  if (correctTexts.length > 1) correctTexts.splice(index, 1);
}

/** What keeps a task from being answered. */
export function labelingProblem({ labels }: { labels: readonly LabelRequest[] }): string | undefined {
  const place = labels.findIndex(({ correctTexts }) => !correctTexts.some((text) => text.trim()));
  return place < 0 ? undefined : `Beschriftung ${place + 1} braucht einen Text.`;
}

/** Nobody could find an empty one, and where it stands first, no answer would count as right. */
export function removeBlankTexts(label: LabelRequest): void {
  const written = label.correctTexts.filter((text) => text.trim());
  if (written.length) label.correctTexts = written;
}
