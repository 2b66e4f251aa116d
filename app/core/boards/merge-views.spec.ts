/*
 * Checks mergeViews with one board and one source: where the copied panels land, what they carry,
 * that merging a result again adds nothing, and that a hidden display time keeps panels and entry
 * away. The cases share the data built at the top, which works because merging changes neither
 * board.
 */
import { Grid } from '../../model/board/grid';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { GridViewEntry } from '../../model/board/grid-view-entry';
import type { Panel } from '../../model/board/panel';
import { aPanel } from '../../testing/a-panel';
import { mergeViews } from './merge-views';

function panel(id: number, row: number, column: number, gridId: number): Panel {
  return aPanel({ id, row, column, parentGridId: gridId, navigationGridId: 40, calendarViewId: 3, name: `Taste ${id}` });
}

function grid(id: number, panels: Panel[], entries: GridViewEntry[] = []): Grid {
  return new Grid(id, 4, 6, 0, 0, panels, new GridAccessibilitySettings(), [], undefined, undefined, entries);
}

describe('views of other boards', () => {
  // Panel 23 stands in column 2, outside the rectangles of both entries, so it must not turn up in
  // a result.
  const source = grid(2, [panel(20, 2, 0, 2), panel(21, 3, 1, 2), panel(22, 1, 0, 2), panel(23, 3, 2, 2)]);
  // Entry 1 moves rows 2 to 3 and columns 0 to 1 to row 0, column 4: panel 21 at (3, 1) lands on
  // (3 + 0 - 2, 1 + 4 - 0) = (1, 5).
  const entries = [new GridViewEntry(1, 2, 2, 3, 0, 1, 0, 4, 'EVERY:MO'), new GridViewEntry(2, 2, 1, 1, 0, 0, 3, 3)];
  const board = grid(1, [panel(10, 0, 0, 1)], entries);
  const places = ({ panels }: Grid) => panels.map(({ id, row, column }) => [id, row, column]);

  it('bring their panels to the board, moved and read-only', () => {
    const merged = mergeViews(board, [source], () => true);
    expect(places(merged)).toEqual([
      [10, 0, 0],
      [20, 0, 4],
      [21, 1, 5],
      [22, 3, 3],
    ]);
    expect(merged.panels[1]).toMatchObject({
      displayTimeStringAsView: 'EVERY:MO',
      navigationGridId: 40,
      calendarViewId: 3,
      meta: { isReadonly: true },
    });
  });

  it('do so every time the same board is merged, but only once on the merged one', () => {
    const first = mergeViews(board, [source], () => true);
    const second = mergeViews(board, [source], () => true);
    expect(places(second)).toEqual(places(first));
    expect(places(mergeViews(first, [source], () => true))).toEqual(places(first));
  });

  it('stay away outside their display time', () => {
    const merged = mergeViews(board, [source], (displayTime) => displayTime !== 'EVERY:MO');
    expect(places(merged)).toEqual([
      [10, 0, 0],
      [22, 3, 3],
    ]);
    expect(merged.gridViewEntries.map(({ id }) => id)).toEqual([2]);
  });
});
