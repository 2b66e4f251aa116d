import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { GridService } from '../core/boards/grid.service';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { Dialogs } from '../core/dialogs/dialogs';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { UserManagementService } from '../core/resources/people/user-management.service';
import { UserDetails } from '../model/users/user-details';
import { TemplateRuns } from './template-runs';

const common = 1;
const behindATile = 2;
const own = 3;

function setup(people: UserDetails[]) {
  const find = (id: string) => of(people.find((participant) => participant.id === id));
  const applyStudentGridTemplate = vi.fn(() => of(9));
  const open = vi.fn(() => of());
  const gridService = {
    dadezRootGrid$: of(common),
    getParentGrid: (id: number) => of(id === behindATile ? {} : undefined),
    getById: (id: number) => of({ id, panels: [{}] }),
    invalidateCache: () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: GridService, useValue: gridService },
      { provide: StudentGridTemplateService, useValue: { applyStudentGridTemplate } },
      { provide: UserManagementService, useValue: { getAll: () => of(people), getById: find, update: () => of(undefined) } },
      { provide: ToastService, useValue: {} },
      { provide: Dialogs, useValue: { open } },
    ],
  });
  return { runs: TestBed.inject(TemplateRuns), applyStudentGridTemplate, open };
}

/** Named by the board on which he starts. */
const startingOn = (rootGridId: number) => ({ id: String(rootGridId), username: `tom${rootGridId}`, rootGridId }) as UserDetails;

it('gives a board of their own to those who start on a common one', async () => {
  const people = [common, behindATile, 0].map(startingOn);
  const { runs, applyStudentGridTemplate } = setup(people);
  await runs.apply(5, people);
  expect(applyStudentGridTemplate.mock.calls).toEqual([0, 0, 0].map((board) => [5, board]));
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
