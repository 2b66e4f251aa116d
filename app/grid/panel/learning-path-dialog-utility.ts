import type { DialogService } from 'primeng/dynamicdialog';
import { type Observable, from, map, of, switchMap } from 'rxjs';
import { DialogOpener } from '../../core/dialogs/dialog-opener';
import type { PathDeletionData } from './confirm-path-deletion-with-panel-dialog.component';

/** Questions about learning paths that come up while panels are changed. */
export class LearningPathDialogUtility {
  constructor(private readonly dialogService: DialogService) {}

  /** Answers once when the action may go on; otherwise it ends without an answer. */
  shouldDeletePathsWherePanelIsRequired(paths: string[], actionName: string, confirmLabel: string): Observable<true> {
    if (!paths.length) return of(true);
    const data: PathDeletionData = { paths, actionName, confirmLabel };
    return from(import('./confirm-path-deletion-with-panel-dialog.component')).pipe(
      switchMap(({ ConfirmPathDeletionWithPanelDialog: dialog }) =>
        new DialogOpener(this.dialogService).open(dialog, 'Lernpfade löschen', data),
      ),
      map(() => true),
    );
  }
}
