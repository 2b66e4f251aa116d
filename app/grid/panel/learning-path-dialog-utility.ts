import { type Observable, of } from 'rxjs';
import type { Dialogs } from '../../core/dialogs/dialogs';
import type { PathDeletionData } from './confirm-path-deletion-with-panel-dialog.component';

/** Questions about learning paths that come up while panels are changed. */
export class LearningPathDialogUtility {
  constructor(private readonly dialogs: Dialogs) {}

  /** Answers once when the action may go on; otherwise it ends without an answer. */
  shouldDeletePathsWherePanelIsRequired(paths: string[], actionName: string, confirmLabel: string): Observable<true> {
    if (!paths.length) return of(true);
    const data: PathDeletionData = { paths, actionName, confirmLabel };
    return this.dialogs.open<true, PathDeletionData>(
      () => import('./confirm-path-deletion-with-panel-dialog.component').then((m) => m.ConfirmPathDeletionWithPanelDialog),
      { header: 'Lernpfade löschen', data },
    );
  }
}
