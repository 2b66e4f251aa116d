import { type Fields, copyWith } from '../copy-with';

/** A rectangle of another grid that is shown on this one. Rows and columns count from 0, both ends belong to it. */
export class GridViewEntry {
  /** Set by the board once the entry's panels lie on the target grid, so that they aren't added twice. */
  fetched = false;

  constructor(
    readonly id: number,
    readonly sourceGridId: number,
    readonly sourceRowStart: number,
    readonly sourceRowEnd: number,
    readonly sourceColumnStart: number,
    readonly sourceColumnEnd: number,
    /** Where the rectangle's top left panel lies on the target grid. */
    readonly targetRow: number,
    readonly targetColumn: number,
    /** When the view is shown; absent: always. */
    readonly displayTime?: string | null,
  ) {}

  with(changes: Partial<Fields<GridViewEntry>>): GridViewEntry {
    return copyWith<GridViewEntry>(this, changes);
  }
}
