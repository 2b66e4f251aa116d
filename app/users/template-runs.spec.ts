import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { GridViewEntryService } from '../core/boards/grid-view-entry.service';
import { GridService } from '../core/boards/grid.service';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { Dialogs } from '../core/dialogs/dialogs';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { LearningPathAllocationService } from '../core/resources/learning-paths/learning-path-allocation.service';
import { UserManagementService } from '../core/resources/people/user-management.service';
import { UserDetails } from '../model/users/user-details';
import { TemplateRuns } from './template-runs';

const common = 1;
const behindATile = 2;
const own = 3;
const template = 5000;

/** @param places free on the template's board; the person "1" has two learning paths on the common one */
function setup(people: UserDetails[], places = 0) {
  const find = (id: string) => of(people.find((participant) => participant.id === id));
  const applyStudentGridTemplate = vi.fn(() => of(9));
  const getAllStudentGridTemplates = () => of([{ id: 5, gridId: template }]);
  const moveLearningPathAllocation = vi.fn(() => of(undefined));
  const update = vi.fn(() => of(undefined));
  const error = vi.fn();
  const open = vi.fn(() => of());
  const gridService = {
    dadezRootGrid$: of(common),
    getParentGrid: (id: number) => of(id === behindATile ? {} : undefined),
    getById: (id: number) => {
      const learningPathAllocations = [1, 2].map((path) => ({ id: path, studentGuid: String(common), position: {} }));
      if (id === common) return of({ id, panels: [], learningPathAllocations });
      if (id === template) return of({ id, rows: 1, columns: places, panels: [], learningPathAllocations: [] });
      return of({ id, panels: id < own ? [] : [{}], learningPathAllocations: [] });
    },
    invalidateCache: () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: GridService, useValue: gridService },
      { provide: StudentGridTemplateService, useValue: { applyStudentGridTemplate, getAllStudentGridTemplates } },
      { provide: GridViewEntryService, useValue: { mergeViews: of } },
      { provide: LearningPathAllocationService, useValue: { moveLearningPathAllocation } },
      { provide: UserManagementService, useValue: { getAll: () => of(people), getById: find, update } },
      { provide: ToastService, useValue: { error } },
      { provide: Dialogs, useValue: { open } },
    ],
  });
  return { runs: TestBed.inject(TemplateRuns), applyStudentGridTemplate, moveLearningPathAllocation, update, error, open };
}

/** Named by the board on which he starts. */
const startingOn = (rootGridId: number) => ({ id: String(rootGridId), username: `tom${rootGridId}`, rootGridId }) as UserDetails;

it('gives a board of their own to those who start on a common one', async () => {
  const people = [common, behindATile, 0].map(startingOn);
  const { runs, applyStudentGridTemplate, moveLearningPathAllocation } = setup(people, 2);
  await runs.apply(5, people);
  expect(applyStudentGridTemplate.mock.calls).toEqual([0, 0, 0].map((board) => [5, board]));
  // Their learning paths come along.
  expect(moveLearningPathAllocation.mock.calls).toEqual([0, 1].map((column) => [column + 1, { gridId: 9, row: 0, column }]));
});

it('leaves learning paths where they are until their participant has got his board', async () => {
  const people = [startingOn(common)];
  const { runs, moveLearningPathAllocation, update, error } = setup(people, 2);
  update.mockReturnValueOnce(throwError(() => new Error('refused')));
  await runs.apply(5, people);
  expect(error).toHaveBeenCalled();
  expect(moveLearningPathAllocation).not.toHaveBeenCalled();
  await runs.apply(5, people);
  expect(moveLearningPathAllocation).toHaveBeenCalledTimes(2);
});

it('leaves out who would lose a learning path, since there is no room for it', async () => {
  const people = [startingOn(common)];
  const { runs, applyStudentGridTemplate, error } = setup(people, 1);
  await runs.apply(5, people);
  expect(applyStudentGridTemplate).not.toHaveBeenCalled();
  expect(error).toHaveBeenCalledWith('Fehler', expect.stringContaining('Teilnehmer tom1 konnte nicht aktualisiert werden.'), 10_000);
});

it('names all whom it left out, however many they are', async () => {
  const people = Array.from({ length: 2000 }, (_, index) => startingOn(own + index));
  const { runs, applyStudentGridTemplate, open } = setup(people);
  await runs.apply(5, people);
  expect(applyStudentGridTemplate).not.toHaveBeenCalled();
  expect(open).toHaveBeenCalledWith(
    expect.anything(),
    expect.objectContaining({ data: { taken: people.map(({ username }) => username), failed: [] } }),
  );
});
