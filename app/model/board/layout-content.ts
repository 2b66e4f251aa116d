import { type Fields, copyWith } from '../copy-with';
import type { LayoutCell } from './layout-cell';

/** The areas of a page. Templates are track sizes in "fr", "%" or "px", separated by single blanks. */
export class LayoutContent {
  constructor(
    /** Absent until the layout is stored. */
    readonly id: number | undefined,
    readonly columnTemplate: string,
    readonly rowTemplate: string,
    readonly cells: LayoutCell[],
  ) {}

  with(changes: Partial<Fields<LayoutContent>>): LayoutContent {
    return copyWith<LayoutContent>(this, changes);
  }
}
