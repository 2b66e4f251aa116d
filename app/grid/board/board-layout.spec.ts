/*
 * Checks the layout functions of a board on small made-up grids: reading order, first tile,
 * upright layout and row colours. Places go in and come out as short strings, so that an expected
 * order can be read directly from the test.
 */
import type { Place } from '../../core/boards/empty-places';
import type { Grid } from '../../model/board/grid';
import { ColorConfig } from '../../model/board/color-config';
import type { GridDesign } from '../../model/board/grid-design';
import { PanelColor } from '../../model/board/panel-color';
import { displayedPanels, firstPanel, rowColor, uprightLayout } from './board-layout';

/** Panels by their places, written "row/column". */
function aGrid(readingDirection: string, ...places: string[]): Grid {
  const panels = places.map((place) => {
    const [row, column] = place.split('/').map(Number);
    return { row, column };
  });
  // Two rows and columns plus one editing row: 2/1 counts only with the editing space, and 0/2
  // never does, as there is no editing column.
  return {
    rows: 2,
    columns: 2,
    editingRows: 1,
    editingColumns: 0,
    panels,
    gridAccessibilitySettings: { readingDirection },
  } as unknown as Grid;
}

const placesOf = (panels: readonly Place[]) => panels.map(({ row, column }) => `${row}/${column}`);

it.each([
  ['RowByRow', false, ['0/0', '0/1', '1/0']],
  ['RowByRow', true, ['0/0', '0/1', '1/0', '2/1']],
  ['ColumnByColumn', true, ['0/0', '1/0', '0/1', '2/1']],
])('shows panels in reading order %s, parked ones only with the editing space: %s', (direction, withEditingSpace, expected) => {
  const grid = aGrid(direction, '2/1', '0/1', '1/0', '0/0', '0/2');
  expect(placesOf(displayedPanels(grid, withEditingSpace))).toEqual(expected);
});

it('starts with the leftmost tile of the top row, whatever the reading direction', () => {
  // By columns 1/0 comes first, since its column is 0; firstPanel compares rows first and picks
  // 0/1.
  const panels = displayedPanels(aGrid('ColumnByColumn', '1/0', '0/1'), false);
  expect(placesOf([panels[0], firstPanel(panels)!])).toEqual(['1/0', '0/1']);
});

it('turns wide boards over for upright screens', () => {
  // The smaller of 3 and 4 gives the columns, and 4 > 3 turns the board over.
  expect(uprightLayout({ rows: 3, columns: 4 })).toEqual({ columns: 3, isTransposed: true });
  expect(uprightLayout({ rows: 4, columns: 2 })).toEqual({ columns: 2, isTransposed: false });
});

it('colours rows in turn only where the design says so', () => {
  const [first, second] = ['#111111', '#222222'].map((color) => new PanelColor(color, color, color));
  const design = (isInTurn: boolean) => ({ colorConfig: new ColorConfig([first, second], isInTurn, '', 1, false) }) as GridDesign;
  // Even rows take the second colour when it is enabled, so the turn starts with it at row 0.
  expect([0, 1, 2].map((row) => rowColor(design(true), row))).toEqual([second, first, second]);
  expect([0, 1].map((row) => rowColor(design(false), row))).toEqual([first, first]);
  expect(rowColor(undefined, 0).normal).toBe('white');
});
