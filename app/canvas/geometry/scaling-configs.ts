import type { ScalingConfig } from '../../model/editor/editor-content';
import type { TextContentRecord } from '../../model/mappers/records/media.record';

const LARGEST = 0.97;

export interface CellConfigs {
  contents: ScalingConfig;
  /** Absent for a text that says in no known way where it stands; it isn't drawn. */
  text?: ScalingConfig;
}

/**
 * How an area shares its height among its text and the rest.
 * @param block the size of the letters and of the whole text, in parts of the area's height
 */
export function cellConfigs(text: TextContentRecord | undefined, block = { fontSize: 0, height: 0 }): CellConfigs {
  const alone = { y: 0, maxWidth: LARGEST, maxHeight: LARGEST, center: true };
  if (!text) return { contents: alone };
  const rest = 1 - block.height;
  const besideText = { maxWidth: LARGEST, maxHeight: LARGEST * rest, center: false };
  const ofText = { maxWidth: 0, maxHeight: block.fontSize, center: false };
  switch (text.position) {
    case 'Top':
      return { contents: { y: 1 - rest, ...besideText }, text: { y: 0, ...ofText } };
    case 'Bottom':
      return { contents: { y: 0, ...besideText }, text: { y: 1 - block.height, ...ofText } };
    case 'Center':
      return { contents: alone, text: { ...ofText, y: 0, center: true } };
    default:
      return { contents: alone };
  }
}
