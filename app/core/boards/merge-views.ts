import type { Grid } from '../../model/board/grid';
import type { GridViewEntry } from '../../model/board/grid-view-entry';
import type { Panel } from '../../model/board/panel';
import { emptyPanelMeta } from '../../model/board/panel-meta';

/**
 * The board with the panels that its views bring from other boards. Neither the board nor its entries are changed, they
 * may lie in a cache; the entries of the result are marked, so that merging the result again adds nothing.
 * @param isShown whether views with this display time are shown
 */
export function mergeViews(grid: Grid, sources: readonly Grid[], isShown: (displayTime: string) => boolean): Grid {
  const entries = grid.gridViewEntries.filter(({ displayTime }) => !displayTime || isShown(displayTime));
  const copies = entries
    .filter(({ fetched }) => !fetched)
    .flatMap((entry) => panelsForGridView(sources, entry).map((panel) => placedCopy(panel, entry)));
  return grid.with({ panels: [...grid.panels, ...copies], gridViewEntries: entries.map((entry) => entry.with({ fetched: true })) });
}

/** The panels in the entry's rectangle of its source. */
export function panelsForGridView(grids: readonly Grid[], entry: GridViewEntry): Panel[] {
  const source = grids.find(({ id }) => id === entry.sourceGridId);
  return (source?.panels ?? []).filter(
    ({ row, column }) =>
      entry.sourceRowStart <= row && row <= entry.sourceRowEnd && entry.sourceColumnStart <= column && column <= entry.sourceColumnEnd,
  );
}

function placedCopy(panel: Panel, entry: GridViewEntry): Panel {
  return panel.with({
    row: panel.row + entry.targetRow - entry.sourceRowStart,
    column: panel.column + entry.targetColumn - entry.sourceColumnStart,
    meta: panel.meta?.with({ isReadonly: true }) ?? emptyPanelMeta(),
    selected: false,
    displayTimeStringAsView: entry.displayTime,
  });
}
