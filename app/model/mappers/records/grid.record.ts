import type { GridDesignRecord } from './grid-design.record';
import type { LearningPathAllocationRecord } from './learning-path-allocation.record';
import type { GridMetaRecord, WrappedRecord } from './meta.record';
import type { GridPanelRecord } from './panel.record';

export interface GridAccessibilitySettingsRecord {
  /** "RowByRow" or "ColumnByColumn". */
  readingDirection: string;
  readRowInformation: boolean;
  readColumnInformation: boolean;
}

/** A rectangle of another grid that is shown on this one. */
export interface GridViewEntryRecord {
  id: number;
  sourceGridId: number;
  sourceRowStart: number;
  sourceRowEnd: number;
  sourceColumnStart: number;
  sourceColumnEnd: number;
  targetRow: number;
  targetColumn: number;
  /** Display-time text; null: always shown. */
  displayTime?: string | null;
}

export interface GridRecord {
  id: number;
  rows: number;
  columns: number;
  editingRows: number;
  editingColumns: number;
  panels: GridPanelRecord[];
  gridAccessibilitySettings: GridAccessibilitySettingsRecord;
  learningPathAllocations: LearningPathAllocationRecord[];
  gridDesign?: GridDesignRecord | null;
  gridViewEntries: GridViewEntryRecord[];
}

export type GridAnswer = WrappedRecord<GridRecord, GridMetaRecord>;

/** PUT `grids/{id}`; only here the columns are called `cols`. */
export interface GridSettingsRequest {
  rows: number;
  cols: number;
  editingRows: number;
  editingColumns: number;
  gridAccessibilitySettings: GridAccessibilitySettingsRecord;
}
