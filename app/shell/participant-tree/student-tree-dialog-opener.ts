import { type Observable, forkJoin, switchMap, takeUntil } from 'rxjs';
import type { Dialogs } from '../../core/dialogs/dialogs';
import type { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import type { UserManagementService } from '../../core/resources/people/user-management.service';
import type { StudentTreeData } from './participant-tree';
import type { StudentTreeResult } from './student-tree-dialog.component';

/** Asks which participants are meant. */
export class StudentTreeDialogOpener {
  constructor(
    private readonly dialogs: Dialogs,
    private readonly studentService: UserManagementService,
    private readonly groupService: GroupService,
  ) {}

  /** Ends without a value when nobody was chosen. */
  open(): Observable<StudentTreeResult> {
    return forkJoin({
      groups: this.groupService.getAll(UserKind.Student),
      users: this.studentService.getAll(UserKind.Student, true),
    }).pipe(
      takeUntil(this.dialogs.leavingScreen()),
      switchMap((data) =>
        this.dialogs.open<StudentTreeResult, StudentTreeData>(
          () => import('./student-tree-dialog.component').then((m) => m.StudentTreeDialog),
          { header: 'Auswahl Teilnehmer', data, width: '36rem', height: '80vh' },
        ),
      ),
    );
  }
}
