import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';

export interface SelectableStudent {
  readonly name: string;
  readonly guid: string;
}

export interface SelectedStudents {
  readonly selectedGuids: string[];
}

/** Has staff tick participants. */
@Injectable({ providedIn: 'root' })
export class SelectStudentsDialogUtility {
  private readonly dialogs = inject(Dialogs);

  /**
   * Ends without a value when nobody is to be chosen.
   * @param purpose what becomes of those who are ticked
   */
  selectStudents(students: readonly SelectableStudent[], purpose: string): Observable<SelectedStudents> {
    return this.dialogs.open(() => import('./select-students-dialog.component').then((m) => m.SelectStudentsDialogComponent), {
      header: `${purpose}: Teilnehmerauswahl`,
      data: { students },
    });
  }
}
