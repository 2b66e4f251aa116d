import { type Fields, copyWith } from '../copy-with';
import type { LearningPathAllocation } from '../learning-paths/learning-path-allocation';
import type { GridAccessibilitySettings } from './grid-accessibility-settings';
import type { GridDesign } from './grid-design';
import type { GridMeta } from './grid-meta';
import type { GridViewEntry } from './grid-view-entry';
import type { Panel } from './panel';

/** A board. */
export class Grid {
  constructor(
    readonly id: number,
    readonly rows: number,
    readonly columns: number,
    /** Size of the working area beside the board, where editors park panels. */
    readonly editingRows: number,
    readonly editingColumns: number,
    /** On the board and in the working area. */
    readonly panels: Panel[],
    readonly gridAccessibilitySettings: GridAccessibilitySettings,
    readonly learningPathAllocations: LearningPathAllocation[],
    readonly meta: GridMeta | undefined,
    /** Absent when the grid has none of its own. */
    readonly gridDesign: GridDesign | undefined,
    readonly gridViewEntries: GridViewEntry[] = [],
  ) {}

  with(changes: Partial<Fields<Grid>>): Grid {
    return copyWith<Grid>(this, changes);
  }
}
