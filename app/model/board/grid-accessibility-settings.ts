export type ReadingDirection = 'RowByRow' | 'ColumnByColumn';

/** How a board is read out. */
export class GridAccessibilitySettings {
  constructor(
    readonly readingDirection: ReadingDirection = 'RowByRow',
    /** Say the row's number. */
    readonly readRowInformation = false,
    /** Say the column's number. */
    readonly readColumnInformation = false,
  ) {}
}
