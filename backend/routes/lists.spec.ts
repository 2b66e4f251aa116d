/*
 * Checks over HTTP that a list empties itself at its due moment although nothing looks at it then.
 * One person signs in before that moment and one after it, and the list is changed before it is
 * read. The steps depend on their order, because the clock is moved forward between them.
 */
import { afterAll, expect, it, vi } from 'vitest';
import type { ListRecord } from '../../app/model/mappers/records/list.record';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';

const backend = await startTestBackend();
const karim = await logIn(backend, 'Karim Yilmaz');
afterAll(() => {
  vi.useRealTimers();
});

it('keeps who signs in just after a list has emptied itself', async () => {
  const now = Date.now();
  const lists = async () => (await karim.ask('GET', 'core/dadez-list/lists')).body as ListRecord[];
  const reset = { executionTime: new Date(now + 60_000).toISOString() };
  await karim.ask('POST', 'core/dadez-list/lists', { name: 'Chor', enabled: true, logOutAllowed: true, groupIds: [], ...reset });
  const { id, ...list } = (await lists()).find(({ name }) => name === 'Chor')!;
  const signIn = (firstname: string) =>
    karim.ask('POST', 'core/dadez-list/entries', { firstname, lastname: 'Wolf', listId: id, status: 'angemeldet' });

  // Only `Date` is faked, so real timers go on running. The reset is due at now + 60 s: Mia signs
  // in one second before it, Tom one second after.
  vi.useFakeTimers({ toFake: ['Date'], now: now + 59_000 });
  await signIn('Mia');
  vi.setSystemTime(now + 61_000);
  await signIn('Tom');
  // Whoever changes the list before anybody has looked at it neither prevents the reset nor runs it again.
  await karim.ask('PUT', `core/dadez-list/lists/${id}`, { id, ...list, executionTime: `${list.executionTime}Z`, description: 'Montags' });
  expect((await lists()).find((one) => one.id === id)?.entries.map(({ firstname }) => firstname)).toEqual(['Tom']);
});
