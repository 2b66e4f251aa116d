/*
 * Runs `choosePlaces` with both of its dialogs replaced, so that what is tested lies between them:
 * repeated participants, refusals, failures and an empty outcome. `choose` builds the stubbed
 * service, subscribes and hands back what arrived. The stubs answer synchronously, so the result
 * is filled before it is returned.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, of, throwError } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import type { AllocationPlace } from '../../core/resources/learning-paths/learning-path-bridge';
import { GroupService } from '../../core/resources/people/group.service';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { createNewLearningPath } from '../../model/learning-paths/learning-path';
import { type Participant, PathPlacementService } from './path-placement.service';

/** Participants as they were ticked, the boards on which no place was chosen, and those that can't be had. */
function choose(participantIds: string[], refusedBoards: number[] = [], missingBoards: number[] = []) {
  class Staff extends PathPlacementService {
    protected override chooseParticipants = () =>
      of(participantIds.map((id) => ({ id, firstName: 'Tom', lastName: id, rootGridId: Number(id) })));
    /**
     * A participant's id doubles as the number of his board, so '12' is refused by listing 12.
     * `EMPTY` stands for a dialog closed without a choice, the error for a board that fails to
     * load.
     */
    protected override choosePlace = ({ rootGridId: gridId }: Participant) => {
      if (missingBoards.includes(gridId)) return throwError(() => new Error('No such board'));
      return refusedBoards.includes(gridId) ? EMPTY : of({ gridId, row: 1, column: 2 });
    };
  }
  TestBed.configureTestingModule({
    providers: [GridService, GroupService, UserManagementService].map((provide) => ({ provide, useValue: {} })),
  });
  const result = { places: undefined as AllocationPlace[] | undefined, hasEnded: false };
  TestBed.runInInjectionContext(() => new Staff())
    .choosePlaces(createNewLearningPath())
    .subscribe({ next: (places) => (result.places = places), complete: () => (result.hasEnded = true) });
  return result;
}

describe('places for a learning path', () => {
  const place = (id: string) => ({ gridId: Number(id), row: 1, column: 2, studentGuid: id, studentName: `Tom ${id}` });

  it('are asked for once for each participant, and leave out those without a choice or a board', () => {
    // The second '11' is dropped, 12 ends without a place and 14 fails; 13 comes after the failure
    // and shows that the sequence goes on.
    expect(choose(['11', '12', '11', '14', '13'], [12], [14]).places).toEqual([place('11'), place('13')]);
  });

  it('end without an answer when nothing was chosen', () => {
    expect(choose(['11'], [11])).toEqual({ places: undefined, hasEnded: true });
  });
});
