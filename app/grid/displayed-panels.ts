import type { Grid } from '../model/board/grid';
import type { Panel } from '../model/board/panel';

/** The board's panels in its reading direction; those parked beside it only with the editing space. */
export function displayedPanels(grid: Grid, withEditingSpace: boolean): Panel[] {
  const rows = grid.rows + (withEditingSpace ? grid.editingRows : 0);
  const columns = grid.columns + (withEditingSpace ? grid.editingColumns : 0);
  const isRowByRow = grid.gridAccessibilitySettings.readingDirection === 'RowByRow';
  return grid.panels
    .filter((panel) => panel.row < rows && panel.column < columns)
    .sort((a, b) => (isRowByRow ? a.row - b.row || a.column - b.column : a.column - b.column || a.row - b.row));
}
