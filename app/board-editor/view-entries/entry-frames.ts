import { createDisplayTimeData } from '../../core/boards/display-time-rules';
import type { GridViewEntry } from '../../model/board/grid-view-entry';
import { areaColor } from '../../model/boxed-contents/area-palette';
import type { EntryAreaOverlay } from './areas';

export interface EntryFrames {
  /** Over the places of the source that are shown elsewhere. */
  source: EntryAreaOverlay[];
  /** Over the places where the target shows them. */
  target: EntryAreaOverlay[];
}

const grey = 'rgba(128, 128, 128, 0.3)';

/** Marks each view of the chosen source by a colour of its own, the same on both boards; those of other boards are grey. */
export function entryFrames(entries: readonly GridViewEntry[], sourceGridId: number | undefined): EntryFrames {
  const frames: EntryFrames = { source: [], target: [] };
  for (const entry of entries) {
    const isOfSource = entry.sourceGridId === sourceGridId;
    const frame = {
      color: isOfSource ? areaColor(frames.source.length) : grey,
      entryId: entry.id,
      displayTimeData: entry.displayTime ? createDisplayTimeData(entry.displayTime) : undefined,
    };
    frames.target.push({
      ...frame,
      rowIndexStart: entry.targetRow,
      rowIndexEnd: entry.targetRow + entry.sourceRowEnd - entry.sourceRowStart,
      columnIndexStart: entry.targetColumn,
      columnIndexEnd: entry.targetColumn + entry.sourceColumnEnd - entry.sourceColumnStart,
    });
    if (!isOfSource) continue;
    frames.source.push({
      ...frame,
      rowIndexStart: entry.sourceRowStart,
      rowIndexEnd: entry.sourceRowEnd,
      columnIndexStart: entry.sourceColumnStart,
      columnIndexEnd: entry.sourceColumnEnd,
    });
  }
  return frames;
}
