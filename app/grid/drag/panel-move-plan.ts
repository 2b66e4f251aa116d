import type { Place } from '../../core/boards/empty-places';
import { Grid } from '../../model/board/grid';
import { Panel } from '../../model/board/panel';
import { type LearningPathAllocation, isLearningPathAllocation } from '../../model/learning-paths/learning-path-allocation';
import { isInEditingSpace } from '../board/board-layout';

/** What lies at the place of a drop; all absent when it is a place that no list knows. */
export interface DropDestination {
  readonly panel?: Panel;
  readonly allocation?: LearningPathAllocation;
  readonly empty?: Place;
}

/** One drop of a dragged tile: from where, to where, onto what. */
export class PanelMovePlan {
  readonly panel?: Panel;
  readonly allocation?: LearningPathAllocation;
  readonly panels: readonly Panel[];
  readonly allocations: readonly LearningPathAllocation[];
  readonly destination: DropDestination;
  readonly sourcePosition: Place;
  readonly isSamePosition: boolean;
  readonly startsInEditingSpace: boolean;
  readonly endsInEditingSpace: boolean;

  constructor(
    source: Panel | LearningPathAllocation,
    readonly destinationPosition: Place,
    readonly grid: Grid,
    readonly emptySpots: readonly Place[],
  ) {
    if (source instanceof Panel) this.panel = source;
    else if (isLearningPathAllocation(source)) this.allocation = source;
    else throw new Error('Source must be Panel or Allocation');

    this.panels = grid.panels;
    this.allocations = grid.learningPathAllocations ?? [];
    const isThere = (place: Place) => isSamePlace(place, destinationPosition);
    this.destination = {
      panel: this.panels.find(isThere),
      allocation: this.allocations.find(({ position }) => isThere(position)),
      empty: emptySpots.find(isThere),
    };
    const { row, column } = source instanceof Panel ? source : source.position;
    this.sourcePosition = { row, column };
    this.isSamePosition = isThere(this.sourcePosition);
    this.startsInEditingSpace = isInEditingSpace(grid, this.sourcePosition);
    this.endsInEditingSpace = isInEditingSpace(grid, destinationPosition);
  }
}

function isSamePlace(a: Place, b: Place): boolean {
  return a.row === b.row && a.column === b.column;
}
