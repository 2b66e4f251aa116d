import type { DisplayTimeOption } from '../../model/options/display-time-option';
import type { BoardSize } from '../../grid/board/board-layout';

/** A place of a board, counted from 0. */
export interface CellPoint {
  /** Column. */
  x: number;
  /** Row. */
  y: number;
}

/** How many columns and rows an area has beside its first ones: a single place has none. */
export interface PlacementSize {
  width: number;
  height: number;
}

/** A coloured frame over places of a board. Rows and columns count from 0, both ends belong to it. */
export interface EntryAreaOverlay {
  color: string;
  /** The view that lies there; nothing for an area that is just being chosen or placed. */
  entryId?: number;
  displayTimeData?: DisplayTimeOption;
  rowIndexStart: number;
  rowIndexEnd: number;
  columnIndexStart: number;
  columnIndexEnd: number;
}

const chosen = 'rgba(255,0,0,0.8)';

/** The rectangle that holds all these places, and those between them. */
export function areaAround(cells: readonly CellPoint[]): EntryAreaOverlay | undefined {
  if (!cells.length) return undefined;
  const columns = cells.map(({ x }) => x);
  const rows = cells.map(({ y }) => y);
  return {
    color: chosen,
    rowIndexStart: Math.min(...rows),
    rowIndexEnd: Math.max(...rows),
    columnIndexStart: Math.min(...columns),
    columnIndexEnd: Math.max(...columns),
  };
}

export function sizeOf(area: EntryAreaOverlay): PlacementSize {
  return { width: area.columnIndexEnd - area.columnIndexStart, height: area.rowIndexEnd - area.rowIndexStart };
}

export function fitsOn({ columns, rows }: BoardSize, { width, height }: PlacementSize): boolean {
  return width < columns && height < rows;
}

/** An area of this size around a place, as far as the board's edges allow. */
export function areaAt({ x, y }: CellPoint, { width, height }: PlacementSize, { columns, rows }: BoardSize): EntryAreaOverlay {
  const start = (middle: number, length: number, count: number) =>
    Math.max(0, Math.min(Math.floor(middle - length / 2), count - length - 1));
  const columnIndexStart = start(x, width, columns);
  const rowIndexStart = start(y, height, rows);
  return {
    color: chosen,
    rowIndexStart,
    rowIndexEnd: rowIndexStart + height,
    columnIndexStart,
    columnIndexEnd: columnIndexStart + width,
  };
}
