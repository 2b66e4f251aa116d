import { Injectable, inject } from '@angular/core';
import { type Observable, concat, of, toArray } from 'rxjs';
import type { Place } from '../../core/boards/empty-places';
import { GridSaveService } from '../../core/boards/grid-save.service';
import { PanelService } from '../../core/boards/panel.service';
import { LearningPathAllocationService } from '../../core/resources/learning-paths/learning-path-allocation.service';
import type { Grid } from '../../model/board/grid';

/**
 * The board with one more row or column. What lies beside the board stays beside it: whatever is in the way moves outwards
 * to the next free place.
 */
export function withMoreRoom(grid: Grid, side: 'rows' | 'columns'): Grid {
  const [along, across, otherSide] = side === 'rows' ? (['row', 'column', 'columns'] as const) : (['column', 'row', 'rows'] as const);
  const taken = [...grid.panels, ...grid.learningPathAllocations.map(({ position }) => position)];
  const outwards = (place: Place): Place => {
    const isTaken = taken.some((other) => other[along] === place[along] && other[across] === place[across]);
    return isTaken ? outwards({ ...place, [along]: place[along] + 1 }) : place;
  };
  const isInTheWay = (place: Place) => place[along] === grid[side] && place[across] < grid[otherSide];
  return grid.with({
    [side]: grid[side] + 1,
    panels: grid.panels.map((panel) => {
      // What a view shows has its place on another board.
      if (panel.meta?.isReadonly || !isInTheWay(panel)) return panel;
      const { row, column } = outwards(panel);
      return panel.with({ row, column });
    }),
    learningPathAllocations: grid.learningPathAllocations.map((allocation) =>
      isInTheWay(allocation.position) ? { ...allocation, position: outwards(allocation.position) } : allocation,
    ),
  });
}

@Injectable({ providedIn: 'root' })
export class MoreRoom {
  private readonly gridSaveService = inject(GridSaveService);
  private readonly panelService = inject(PanelService);
  private readonly learningPathAllocationService = inject(LearningPathAllocationService);

  /** What is in the way goes first: nobody but staff ever sees it. After a failure it can be called again. */
  store(grid: Grid, enlarged: Grid): Observable<unknown> {
    if (enlarged === grid) return of(undefined);
    const { id, rows, columns, editingRows, editingColumns, gridAccessibilitySettings } = enlarged;
    const panels = enlarged.panels.filter((panel) => !grid.panels.includes(panel));
    const allocations = enlarged.learningPathAllocations.filter((allocation) => !grid.learningPathAllocations.includes(allocation));
    return concat(
      ...panels.map((panel) => this.panelService.movePanel(panel.id, { row: panel.row, column: panel.column })),
      ...allocations.map((allocation) =>
        this.learningPathAllocationService.moveLearningPathAllocation(allocation.id, { gridId: id, ...allocation.position }),
      ),
      this.gridSaveService.updateGrid(id, rows, columns, editingRows, editingColumns, gridAccessibilitySettings),
    ).pipe(toArray());
  }
}
