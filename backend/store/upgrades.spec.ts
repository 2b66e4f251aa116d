/*
 * Puts records of an older shape into a fresh store, runs the whole list of upgrades over them in
 * order, as for a folder being opened, and looks at what is stored afterwards.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Store } from './store';
import { upgrades } from './upgrades';

let folder: string;
let store: Store;
beforeEach(() => {
  // The shift of the list times depends on Date.now(), so a fixed winter moment gives the same
  // hour all year. Only Date is replaced; timers stay real.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-06T12:00:00+01:00') });
  store = new Store((folder = mkdtempSync(join(tmpdir(), 'dadez-'))));
});
afterEach(() => {
  vi.useRealTimers();
  store.close();
  rmSync(folder, { recursive: true });
});

// Filled before the cutoff, 23:30 on weekday 1 moves an hour to 0:30 on weekday 2; filled after
// it, the time stays.
it.each([
  ['2026-12-24T08:00:00.000Z', '0 30 0 * * 2'],
  ['2027-01-02T08:00:00.000Z', '0 30 23 * * 1'],
])('keeps lists emptying themselves when their makers meant it, in a folder of %s', (filledAt, expected) => {
  store.records<{ id: string; filledAt: string }>('facts').put({ id: 'world', filledAt });
  const lists = store.records<{ id: number; cronExpression?: string }>('lists');
  lists.put({ id: 1, cronExpression: '0 30 23 * * 1' });
  lists.put({ id: 2 });
  for (const upgrade of upgrades) upgrade(store);
  expect(lists.all()).toEqual([{ id: 1, cronExpression: expected }, { id: 2 }]);
});

it('gives each panel a calendar view of its own', () => {
  const views = store.records<{ id: number; calendarId: number }>('calendar views');
  for (const [id, calendarId] of [[1, 7], [2, 8]] as const) views.put({ id, calendarId }); // prettier-ignore
  const panels = store.records<{ id: number; name: string; calendarViewId?: number }>('panels');
  // The first two panels share view 1: one keeps it, the other gets a copy numbered 3, still for
  // calendar 7.
  for (const calendarViewId of [1, 1, 2, undefined]) panels.put({ id: panels.nextId(), name: '', calendarViewId });
  for (const upgrade of upgrades) upgrade(store);
  const own = panels.all().map(({ calendarViewId = 0 }) => calendarViewId);
  expect(own).toEqual([1, 3, 2, 0]);
  expect(own.map((id) => views.get(id)?.calendarId)).toEqual([7, 7, 8, undefined]);
});
