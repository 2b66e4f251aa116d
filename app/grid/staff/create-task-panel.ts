import type { Injector } from '@angular/core';
import { map, switchMap, take } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { NavigationMode } from '../../model/options/navigation-mode';
import { PanelPositionDialogUtility } from '../position-dialog/panel-position-dialog-utility';

/**
 * Asks for a place and has a panel made there with tasks about the given one.
 * @param reload for a place on the board from which it was asked
 */
export function createTaskPanel(injector: Injector, panelId: number, gridId: number, reload: () => void): void {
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
        const creating = injector.get(PanelService).createTaskPanel(panelId, place.gridId, place.row, place.column);
        const task = progressDialogService.addTaskOfObservable('Die KI erstellt die Taste', creating);
        progressDialogService.show('Aufgabentaste wird erstellt');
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
