import type { Grid } from '../../model/board/grid';

type Size = Pick<Grid, 'rows' | 'columns' | 'editingRows' | 'editingColumns'>;

/** How many tiles would leave the board for the editing space beside it, or would be seen nowhere any more. */
export function countLostTiles(grid: Grid, size: Size): number {
  const places = [...grid.panels, ...grid.learningPathAllocations.map(({ position }) => position)];
  return places.filter((place) => distanceFromBoard(place, size) > distanceFromBoard(place, grid)).length;
}

/** 0 on the board, 1 in the editing space, 2 beyond. */
function distanceFromBoard({ row, column }: { row: number; column: number }, size: Size): number {
  if (row < size.rows && column < size.columns) return 0;
  return row < size.rows + size.editingRows && column < size.columns + size.editingColumns ? 1 : 2;
}
