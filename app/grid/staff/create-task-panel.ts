import type { Injector } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, take, tap } from 'rxjs';
import { type Place, emptyPlaces } from '../../core/boards/empty-places';
import { GridService } from '../../core/boards/grid.service';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { type ProgressDialogOptions, ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { Grid } from '../../model/board/grid';
import { NavigationMode } from '../../model/options/navigation-mode';
import { isInEditingSpace } from '../board/board-layout';
import { MoreRoom } from '../position-dialog/more-room';
import { type PanelPosition, PanelPositionDialogUtility } from '../position-dialog/panel-position-dialog-utility';

/**
 * Asks for a place and has a panel made there with tasks about the given one.
 * @param reload for a place on the board from which it was asked
 */
export function createTaskPanel(
  injector: Injector,
  panelId: number,
  gridId: number,
  reload: () => void,
  options?: ProgressDialogOptions,
): void {
  const progressDialogService = injector.get(ProgressDialogService);
  const dialogs = injector.get(Dialogs);
  const positionDialog = new PanelPositionDialogUtility(dialogs, injector.get(GridService));
  let hasLeft = false;
  dialogs
    .leavingScreen()
    .pipe(take(1))
    .subscribe(() => (hasLeft = true));
  positionDialog
    .open(gridId, 'Position für Aufgabentaste bestimmen')
    .pipe(
      switchMap((place) => {
        const creating = injector
          .get(PanelService)
          .createTaskPanel(panelId, place.gridId, place.row, place.column)
          .pipe(switchMap(() => moveAside(injector, place)));
        const task = progressDialogService.addTaskOfObservable('Die KI erstellt die Taste', creating);
        progressDialogService.show('Aufgabentaste wird erstellt', options);
        return task.pipe(map(() => place));
      }),
    )
    .subscribe({
      next: (place) => {
        if (hasLeft) return; // to do something else, while the AI was at work
        if (place.gridId === gridId) reload();
        else void injector.get(NavigationService).navigateToGrid(place.gridId, NavigationMode.NAVIGATION_PUSH);
      },
      // The progress dialog shows what went wrong.
      error: (error: unknown) => console.error(error),
    });
}

/** The AI takes its time. What somebody else has put there meanwhile stays: the new panel, which came last, gets another place. */
function moveAside(injector: Injector, { gridId, ...place }: PanelPosition): Observable<unknown> {
  const toastService = injector.get(ToastService);
  const isThere = ({ row, column }: Place) => row === place.row && column === place.column;
  return injector
    .get(GridService)
    .getById(gridId, true)
    .pipe(
      switchMap((grid) => injector.get(GridViewEntryService).mergeViews(grid)),
      switchMap((grid) => {
        const panels = grid.panels.filter(isThere);
        // What a view shows there has its place on another board.
        const own = panels.filter(({ meta }) => !meta?.isReadonly);
        const isAlone = panels.length + grid.learningPathAllocations.filter(({ position }) => isThere(position)).length < 2;
        if (isAlone || !own.length) return of(undefined);
        const newest = Math.max(...own.map(({ id }) => id));
        const [enlarged, free] = findFreePlace(grid, place);
        const where = isInEditingSpace(grid, free)
          ? 'neben der Ebene: Dort sehen nur Bearbeiter sie'
          : `in Zeile ${free.row + 1}, Spalte ${free.column + 1}`;
        return injector
          .get(MoreRoom)
          .store(grid, enlarged)
          .pipe(
            switchMap(() => injector.get(PanelService).movePanel(newest, free)),
            tap(() => toastService.warn('Der Platz war inzwischen belegt', `Die Aufgabentaste liegt jetzt ${where}.`, 15_000)),
          );
      }),
      catchError((error: unknown) => {
        const summary = 'Vielleicht liegt die Aufgabentaste auf einer anderen Taste. Ziehen Sie sie dann bitte an eine freie Stelle.';
        showFailure(toastService, summary, error);
        return of(undefined);
      }),
    );
}

/** What only editors were to see stays beside the board, which grows there when it is full. */
function findFreePlace(grid: Grid, wanted: Place): [Grid, Place] {
  const isHidden = isInEditingSpace(grid, wanted);
  const free = emptyPlaces(grid, true);
  const place = free.find((each) => isInEditingSpace(grid, each) === isHidden) ?? free.find((each) => isInEditingSpace(grid, each));
  if (place) return [grid, place];
  return [grid.with({ editingRows: grid.editingRows + 1 }), { row: grid.rows + grid.editingRows, column: 0 }];
}
