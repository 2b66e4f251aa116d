import { type Observable, Subject, concatMap, from, of, switchMap, takeUntil } from 'rxjs';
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
  /** Who gets the path: nobody else will see it. */
  studentGuid?: string;
  /** It is made for somebody, but whoever sees the board will see it, too. */
  isForOnePerson?: boolean;
  /** Where several places are asked for: ends it all. */
  leaveOutRest?: () => void;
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
    private readonly leaveOutRest?: () => void,
  ) {}

  /**
   * Asks for one place after the other; what was chosen before somebody leaves out the rest still counts.
   * `ask` opens the dialog that it is given, whose header should end with `turn`: " (3 von 12)".
   */
  forEach<Item, Result>(
    items: readonly Item[],
    ask: (item: Item, dialog: PanelPositionDialogUtility, turn: string) => Observable<Result>,
  ): Observable<Result> {
    const [only] = items;
    if (items.length === 1) return ask(only, this, '');
    const leftOut$ = new Subject<void>();
    const dialog = new PanelPositionDialogUtility(this.dialogs, this.gridService, () => leftOut$.next());
    return from(items).pipe(
      concatMap((item, index) => ask(item, dialog, ` (${index + 1} von ${items.length})`)),
      takeUntil(leftOut$),
    );
  }

  open(gridId: number, header = 'Position auswählen'): Observable<PanelPosition> {
    return this.ask(gridId, header, {});
  }

  openForPanel(gridId: number, panel: Panel, header = 'Position auswählen', isForOnePerson = false): Observable<PanelPosition> {
    return this.ask(gridId, header, { panel, isForOnePerson });
  }

  openForLearningPath(gridId: number, path: LearningPath, header = 'Position auswählen', studentGuid?: string): Observable<PanelPosition> {
    return this.ask(gridId, header, { path, studentGuid });
  }

  private ask(gridId: number, header: string, item: Omit<PanelPositionInput, 'grid'>): Observable<PanelPosition> {
    const gridId$ = gridId ? of(gridId) : this.gridService.dadezRootGrid$;
    return gridId$.pipe(
      switchMap((id) => this.gridService.getById(id, true)),
      takeUntil(this.dialogs.leavingScreen()),
      switchMap((grid) =>
        this.dialogs.open<PanelPosition, PanelPositionInput>(
          () => import('./panel-position-dialog.component').then((m) => m.PanelPositionDialogComponent),
          { header, data: { grid, leaveOutRest: this.leaveOutRest, ...item }, width: '80vw', height: '90vh' },
        ),
      ),
    );
  }
}
