/*
 * Moves, removes and copies the learning paths that are allocated on a board, for whatever code
 * handles dragged things through DraggedItemService. Permission depends on the user's roles alone,
 * which are asked for once at creation; the checks then answer from the remembered result. The
 * work itself goes to LearningPathAllocationService, and moving and copying are also handed to the
 * progress dialog as tasks.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { LearningPathAllocationService } from '../../core/resources/learning-paths/learning-path-allocation.service';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { UserService } from '../../core/session/current-user/user.service';
import type { LearningPathAllocation } from '../../model/learning-paths/learning-path-allocation';
import { Role } from '../../model/users/role';
import type { DraggedItemService } from './dragged-item';

/**
 * One of these roles is enough.
 */
const movers = [Role.Administrator, Role.Coordinator, Role.Teacher];

@Injectable({ providedIn: 'root' })
export class DraggedAllocationService implements DraggedItemService<LearningPathAllocation> {
  private readonly learningPathAllocationService = inject(LearningPathAllocationService);
  private readonly progressDialogService = inject(ProgressDialogService);
  /**
   * Stays false until the roles have arrived, so a check made before that says no.
   */
  private mayMove = false;

  constructor() {
    void inject(UserService)
      .getRoles()
      .then((roles) => (this.mayMove = roles.some((role) => movers.includes(role))));
  }

  move({ id, gridId }: LearningPathAllocation, row: number, column: number): Observable<void> {
    return this.progressDialogService.addTaskOfObservable(
      'Lernpfad verschieben',
      this.learningPathAllocationService.moveLearningPathAllocation(id, { gridId, row, column }),
    );
  }

  remove({ id }: LearningPathAllocation): Observable<void> {
    return this.learningPathAllocationService.deleteLearningPathAllocation(id);
  }

  /**
   * Unlike a panel, an allocation is not brought back but created anew: same board, student and
   * learning path, at its former row and column. The old id is not passed on, so whoever still
   * holds it must not rely on it. The progress task is therefore named as for a copy.
   */
  restore(allocation: LearningPathAllocation): Observable<void> {
    return this.copy(allocation, allocation.position.row, allocation.position.column);
  }

  copy({ gridId, studentGuid, learningPath }: LearningPathAllocation, row: number, column: number): Observable<void> {
    const request = { gridId, learningPathId: learningPath.id, studentGuid, row, column };
    return this.progressDialogService.addTaskOfObservable(
      'Lernpfad kopieren',
      this.learningPathAllocationService.createLearningPathAllocation(request).pipe(mapToVoid()),
    );
  }

  /**
   * The allocation makes no difference here: whoever may move one may move all.
   */
  canBeMoved(): boolean {
    return this.mayMove;
  }

  canBeRemoved(): boolean {
    return this.mayMove;
  }

  dragForbiddenText({ learningPath }: LearningPathAllocation): string {
    return `Sie dürfen den Lernpfad '${learningPath.name}' nicht verschieben.`;
  }
}
