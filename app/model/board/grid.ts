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

  withPanels(panels: Panel[]): Grid {
    return this.copy(panels, this.learningPathAllocations);
  }

  withLearningPathAllocations(allocations: LearningPathAllocation[]): Grid {
    return this.copy(this.panels, allocations);
  }

  private copy(panels: Panel[], allocations: LearningPathAllocation[]): Grid {
    return new Grid(
      this.id,
      this.rows,
      this.columns,
      this.editingRows,
      this.editingColumns,
      panels,
      this.gridAccessibilitySettings,
      allocations,
      this.meta,
      this.gridDesign,
      this.gridViewEntries,
    );
  }
}
