import { Grid } from '../../model/board/grid';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { aPanel } from '../../testing/a-panel';
import { withMoreRoom } from './more-room';

it('a board grows, and what lies beside it stays beside it', () => {
  // Two columns of tiles, and two beside them: the first is full.
  const places = [
    [0, 1],
    [0, 2],
    [0, 3],
    [1, 2],
    [2, 2],
  ];
  const panels = places.map(([row, column]) => aPanel({ row, column }));
  const grid = new Grid(5, 2, 2, 1, 2, panels, new GridAccessibilitySettings(), [], undefined, undefined);
  const larger = withMoreRoom(grid, 'columns');
  expect([larger.rows, larger.columns]).toEqual([2, 3]);
  expect(larger.panels.map(({ row, column }) => [row, column])).toEqual([
    [0, 1],
    [0, 4], // the place beside it is taken
    [0, 3],
    [1, 3],
    [2, 2], // below the board
  ]);
});
