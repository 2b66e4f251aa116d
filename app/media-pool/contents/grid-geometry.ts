export interface Rectangle {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** In rem, so that everything grows with the letters. */
const SMALLEST_CELL = 7.5;
const GAP = 1;
/** Below the last row: room for a click on the background. */
const FOOT = 4;
/** So many rows beyond what is in sight are there already when somebody scrolls. */
const ROWS_AHEAD = 3;

/** Where the entries of a folder lie: in rows as wide as the screen allows. All lengths are pixels within the contents. */
export class GridGeometry {
  readonly columns: number;
  readonly cellWidth: number;
  readonly cellHeight: number;
  private readonly gap: number;
  private readonly rowHeight: number;

  constructor(
    width: number,
    private readonly count: number,
    private readonly rem = 16,
  ) {
    this.gap = GAP * rem;
    this.cellHeight = SMALLEST_CELL * rem;
    this.rowHeight = this.cellHeight + this.gap;
    this.columns = Math.max(1, Math.floor((width - this.gap) / (SMALLEST_CELL * rem + this.gap)));
    this.cellWidth = (width - this.gap) / this.columns - this.gap;
  }

  get height(): number {
    return Math.ceil(this.count / this.columns) * this.rowHeight + FOOT * this.rem;
  }

  cellOf(index: number): Rectangle {
    const left = this.gap + (index % this.columns) * (this.cellWidth + this.gap);
    const top = this.gap + Math.floor(index / this.columns) * this.rowHeight;
    return { left, top, right: left + this.cellWidth, bottom: top + this.cellHeight };
  }

  /** The entries to be drawn while this part is in sight. */
  drawn(top: number, height: number): { from: number; to: number } {
    const firstRow = Math.max(0, Math.floor(top / this.rowHeight) - ROWS_AHEAD);
    const lastRow = Math.ceil((top + height) / this.rowHeight) + ROWS_AHEAD;
    return { from: firstRow * this.columns, to: Math.min(lastRow * this.columns, this.count) };
  }
}

/** Touching is enough. */
export function areTouching(one: Rectangle, other: Rectangle): boolean {
  return one.left <= other.right && other.left <= one.right && one.top <= other.bottom && other.top <= one.bottom;
}
