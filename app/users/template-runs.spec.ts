/*
 * Drives TemplateRuns against stubbed services that answer at once, so that an awaited apply()
 * runs through to its end. setup() builds boards whose ids decide what the stubs answer, and hands
 * back the runs together with the mocks they call. startingOn() makes participants whose id is the
 * text of their start board, which ties them to those boards. The tests then read from the
 * recorded calls who got a board, when learning paths moved and who was reported.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { GridViewEntryService } from '../core/boards/grid-view-entry.service';
import { GridService } from '../core/boards/grid.service';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { Dialogs } from '../core/dialogs/dialogs';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { LearningPathAllocationService } from '../core/resources/learning-paths/learning-path-allocation.service';
import { UserManagementService } from '../core/resources/people/user-management.service';
import { Grid } from '../model/board/grid';
import { GridAccessibilitySettings } from '../model/board/grid-accessibility-settings';
import { UserDetails } from '../model/users/user-details';
import { MoreRoom } from '../grid/position-dialog/more-room';
import { TemplateRuns } from './template-runs';

const common = 1;
const behindATile = 2;
/**
 * From this id on getById() answers with a panel on the board, so whoever starts there counts as
 * taken.
 */
const own = 3;
/**
 * Higher than the start boards used here: the 2000 people of the last test start on 3 to 2002.
 */
const made = 9000;

/** The person "1" has two learning paths on the common board. */
function setup(people: UserDetails[]) {
  // Gives back the same object even after an update, so a second run still finds the former
  // rootGridId, which give() accepts.
  const find = (id: string) => of(people.find((participant) => participant.id === id));
  const applyStudentGridTemplate = vi.fn(() => of(made));
  const moveLearningPathAllocation = vi.fn(() => of(undefined));
  const store = vi.fn(() => of(undefined));
  const update = vi.fn(() => of(undefined));
  const error = vi.fn();
  const open = vi.fn(() => of());
  const gridService = {
    dadezRootGrid$: of(common),
    getParentGrid: (id: number) => of(id === behindATile ? {} : undefined),
    getById: (id: number) => {
      const learningPathAllocations = [1, 2].map((path) => ({ id: path, studentGuid: String(common), position: {} }));
      if (id === common) return of({ id, panels: [], learningPathAllocations });
      // A real Grid with a single place, since takeAlong() counts its empty places and enlarges
      // it.
      if (id === made) return of(new Grid(id, 1, 1, 0, 0, [], new GridAccessibilitySettings(), [], undefined, undefined));
      return of({ id, panels: id < own ? [] : [{}], learningPathAllocations: [] });
    },
    invalidateCache: () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: GridService, useValue: gridService },
      { provide: StudentGridTemplateService, useValue: { applyStudentGridTemplate } },
      { provide: GridViewEntryService, useValue: { mergeViews: of } },
      { provide: LearningPathAllocationService, useValue: { moveLearningPathAllocation } },
      { provide: MoreRoom, useValue: { store } },
      { provide: UserManagementService, useValue: { getAll: () => of(people), getById: find, update } },
      { provide: ToastService, useValue: { error } },
      { provide: Dialogs, useValue: { open } },
    ],
  });
  return { runs: TestBed.inject(TemplateRuns), applyStudentGridTemplate, moveLearningPathAllocation, store, update, error, open };
}

/** Named by the board on which he starts. */
const startingOn = (rootGridId: number) => ({ id: String(rootGridId), username: `tom${rootGridId}`, rootGridId }) as UserDetails;

it('gives a board of their own to those who start on a common one', async () => {
  const people = [common, behindATile, 0].map(startingOn);
  const { runs, applyStudentGridTemplate, moveLearningPathAllocation, store } = setup(people);
  await runs.apply(5, people);
  // 0 is passed where findOwnBoard() finds nothing: board 1 is the common one, board 2 has a
  // parent, and a rootGridId of 0 is no board.
  expect(applyStudentGridTemplate.mock.calls).toEqual([0, 0, 0].map((board) => [5, board]));
  // Their learning paths come along, and the board grows for them.
  expect(store).toHaveBeenCalledWith(expect.objectContaining({ rows: 1 }), expect.objectContaining({ rows: 2 }));
  // Path 1 takes the one place in row 0, path 2 the added row 1.
  expect(moveLearningPathAllocation.mock.calls).toEqual([0, 1].map((row) => [row + 1, { gridId: made, row, column: 0 }]));
});

it('leaves learning paths where they are until their participant has got his board', async () => {
  const people = [startingOn(common)];
  const { runs, moveLearningPathAllocation, update, error } = setup(people);
  // Only the first update fails. The board stays remembered under the participant's id, so the
  // second run with the same template goes straight to give() and moves both paths.
  update.mockReturnValueOnce(throwError(() => new Error('refused')));
  await runs.apply(5, people);
  expect(error).toHaveBeenCalled();
  expect(moveLearningPathAllocation).not.toHaveBeenCalled();
  await runs.apply(5, people);
  expect(moveLearningPathAllocation).toHaveBeenCalledTimes(2);
});

it('names all whom it left out, however many they are', async () => {
  const people = Array.from({ length: 2000 }, (_, index) => startingOn(own + index));
  const { runs, applyStudentGridTemplate, open } = setup(people);
  await runs.apply(5, people);
  expect(applyStudentGridTemplate).not.toHaveBeenCalled();
  // 2000 left out are more than FEW, so the names go to the dialog and not into a toast.
  expect(open).toHaveBeenCalledWith(
    expect.anything(),
    expect.objectContaining({ data: { taken: people.map(({ username }) => username), failed: [] } }),
  );
});
