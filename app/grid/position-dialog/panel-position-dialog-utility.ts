import { type Observable, of, switchMap } from 'rxjs';
import type { Place } from '../../core/boards/empty-places';
import type { GridService } from '../../core/boards/grid.service';
import type { Dialogs } from '../../core/dialogs/dialogs';
import type { Grid } from '../../model/board/grid';
import type { Panel } from '../../model/board/panel';
import type { LearningPath } from '../../model/learning-paths/learning-path';

/** What the dialog works with; at most one of the two is to be placed. */
export interface PanelPositionInput {
  /** With the panels beside the board. */
  grid: Grid;
  panel?: Panel;
  path?: LearningPath;
  /** It is made for somebody, but whoever sees the board will see it, too. */
  isForOnePerson?: boolean;
}

export interface PanelPosition extends Place {
  gridId: number;
}

/**
 * Asks for a free place on a board. Each stream gives the place and ends; without a choice it only ends. People without a
 * board of their own (0) start on the product's root board, so that one is shown.
 */
export class PanelPositionDialogUtility {
  constructor(
    private readonly dialogs: Dialogs,
    private readonly gridService: GridService,
  ) {}

  open(gridId: number, header = 'Position auswählen'): Observable<PanelPosition> {
    return this.ask(gridId, header, {});
  }

  openForPanel(gridId: number, panel: Panel, header = 'Position auswählen', isForOnePerson = false): Observable<PanelPosition> {
    return this.ask(gridId, header, { panel, isForOnePerson });
  }

  openForLearningPath(gridId: number, path: LearningPath, header = 'Position auswählen'): Observable<PanelPosition> {
    return this.ask(gridId, header, { path });
  }

  private ask(gridId: number, header: string, item: Omit<PanelPositionInput, 'grid'>): Observable<PanelPosition> {
    const gridId$ = gridId ? of(gridId) : this.gridService.dadezRootGrid$;
    return gridId$.pipe(
      switchMap((id) => this.gridService.getById(id, true)),
      switchMap((grid) =>
        this.dialogs.open<PanelPosition, PanelPositionInput>(
          () => import('./panel-position-dialog.component').then((m) => m.PanelPositionDialogComponent),
          { header, data: { grid, ...item }, width: '80vw', height: '90vh' },
        ),
      ),
    );
  }
}
