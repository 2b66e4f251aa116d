import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { UserService } from '../../core/session/current-user/user.service';
import type { Grid } from '../../model/board/grid';
import { Panel } from '../../model/board/panel';
import { type LearningPathAllocation, createAllocation } from '../../model/learning-paths/learning-path-allocation';
import { Role } from '../../model/users/role';
import { fakeServices } from '../../testing/core-service';
import { PanelDropService } from './panel-drop.service';
import { PanelMovePlan } from './panel-move-plan';

/** Board 7 has 2 rows and 2 columns, and a row beside it for editing. */
function setup({ forbidden = '', roles = [Role.Editor] }: { forbidden?: string; roles?: Role[] } = {}) {
  fakeServices([
    provideRouter([]),
    { provide: PolicyHierarchyService, useValue: { may: (action: string, { id }: Panel) => `${action} ${id}` !== forbidden } },
    { provide: UserService, useValue: { getRoles: async () => roles } },
  ]);
  const http = TestBed.inject(HttpTestingController);
  const toasts: unknown[] = [];
  TestBed.inject(ToastService).toast$.subscribe((toast) => toasts.push(toast?.detail));

  const a = aPanel(1, 'A', 0, 0);
  const b = aPanel(2, 'B', 0, 1);
  const parked = aPanel(3, 'C', 2, 0);
  const path = createAllocation({
    id: 4,
    gridId: 7,
    position: { row: 1, column: 0 },
    learningPath: { id: 9, name: 'Kochen' } as LearningPathAllocation['learningPath'],
    studentGuid: 'tom',
  });
  const grid = { id: 7, rows: 2, columns: 2, panels: [a, b, parked], learningPathAllocations: [path] } as unknown as Grid;
  const panelDropService = TestBed.inject(PanelDropService);
  const events: string[] = [];
  const drop = async (item: Panel | LearningPathAllocation, row: number, column: number) => {
    await new Promise((resolve) => setTimeout(resolve)); // the roles have arrived
    panelDropService
      .apply(new PanelMovePlan(item, { row, column }, grid, [{ row: 1, column: 1 }]))
      .subscribe({ next: () => events.push('done'), error: () => events.push('failed') });
  };
  /** The requests that wait for an answer, each answered with this status. */
  const answer = (status = 200) => answerEach([status, status]);
  const answerEach = (statuses: number[]) =>
    http
      .match(() => true)
      .map(({ request, flush }, index, all) => {
        const { method, url, body } = request;
        const status = statuses[index]!;
        flush.call(all[index], null, { status, statusText: String(status) });
        return `${method} ${url.replace('http://core/', '')} ${body ? JSON.stringify(body) : ''}`.trim();
      });
  return { a, b, parked, path, drop, answer, answerEach, events, toasts };
}

function aPanel(id: number, name: string, row: number, column: number): Panel {
  return Object.assign(Object.create(Panel.prototype) as Panel, { id, name, row, column, parentGridId: 7 });
}

it('lets two tiles change places, and a tile move to a free place', async () => {
  const { a, b, path, drop, answer, events } = setup();
  await drop(a, 0, 1);
  expect(answer()).toEqual(['PUT panels/1/position {"row":0,"column":1}', 'PUT panels/2/position {"row":0,"column":0}']);
  await drop(b, 1, 1);
  expect(answer()).toEqual(['PUT panels/2/position {"row":1,"column":1}']);
  expect(events).toEqual(['done', 'done']);
  await drop(a, 0, 0);
  await drop(path, 1, 0);
  expect(answer()).toEqual([]);
});

it('takes back half a swap', async () => {
  const { a, drop, answer, answerEach, events } = setup();
  await drop(a, 0, 1);
  expect(answerEach([200, 500])).toHaveLength(2);
  expect(answer()).toEqual(['PUT panels/1/position {"row":0,"column":0}']);
  expect(events).toEqual(['failed']);
});

it('replaces a tile by a copy from the editing space, and brings it back when copying fails', async () => {
  const { parked, drop, answer, events } = setup();
  await drop(parked, 0, 1);
  expect(answer()).toEqual(['DELETE panels/2']);
  expect(answer(500)).toEqual(['POST panels/copy {"column":1,"row":0,"parentGridId":7,"includeAll":true,"sourcePanelId":3}']);
  expect(answer()).toEqual(['PUT panels/2/restore']);
  expect(events).toEqual(['failed']);

  await drop(parked, 0, 1);
  expect(answer(403)).toEqual(['DELETE panels/2']);
  expect(answer()).toEqual([]); // a tile that stays isn't covered by a copy
  expect(events).toEqual(['failed', 'failed']);
});

it.each([
  [
    'the dragged tile',
    'UpdatePosition 1',
    (s: ReturnType<typeof setup>) => s.drop(s.a, 0, 1),
    "Sie dürfen die Taste 'A' nicht verschieben.",
  ],
  ['the tile at the destination', 'UpdatePosition 2', (s) => s.drop(s.a, 0, 1), "Sie dürfen die Taste 'B' nicht verschieben."],
  ['a tile that would be replaced', 'Delete 2', (s) => s.drop(s.parked, 0, 1), "Sie dürfen die Taste 'B' nicht verschieben."],
  ['a learning path, for editors', '', (s) => s.drop(s.path, 0, 1), "Sie dürfen den Lernpfad 'Kochen' nicht verschieben."],
] as [string, string, (s: ReturnType<typeof setup>) => Promise<void>, string][])(
  'sends nothing without the right to move %s',
  async (_case, forbidden, drop, text) => {
    const s = setup({ forbidden });
    await drop(s);
    expect([s.answer(), s.toasts]).toEqual([[], [text]]);
  },
);

it('leaves alone what a view shows here: its place is on another board', async () => {
  const s = setup();
  Object.assign(s.b, { meta: { isReadonly: true } });
  await s.drop(s.a, 0, 1);
  expect(s.answer()).toEqual([]);
});

it('lets teachers move learning paths', async () => {
  const { path, drop, answer } = setup({ roles: [Role.Teacher] });
  await drop(path, 1, 1);
  expect(answer()).toEqual(['PUT learningpath/learning-path-allocation/4 {"gridId":7,"row":1,"column":1}']);
});
