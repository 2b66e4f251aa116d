import type { Grid } from '../../model/board/grid';

/** A place of a board, counted from 0. */
export interface Place {
  row: number;
  column: number;
}

export function isFree(grid: Grid, { row, column }: Place): boolean {
  return emptyPlaces(grid, true).some((place) => place.row === row && place.column === column);
}

/** The places that hold neither a panel nor a learning path, row by row. */
export function emptyPlaces(grid: Grid, withEditingSpace: boolean): Place[] {
  const key = ({ row, column }: Place) => `${row}/${column}`;
  const occupied = new Set([...grid.panels, ...grid.learningPathAllocations.map(({ position }) => position)].map(key));
  const rows = grid.rows + (withEditingSpace ? grid.editingRows : 0);
  const columns = grid.columns + (withEditingSpace ? grid.editingColumns : 0);
  return Array.from({ length: rows * columns }, (_, index) => ({
    row: Math.floor(index / columns),
    column: index % columns,
  })).filter((place) => !occupied.has(key(place)));
}
