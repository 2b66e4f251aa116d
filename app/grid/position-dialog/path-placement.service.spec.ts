import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import type { AllocationPlace } from '../../core/resources/learning-paths/learning-path-bridge';
import { GroupService } from '../../core/resources/people/group.service';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { createNewLearningPath } from '../../model/learning-paths/learning-path';
import { type Participant, PathPlacementService } from './path-placement.service';

/** Participants as they were ticked, and the boards on which no place was chosen. */
function choose(participantIds: string[], refusedBoards: number[] = []) {
  class Staff extends PathPlacementService {
    protected override chooseParticipants = () =>
      of(participantIds.map((id) => ({ id, firstName: 'Tom', lastName: id, rootGridId: Number(id) })));
    protected override choosePlace = ({ rootGridId: gridId }: Participant) =>
      refusedBoards.includes(gridId) ? EMPTY : of({ gridId, row: 1, column: 2 });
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

  it('are asked for once for each participant, and leave out those without a choice', () => {
    expect(choose(['11', '12', '11', '13'], [12]).places).toEqual([place('11'), place('13')]);
  });

  it('end without an answer when nothing was chosen', () => {
    expect(choose(['11'], [11])).toEqual({ places: undefined, hasEnded: true });
  });
});
