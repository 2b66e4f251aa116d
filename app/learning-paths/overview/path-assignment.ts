/*
 * Asks for the places that a path should go to, tries them all side by side and reports the result
 * as a toast. Each place is first checked on its board and then written, and an error there
 * becomes an outcome instead of ending the run. When some outcomes carry a failure, a dialog names
 * them, and accepting leads into another round with just those places. The list of the served is
 * handed from round to round, so the final count covers all of them.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, forkJoin, map, of, switchMap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { failureReason, refusalText, showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningPathAllocationService } from '../../core/resources/learning-paths/learning-path-allocation.service';
import { type AllocationPlace, LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import type { LearningPath } from '../../model/learning-paths/learning-path';

/** Why a participant didn't get the path; nothing when he has it. */
interface Outcome {
  readonly place: AllocationPlace;
  readonly failure?: string;
}

/** Puts a learning path on the boards of participants. */
@Injectable({ providedIn: 'root' })
export class PathAssignment {
  private readonly learningPathBridge = inject(LearningPathBridge);
  private readonly learningPathAllocationService = inject(LearningPathAllocationService);
  private readonly gridService = inject(GridService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  createLearningPathAllocations(path: LearningPath): void {
    // An empty list of places ends without any toast: forkJoin over nothing completes without a
    // value.
    this.learningPathBridge.learningPathAllocations
      .request(path)
      .pipe(switchMap((places) => this.allocate(path, places, [])))
      .subscribe({
        next: (studentCount) => {
          const whom = studentCount === 1 ? 'dem Teilnehmer' : `${studentCount} Teilnehmern`;
          this.toastService.success('Erfolgreich', `Lernpfad wurde ${whom} zugewiesen`, 2000);
        },
        // Errors of single boards don't arrive here, as allocateTo catches them; this is for the
        // rest of the chain, such as the request for the places.
        error: (error: unknown) => showFailure(this.toastService, 'Der Lernpfad konnte nicht zugewiesen werden.', error),
      });
  }

  /** Gives how many have it once everybody has it. Whoever was left out can be tried again, and only he. */
  private allocate(path: LearningPath, places: readonly AllocationPlace[], served: readonly AllocationPlace[]): Observable<number> {
    return forkJoin(places.map((place) => this.allocateTo(path, place))).pipe(
      switchMap((outcomes) => {
        // With five places of which two fail, three are carried over; if the second round
        // succeeds, it gives 5, not 2.
        const nowServed = [...served, ...outcomes.filter(({ failure }) => !failure).map(({ place }) => place)];
        const failed = outcomes.filter(({ failure }) => failure);
        if (!failed.length) return of(nowServed.length);
        return this.dialogs
          .confirm({
            caption: 'Nicht alle haben den Lernpfad',
            description: report(nowServed, failed),
            acceptLabel: 'Erneut versuchen',
            rejectLabel: 'Schließen',
          })
          .pipe(
            switchMap(() =>
              this.allocate(
                path,
                failed.map(({ place }) => place),
                nowServed,
              ),
            ),
          );
      }),
    );
  }

  /** The board is read first: others may have changed it meanwhile, and an earlier try may have got there without an answer. */
  private allocateTo(path: LearningPath, place: AllocationPlace): Observable<Outcome> {
    // The name is needed for the messages alone and is kept out of the request.
    const { studentName: _, ...request } = place;
    const isThere = ({ row, column }: { row: number; column: number }) => row === place.row && column === place.column;
    // The catch at the end covers both reading and writing. Without it one failing board would
    // make forkJoin fail and drop the outcomes of the others.
    return this.gridService.getById(place.gridId, true).pipe(
      switchMap(({ panels, learningPathAllocations }) => {
        const hasIt = learningPathAllocations.some(
          ({ position, studentGuid, learningPath }) =>
            isThere(position) && studentGuid === place.studentGuid && learningPath.id === path.id,
        );
        // This comes before the test for an occupied place, so a place that already holds the path
        // for this participant counts as success, even if a panel is listed there too.
        if (hasIt) return of({ place });
        if (panels.some(isThere)) return of({ place, failure: 'Der gewählte Platz ist inzwischen belegt.' });
        return this.learningPathAllocationService
          .createLearningPathAllocation({ ...request, learningPathId: path.id })
          .pipe(map(() => ({ place })));
      }),
      catchError((error: unknown) =>
        of({ place, failure: failureReason(error, { 409: refusalText(error) }) ?? 'Der Grund ist nicht bekannt.' }),
      ),
    );
  }
}

function report(served: readonly AllocationPlace[], failed: readonly Outcome[]): string {
  const names = (places: readonly AllocationPlace[]) => places.map(({ studentName }) => studentName).join(', ') || 'niemand';
  // Equal reasons share one paragraph: two participants with the same reason and one with another
  // give three paragraphs, including that of the served.
  const reasons = [...new Set(failed.map(({ failure }) => failure))];
  return [
    `Bekommen hat ihn: ${names(served)}.`,
    ...reasons.map(
      (reason) =>
        `Nicht bekommen hat ihn: ${names(failed.filter(({ failure }) => failure === reason).map(({ place }) => place))}. ${reason}`,
    ),
  ].join('\n\n');
}
