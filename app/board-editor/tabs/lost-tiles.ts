import type { Place } from '../../core/boards/empty-places';
import type { Grid } from '../../model/board/grid';

type Size = Pick<Grid, 'rows' | 'columns' | 'editingRows' | 'editingColumns'>;

/** How many tiles would leave the board for the editing space beside it, or would be seen nowhere any more. */
export function countLostTiles(grid: Grid, size: Size): number {
  return placesOf(grid).filter((place) => distanceFromBoard(place, size) > distanceFromBoard(place, grid)).length;
}

/** How many tiles would come out of the editing space, for everybody to see. */
export function countRevealedTiles(grid: Grid, size: Size): number {
  return placesOf(grid).filter((place) => distanceFromBoard(place, grid) === 1 && distanceFromBoard(place, size) === 0).length;
}

function placesOf({ panels, learningPathAllocations }: Grid): Place[] {
  return [...panels, ...learningPathAllocations.map(({ position }) => position)];
}

/** 0 on the board, 1 in the editing space, 2 beyond. */
function distanceFromBoard({ row, column }: Place, size: Size): number {
  if (row < size.rows && column < size.columns) return 0;
  return row < size.rows + size.editingRows && column < size.columns + size.editingColumns ? 1 : 2;
}
