import { GridTrackSize } from '../../model/board/grid-track-size';
import { Direction } from '../../model/options/direction';

/** Where a row and a column of a layout meet; both count from 0. */
export interface Slot {
  row: number;
  column: number;
}

/** Grid lines, counted from 1; the end lines no longer belong to the area. */
export interface AreaBounds {
  rowStart: number;
  rowEnd: number;
  columnStart: number;
  columnEnd: number;
}

/** An area of a layout under work. */
export interface LayoutEditorArea extends AreaBounds {
  /** Its place in the page, where it has one; new areas count on from there. Gives it its name and its colour for good. */
  index: number;
  hasContent: boolean;
}

/** Fails for a list that can't be read. */
export function readTracks(template: string): GridTrackSize[] {
  return template.split(' ').map((track) => new GridTrackSize(track));
}

export function writeTracks(tracks: readonly GridTrackSize[]): string {
  return tracks.join(' ');
}

/** The first tracks, and even ones behind them. */
export function withCount(tracks: readonly GridTrackSize[], count: number): GridTrackSize[] {
  return Array.from({ length: count }, (_, index) => tracks[index] ?? new GridTrackSize('1fr'));
}

/** The rectangle that has both slots as its corners, in whatever order. */
export function spannedBounds(a: Slot, b: Slot): AreaBounds {
  return {
    rowStart: Math.min(a.row, b.row) + 1,
    rowEnd: Math.max(a.row, b.row) + 2,
    columnStart: Math.min(a.column, b.column) + 1,
    columnEnd: Math.max(a.column, b.column) + 2,
  };
}

function firstSlot({ rowStart, columnStart }: AreaBounds): Slot {
  return { row: rowStart - 1, column: columnStart - 1 };
}

function lastSlot({ rowEnd, columnEnd }: AreaBounds): Slot {
  return { row: rowEnd - 2, column: columnEnd - 2 };
}

export function covers({ rowStart, rowEnd, columnStart, columnEnd }: AreaBounds, { row, column }: Slot): boolean {
  return row >= rowStart - 1 && row <= rowEnd - 2 && column >= columnStart - 1 && column <= columnEnd - 2;
}

function slotsOf(bounds: AreaBounds): Slot[] {
  const [first, last] = [firstSlot(bounds), lastSlot(bounds)];
  return slotsOfGrid(last.row - first.row + 1, last.column - first.column + 1).map(({ row, column }) => ({
    row: row + first.row,
    column: column + first.column,
  }));
}

/** Row by row. */
export function slotsOfGrid(rows: number, columns: number): Slot[] {
  return Array.from({ length: Math.max(0, rows * columns) }, (_, index) => ({
    row: Math.floor(index / columns),
    column: index % columns,
  }));
}

export function isSameSlot(a: Slot | undefined, b: Slot | undefined): boolean {
  return a?.row === b?.row && a?.column === b?.column;
}

export function hasSameBounds(a: AreaBounds, b: AreaBounds): boolean {
  return a.rowStart === b.rowStart && a.rowEnd === b.rowEnd && a.columnStart === b.columnStart && a.columnEnd === b.columnEnd;
}

/** Areas that others hide completely. @param areas the lowest first */
export function coveredAreas<Area extends AreaBounds>(areas: readonly Area[]): Area[] {
  return areas.filter((area, index) => slotsOf(area).every((slot) => areas.slice(index + 1).some((above) => covers(above, slot))));
}

/** The slot from which an area is drawn anew when somebody only says where it should end: its corner on the far side. */
export function anchorOf(area: AreaBounds, end: Slot): Slot {
  const [first, last] = [firstSlot(area), lastSlot(area)];
  return { row: end.row > last.row ? first.row : last.row, column: end.column > last.column ? first.column : last.column };
}

/** First and last slot of the area with one track more or less on a side. */
export function resized(area: AreaBounds, side: Direction, change: 'grow' | 'shrink'): [Slot, Slot] {
  const [first, last] = [firstSlot(area), lastSlot(area)];
  const step = change === 'grow' ? 1 : -1;
  if (side === Direction.North) first.row -= step;
  if (side === Direction.West) first.column -= step;
  if (side === Direction.South) last.row += step;
  if (side === Direction.East) last.column += step;
  return [first, last];
}

export function canGrow({ rowStart, rowEnd, columnStart, columnEnd }: AreaBounds, side: Direction, rows: number, columns: number): boolean {
  switch (side) {
    case Direction.North:
      return rowStart > 1;
    case Direction.West:
      return columnStart > 1;
    case Direction.South:
      return rowEnd <= rows;
    case Direction.East:
      return columnEnd <= columns;
  }
}

export function canShrink({ rowStart, rowEnd, columnStart, columnEnd }: AreaBounds, side: Direction): boolean {
  const isUpright = side === Direction.North || side === Direction.South;
  return isUpright ? rowEnd - rowStart >= 2 : columnEnd - columnStart >= 2;
}
