import { Grid } from '../../model/board/grid';
import { GridViewEntry } from '../../model/board/grid-view-entry';
import { Panel } from '../../model/board/panel';
import { PanelMeta, emptyPanelMeta } from '../../model/board/panel-meta';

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
  return new Grid(
    grid.id,
    grid.rows,
    grid.columns,
    grid.editingRows,
    grid.editingColumns,
    [...grid.panels, ...copies],
    grid.gridAccessibilitySettings,
    grid.learningPathAllocations,
    grid.meta,
    grid.gridDesign,
    entries.map(markedAsFetched),
  );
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
  const copy = new Panel(
    panel.id,
    panel.row + entry.targetRow - entry.sourceRowStart,
    panel.column + entry.targetColumn - entry.sourceColumnStart,
    panel.parentGridId,
    panel.panelContentDescriptors,
    panel.pageContentDescriptors,
    panel.hasPageContent,
    panel.navigationGridId,
    panel.calendarViewId,
    panel.linkedPanelId,
    panel.linkedPanelNavigationGridId,
    panel.hasLinkedPanelPageContent,
    panel.name,
    panel.settings,
    panel.attachments,
    panel.clickStatistics,
    readonlyMeta(panel.meta),
    panel.panelAction,
  );
  copy.displayTimeStringAsView = entry.displayTime;
  return copy;
}

function readonlyMeta(meta: PanelMeta | undefined): PanelMeta {
  if (!meta) return emptyPanelMeta();
  const { createInformation, lastEditInformation, linkedPanelNavigationGridId, hasLinkedPanelPageContent } = meta;
  return new PanelMeta(createInformation, lastEditInformation, linkedPanelNavigationGridId, hasLinkedPanelPageContent, true);
}

function markedAsFetched(entry: GridViewEntry): GridViewEntry {
  return Object.assign(Object.create(GridViewEntry.prototype) as GridViewEntry, entry, { fetched: true });
}
