import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type { ListRecord } from '../../app/model/mappers/records/list.record';
import { type Backend, startBackend } from '../server';
import { logIn, type TestPerson } from '../testing/person';

const dataFolder = mkdtempSync(join(tmpdir(), 'dadez-'));
let backend: Backend;
let karim: TestPerson;

beforeAll(async () => {
  backend = await startBackend({ dataFolder });
  karim = await logIn(backend, 'Karim Yilmaz');
});
afterAll(async () => {
  vi.useRealTimers();
  await backend.close();
  rmSync(dataFolder, { recursive: true });
});

it('keeps who signs in just after a list has emptied itself', async () => {
  const now = Date.now();
  const lists = async () => (await karim.ask('GET', 'core/dadez-list/lists')).body as ListRecord[];
  const reset = { executionTime: new Date(now + 60_000).toISOString() };
  await karim.ask('POST', 'core/dadez-list/lists', { name: 'Chor', enabled: true, logOutAllowed: true, groupIds: [], ...reset });
  const { id, ...list } = (await lists()).find(({ name }) => name === 'Chor')!;
  const signIn = (firstname: string) =>
    karim.ask('POST', 'core/dadez-list/entries', { firstname, lastname: 'Wolf', listId: id, status: 'angemeldet' });

  vi.useFakeTimers({ toFake: ['Date'], now: now + 59_000 });
  await signIn('Mia');
  vi.setSystemTime(now + 61_000);
  await signIn('Tom');
  // Whoever changes the list before anybody has looked at it neither prevents the reset nor runs it again.
  await karim.ask('PUT', `core/dadez-list/lists/${id}`, { id, ...list, executionTime: `${list.executionTime}Z`, description: 'Montags' });
  expect((await lists()).find((one) => one.id === id)?.entries.map(({ firstname }) => firstname)).toEqual(['Tom']);
});
