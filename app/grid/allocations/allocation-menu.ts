/*
 * Builds the menu entries with which staff delete learning path allocations, and carries out the
 * deletion. The people are loaded only to put names on the entries; the deletion itself needs
 * nothing but the allocation's id. The caller learns through its `removed` callback which
 * allocation is gone.
 */
import { Injectable, inject } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { type Observable, catchError, map, of } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { LearningPathAllocationService } from '../../core/resources/learning-paths/learning-path-allocation.service';
import type { LearningPathAllocation } from '../../model/learning-paths/learning-path-allocation';

/** What staff do with learning paths on a board. Where several people start on the same one, their tiles cover each other. */
@Injectable({ providedIn: 'root' })
export class AllocationMenu {
  private readonly allocationService = inject(LearningPathAllocationService);
  private readonly userManagementService = inject(UserManagementService);
  private readonly toastService = inject(ToastService);

  /** An entry for each person whose path lies there. */
  entriesFor(
    allocations: readonly LearningPathAllocation[],
    removed: (allocation: LearningPathAllocation) => void,
  ): Observable<MenuItem[]> {
    // The entries keep the order of the given allocations. If the people cannot be loaded, the
    // list is empty and every entry reads "Unbekannter Teilnehmer", but still deletes the right
    // path.
    return this.userManagementService.getAll(UserKind.Student).pipe(
      catchError(() => of([])), // the paths can go all the same
      map((people) =>
        allocations.map((allocation) => {
          // No match is a normal case, for example for an empty `studentGuid`.
          const person = people.find(({ id }) => id === allocation.studentGuid);
          const owner = person ? `${person.firstName} ${person.lastName}` : 'Unbekannter Teilnehmer';
          return {
            label: `Lernpfadzuweisung löschen: ${owner}, ${allocation.learningPath.name}`,
            escape: true, // else the menu takes "<ie>" for HTML
            icon: 'custom-icon-delete',
            // Each entry holds its own allocation and the name shown, so the toast later names the
            // same person as the entry did.
            command: () => this.remove(allocation, owner, removed),
          };
        }),
      ),
    );
  }

  private remove(allocation: LearningPathAllocation, owner: string, removed: (allocation: LearningPathAllocation) => void): void {
    this.allocationService.deleteLearningPathAllocation(allocation.id).subscribe({
      next: () => {
        // Called only after the server has confirmed. On failure the callback stays silent and the
        // caller keeps its tile.
        removed(allocation);
        this.toastService.success('Zuweisung gelöscht', `Die Zuweisung zu ${allocation.learningPath.name} wurde entfernt: ${owner}.`);
      },
      error: (error: unknown) =>
        showFailure(this.toastService, { summary: 'Fehler beim Löschen', detail: 'Die Zuweisung konnte nicht gelöscht werden' }, error),
    });
  }
}
