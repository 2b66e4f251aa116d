import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs } from '../../../core/dialogs/dialogs';
import type { LearningPath } from '../../../model/learning-paths/learning-path';
import type { SelectablePaths } from './select-learning-path-dialog.component';

/** Has a learning path picked; its window stands over that of the unit. */
@Injectable({ providedIn: 'root' })
export class SelectLearningPathDialogOpener {
  private readonly dialogs = inject(Dialogs);

  /** @param invalidPathCount how many are left out, since they would lead back to the edited path */
  selectLearningPath(paths: LearningPath[], invalidPathCount: number): Observable<{ path: LearningPath }> {
    const data: SelectablePaths = { paths, invalidPathCount };
    return this.dialogs.open(() => import('./select-learning-path-dialog.component').then((m) => m.SelectLearningPathDialogComponent), {
      header: 'Lernpfad auswählen',
      data,
      width: '36rem',
    });
  }
}
