import type { DialogService } from 'primeng/dynamicdialog';
import { type Observable, forkJoin, from, switchMap } from 'rxjs';
import { DialogOpener } from '../../core/dialogs/dialog-opener';
import type { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import type { UserManagementService } from '../../core/resources/people/user-management.service';
import type { StudentTreeData } from './participant-tree';
import type { StudentTreeResult } from './student-tree-dialog.component';

/** Asks which participants are meant. */
export class StudentTreeDialogOpener {
  private readonly opener: DialogOpener;

  constructor(
    dialogService: DialogService,
    private readonly studentService: UserManagementService,
    private readonly groupService: GroupService,
  ) {
    this.opener = new DialogOpener(dialogService);
  }

  /** Ends without a value when nobody was chosen. */
  open(): Observable<StudentTreeResult> {
    return forkJoin({
      groups: this.groupService.getAll(UserKind.Student),
      users: this.studentService.getAll(UserKind.Student, true),
      component: from(import('./student-tree-dialog.component')),
    }).pipe(
      switchMap(({ groups, users, component }) => {
        const data: StudentTreeData = { groups, users };
        return this.opener.open<StudentTreeResult>(component.StudentTreeDialog, 'Auswahl Teilnehmer', data, 'min(36rem, 90vw)', '80vh');
      }),
    );
  }
}
