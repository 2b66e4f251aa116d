export const GridTrackSizeUnits = ['fr', '%', 'px'] as const;
export type GridTrackSizeUnit = (typeof GridTrackSizeUnits)[number];

/** One row or column of a page's layout. */
export class GridTrackSize {
  readonly value: number;
  readonly unit: GridTrackSizeUnit;

  /** @param track as it stands in the layout's templates, such as "2fr" */
  constructor(track: string) {
    const unit = GridTrackSizeUnits.find((known) => track.endsWith(known));
    const value = unit ? Number(track.slice(0, -unit.length)) : NaN;
    if (!unit || Number.isNaN(value)) throw new Error('Invalid template string');
    this.value = value;
    this.unit = unit;
  }

  toString(): string {
    return `${this.value}${this.unit}`;
  }

  copyWithValue(value: number): GridTrackSize {
    return new GridTrackSize(`${value}${this.unit}`);
  }

  copyWithUnit(unit: string): GridTrackSize {
    return new GridTrackSize(`${this.value}${unit}`);
  }
}
