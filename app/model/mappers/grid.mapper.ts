/*
 * Builds a board from the service's record and the request that saves its size and accessibility
 * settings. Reading hands each nested part to the mapper for its kind and passes the file prefixes
 * down to the panels; the design needs only the picture prefix. The meta isn't part of the record,
 * so the caller supplies it already converted.
 */
import { Grid } from '../board/grid';
import { GridAccessibilitySettings, type ReadingDirection } from '../board/grid-accessibility-settings';
import type { GridMeta } from '../board/grid-meta';
import { GridViewEntry } from '../board/grid-view-entry';
import { fromGridDesignDto } from './grid-design.mapper';
import { fromAllocationDto } from './learning-path-allocation.mapper';
import { fromGridPanelDto } from './panel.mapper';
import { type Incomplete, given, readEach, readOptional } from './reading';
import type { GridAccessibilitySettingsRecord, GridRecord, GridSettingsRequest, GridViewEntryRecord } from './records/grid.record';

export function fromGridDto(
  record: Incomplete<GridRecord>,
  picturePrefix: string,
  videoPrefix: string,
  pdfPrefix: string,
  htmlPrefix: string,
  meta: GridMeta | undefined,
): Grid {
  // Read once and shared: the board and all its panels get the same id, the panels as their
  // parent, even when the fallback 0 is used.
  const id = given(record.id, 0, 'grid id');
  return new Grid(
    id,
    given(record.rows, 1, 'rows of a grid'),
    given(record.columns, 1, 'columns of a grid'),
    record.editingRows ?? 0,
    record.editingColumns ?? 0,
    readEach(record.panels, 'panels', (panel) => fromGridPanelDto(panel, id, picturePrefix, videoPrefix, pdfPrefix, htmlPrefix)),
    readAccessibilitySettings(record.gridAccessibilitySettings),
    readEach(record.learningPathAllocations, 'learning paths on a grid', fromAllocationDto),
    meta,
    readOptional(record.gridDesign, 'grid designs', (design) => fromGridDesignDto(design, picturePrefix)),
    readEach(record.gridViewEntries, 'views of other grids', readViewEntry),
  );
}

/** Answers call `columns` what this request calls `cols`. */
export function toGridSettingsRequest(
  rows: number,
  cols: number,
  editingRows: number,
  editingColumns: number,
  gridAccessibilitySettings: GridAccessibilitySettings,
): GridSettingsRequest {
  // The names become the keys of the request, so renaming a parameter would change what is sent.
  return { rows, cols, editingRows, editingColumns, gridAccessibilitySettings };
}

/**
 * Missing settings still give an object. Null turns into `undefined`, so the constructor meets a
 * single form of absence, whether one value or the whole record is missing.
 */
function readAccessibilitySettings(record: Incomplete<GridAccessibilitySettingsRecord> | null | undefined): GridAccessibilitySettings {
  return new GridAccessibilitySettings(
    (record?.readingDirection as ReadingDirection | null | undefined) ?? undefined,
    record?.readRowInformation ?? undefined,
    record?.readColumnInformation ?? undefined,
  );
}

function readViewEntry(record: Incomplete<GridViewEntryRecord>): GridViewEntry {
  // The six coordinates of a view share one fallback and one label. The constructor takes them by
  // position: source rows, source columns, then the target.
  const place = (value: number | null | undefined) => given(value, 0, 'place of a view');
  return new GridViewEntry(
    given(record.id, 0, 'id of a view'),
    given(record.sourceGridId, 0, 'grid of a view'),
    place(record.sourceRowStart),
    place(record.sourceRowEnd),
    place(record.sourceColumnStart),
    place(record.sourceColumnEnd),
    place(record.targetRow),
    place(record.targetColumn),
    record.displayTime ?? undefined,
  );
}
