import type { ContentStyleRecord } from '../../model/mappers/records/media.record';
import type { TaskMediaRecord } from '../../model/mappers/records/task.record';

/** Row by row. */
export const positions = [
  { name: 'top-left', label: 'Oben links', sign: '↖' },
  { name: 'top-middle', label: 'Oben', sign: '↑' },
  { name: 'top-right', label: 'Oben rechts', sign: '↗' },
  { name: 'middle-left', label: 'Links', sign: '←' },
  { name: 'center', label: 'Mitte', sign: '•' },
  { name: 'middle-right', label: 'Rechts', sign: '→' },
  { name: 'bottom-left', label: 'Unten links', sign: '↙' },
  { name: 'bottom-middle', label: 'Unten', sign: '↓' },
  { name: 'bottom-right', label: 'Unten rechts', sign: '↘' },
] as const;

/** Where the text of a picture task may stand. */
export const textPositions = [
  { name: 'top-middle', label: 'Text über Inhalt', sign: '↑' },
  { name: 'bottom-middle', label: 'Text unter Inhalt', sign: '↓' },
] as const;

export type PositionKind = 'main' | 'text';

/** The place where the other content stands can't be chosen. Without a style of its own a part has all places free. */
export function isPositionAvailable(position: string, kind: PositionKind, part: TaskMediaRecord): boolean {
  const { style, textContent, pictureContent, videoContent } = part;
  if (!style) return true;
  if (kind === 'main') return !textContent || position !== style.textContentPosition;
  return !(pictureContent || videoContent) || position !== style.mainContentPosition;
}

export function setPosition(position: string, kind: PositionKind, part: TaskMediaRecord, usual?: ContentStyleRecord | null): void {
  part.style ??= {
    mainContentPosition: usual?.mainContentPosition ?? 'center',
    textContentPosition: usual?.textContentPosition ?? 'bottom-middle',
  };
  part.style[kind === 'main' ? 'mainContentPosition' : 'textContentPosition'] = position;
}
