/*
 * Asks for participants, then for a place on the board of each, one dialog after the other, and
 * gathers the answers into a single list. `PanelPositionDialogUtility` keeps the order and lets
 * the rest be left out; this class adds the participant to each place and keeps one failure from
 * ending the others. The list comes once, at the end, and not at all when it would be empty.
 */
import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, filter, map, switchMap, takeUntil, toArray } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import type { AllocationPlace } from '../../core/resources/learning-paths/learning-path-bridge';
import type { PathPlacement } from '../../core/resources/learning-paths/path-placement';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { GroupService } from '../../core/resources/people/group.service';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import type { UserDetails } from '../../model/users/user-details';
import { uniqueById } from '../../shell/participant-tree/participant-tree';
import { StudentTreeDialogOpener } from '../../shell/participant-tree/student-tree-dialog-opener';
import { type PanelPosition, PanelPositionDialogUtility } from './panel-position-dialog-utility';

export type Participant = Pick<UserDetails, 'id' | 'firstName' | 'lastName' | 'rootGridId'>;

/** Finds places for a learning path on the boards of participants. */
@Injectable({ providedIn: 'root' })
export class PathPlacementService implements PathPlacement {
  /**
   * Stays above the two dialog fields: their initializers read it, and fields are set in the order
   * in which they are written.
   */
  private readonly dialogs = inject(Dialogs);
  private readonly positionDialog = new PanelPositionDialogUtility(this.dialogs, inject(GridService));
  private readonly participantDialog = new StudentTreeDialogOpener(this.dialogs, inject(UserManagementService), inject(GroupService));
  private readonly toastService = inject(ToastService);

  /**
   * Repeated participants go before `forEach` counts, so the turns in the headers add up.
   * `takeUntil` stands before `toArray`: leaving the screen then completes the gathering, and the
   * places chosen so far are still emitted. The other way round they would be lost.
   */
  choosePlaces(path: LearningPath): Observable<AllocationPlace[]> {
    return this.chooseParticipants().pipe(
      switchMap((participants) =>
        this.positionDialog.forEach(uniqueById(participants), (participant, dialog, turn) =>
          this.choosePlace(participant, path, dialog, turn).pipe(
            map(({ gridId, row, column }) => ({ gridId, row, column, studentGuid: participant.id, studentName: fullName(participant) })),
            // The places that were chosen for others still count.
            catchError((error: unknown) => {
              const summary = `${fullName(participant)} bekommt den Lernpfad nicht`;
              showFailure(this.toastService, { summary, detail: 'Die Ebene konnte nicht geladen werden.' }, error);
              // Ending without a value lets `forEach` move on to the next participant. An error
              // passed on would end the whole sequence, and `toArray` would emit nothing.
              return EMPTY;
            }),
          ),
        ),
      ),
      takeUntil(this.dialogs.leavingScreen()),
      toArray(),
      filter((places) => places.length > 0),
    );
  }

  protected choosePlace(
    participant: Participant,
    path: LearningPath,
    dialog: PanelPositionDialogUtility,
    turn: string,
  ): Observable<PanelPosition> {
    // Uses the `dialog` it is given, not `positionDialog`: with several participants only that one
    // can leave out the rest. `turn` brings its own leading space, as in "Teilnehmer: Tom 11 (1
    // von 3)", and is empty for a single participant.
    return dialog.openForLearningPath(participant.rootGridId, path, `Teilnehmer: ${fullName(participant)}${turn}`, participant.id);
  }

  protected chooseParticipants(): Observable<Participant[]> {
    return this.participantDialog.open().pipe(
      map(({ selected }) => selected),
      catchError((error: unknown) => {
        showFailure(this.toastService, 'Die Teilnehmer konnten nicht geladen werden.', error);
        return EMPTY;
      }),
    );
  }
}

function fullName({ firstName, lastName }: Participant): string {
  return `${firstName} ${lastName}`;
}
