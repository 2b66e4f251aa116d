/*
 * Checks both tile counts against one small board that is given several new sizes.
 */
import { Grid } from '../../model/board/grid';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { aPanel } from '../../testing/a-panel';
import { countLostTiles, countRevealedTiles } from './lost-tiles';

// The last two numbers are the tiles lost and revealed. In the larger board column 2 comes out of
// the editing space and counts as revealed; column 5 was beyond it before, so it counts as
// neither.
it.each([
  ['as large as before', { rows: 2, columns: 2, editingRows: 0, editingColumns: 1 }, 0, 0],
  ['without its last column', { rows: 2, columns: 1, editingRows: 0, editingColumns: 2 }, 1, 0],
  ['without its editing space', { rows: 2, columns: 2, editingRows: 0, editingColumns: 0 }, 1, 0],
  ['smaller and without editing space', { rows: 1, columns: 1, editingRows: 0, editingColumns: 0 }, 2, 0],
  ['larger', { rows: 2, columns: 9, editingRows: 0, editingColumns: 0 }, 0, 1],
])('a board %s neither loses nor shows a tile unnoticed', (_, size, lost, revealed) => {
  // One tile on the board, one in the editing space, one that can't be seen as it is.
  const panels = [1, 2, 5].map((column) => aPanel({ row: 0, column }));
  // Two rows and two columns with one extra column: column 1 is on the board, column 2 in the
  // editing space, column 5 beyond both.
  const grid = new Grid(5, 2, 2, 0, 1, panels, new GridAccessibilitySettings(), [], undefined, undefined);
  expect([countLostTiles(grid, size), countRevealedTiles(grid, size)]).toEqual([lost, revealed]);
});
