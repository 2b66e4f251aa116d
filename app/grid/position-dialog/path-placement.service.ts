import { Injectable, Injector, inject } from '@angular/core';
import { DialogService } from 'primeng/dynamicdialog';
import { EMPTY, type Observable, concatMap, filter, from, map, switchMap, toArray } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import type { AllocationPlace } from '../../core/learning-paths/learning-path-bridge';
import type { PathPlacement } from '../../core/learning-paths/path-placement';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import type { UserDetails } from '../../model/users/user-details';
import { type PanelPosition, PanelPositionDialogUtility } from './panel-position-dialog-utility';

export type Participant = Pick<UserDetails, 'id' | 'firstName' | 'lastName' | 'rootGridId'>;

/** Finds places for a learning path on the boards of participants. */
@Injectable({ providedIn: 'root' })
export class PathPlacementService implements PathPlacement {
  private readonly positionDialog = new PanelPositionDialogUtility(
    Injector.create({ providers: [DialogService], parent: inject(Injector) }).get(DialogService),
    inject(GridService),
  );

  choosePlaces(path: LearningPath): Observable<AllocationPlace[]> {
    return this.chooseParticipants().pipe(
      switchMap((participants) => from(uniqueById(participants))),
      concatMap((participant) =>
        this.choosePlace(participant, path).pipe(
          map(({ gridId, row, column }) => ({ gridId, row, column, studentGuid: participant.id })),
        ),
      ),
      toArray(),
      filter((places) => places.length > 0),
    );
  }

  protected choosePlace({ firstName, lastName, rootGridId }: Participant, path: LearningPath): Observable<PanelPosition> {
    return this.positionDialog.openForLearningPath(rootGridId, path, `Teilnehmer: ${firstName} ${lastName}`);
  }

  /** The dialog for it is still to come: as if nobody had been chosen. */
  protected chooseParticipants(): Observable<Participant[]> {
    return EMPTY;
  }
}

/** Who belongs to several groups may have been chosen in each of them. */
function uniqueById(participants: Participant[]): Participant[] {
  return [...new Map(participants.map((participant) => [participant.id, participant])).values()];
}
