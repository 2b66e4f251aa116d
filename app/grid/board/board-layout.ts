import type { Place } from '../../core/boards/empty-places';
import type { Grid } from '../../model/board/grid';
import type { GridDesign } from '../../model/board/grid-design';
import type { Panel } from '../../model/board/panel';
import { PanelColor } from '../../model/board/panel-color';

export interface BoardSize {
  rows: number;
  columns: number;
}

/** With the editing space, the rows and columns beside the board count, too. */
export function boardSize(grid: Grid, withEditingSpace: boolean): BoardSize {
  return {
    rows: grid.rows + (withEditingSpace ? grid.editingRows : 0),
    columns: grid.columns + (withEditingSpace ? grid.editingColumns : 0),
  };
}

export function isInEditingSpace(grid: Grid, { row, column }: Place): boolean {
  return row >= grid.rows || column >= grid.columns;
}

/** The panels in the board's reading direction; those parked beside it only with the editing space. */
export function displayedPanels(grid: Grid, withEditingSpace: boolean): Panel[] {
  const { rows, columns } = boardSize(grid, withEditingSpace);
  const isRowByRow = grid.gridAccessibilitySettings.readingDirection === 'RowByRow';
  return grid.panels
    .filter((panel) => panel.row < rows && panel.column < columns)
    .sort((a, b) => (isRowByRow ? a.row - b.row || a.column - b.column : a.column - b.column || a.row - b.row));
}

/** The leftmost tile of the top row, whatever the reading direction. */
export function firstPanel<T extends Place>(panels: readonly T[]): T | undefined {
  return [...panels].sort((a, b) => a.row - b.row || a.column - b.column)[0];
}

/** Upright screens show a board in as few columns as it allows, turned over when it is wider than high. */
export function uprightLayout({ rows, columns }: BoardSize): { columns: number; isTransposed: boolean } {
  return { columns: Math.min(rows, columns), isTransposed: columns > rows };
}

const white = new PanelColor('white', 'white', 'white');

/** The colour of tiles that have none of their own, such as learning paths. */
export function rowColor(design: GridDesign | undefined, row: number): PanelColor {
  if (!design?.colorConfig) return white;
  const { colors, secondaryEnabled } = design.colorConfig;
  const [primary, secondary = primary] = colors;
  return (row % 2 === 0 && secondaryEnabled ? secondary : primary) ?? white;
}
