import type { ScalingConfig } from '../../model/editor/editor-content';
import type { TextContentRecord } from '../../model/mappers/records/media.record';

/** Height of a line in the normal size, in parts of the area's height. */
export const TEXT_BASE_SIZE = 0.15;
const LARGEST = 0.97;
/** Between a text and the edge, or what stands beside it. */
const MARGIN = 0.01;

export interface CellConfigs {
  contents: ScalingConfig;
  /** Absent for a text that says in no known way where it stands; it isn't drawn. */
  text?: ScalingConfig;
}

/**
 * How an area shares its height among its text and the rest.
 * @param lineCount that the text needs
 */
export function cellConfigs(text: TextContentRecord | undefined, lineCount: number): CellConfigs {
  const alone = { y: 0, maxWidth: LARGEST, maxHeight: LARGEST, center: true };
  if (!text) return { contents: alone };
  const line = TEXT_BASE_SIZE * text.style.scale;
  const besideText = { maxWidth: LARGEST, maxHeight: LARGEST - line * lineCount - MARGIN, center: false };
  const ofText = { maxWidth: 0, maxHeight: line, center: false };
  switch (text.position) {
    case 'Top':
      return { contents: { y: line * lineCount + MARGIN, ...besideText }, text: { y: MARGIN, ...ofText } };
    case 'Bottom':
      return { contents: { y: MARGIN, ...besideText }, text: { y: 1 - line - MARGIN, ...ofText } };
    case 'Center':
      return { contents: alone, text: { ...ofText, y: 0, center: true } };
    default:
      return { contents: alone };
  }
}
