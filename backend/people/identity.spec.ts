/*
 * Checks whose name the access token carries after a login with cookies from an earlier one. The
 * tests change the backend's records directly, to bring about a lapsed grant or a lost account
 * without waiting.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import type { Person } from './people';

const backend = await startTestBackend();
const people = backend.store.records<Person>('people');

/** Who gets in with a browser, whoever is chosen where it asks. */
async function whoGetsIn(cookies: Map<string, string>, chosen: string): Promise<string> {
  const { tokens } = await logIn(backend, chosen, cookies);
  // The middle part of a JWT is its payload, JSON in base64url.
  return (JSON.parse(Buffer.from(tokens.access_token.split('.')[1]!, 'base64url').toString()) as { name: string }).name;
}

describe('a browser in which Tom never logged out', () => {
  let browser: Map<string, string>;
  beforeEach(async () => {
    browser = new Map();
    await logIn(backend, 'Tom Krause', browser);
  });

  it('lets him in again, also after the month for which his consent counts', async () => {
    expect(await whoGetsIn(browser, 'Anna Berg')).toBe('Tom Krause');
    // Without a grant the session still names Tom, and loadExistingGrant makes him a new one.
    const grants = backend.store.records('identity Grant');
    for (const id of grants.ids()) grants.remove(id);
    expect(await whoGetsIn(browser, 'Anna Berg')).toBe('Tom Krause');
  });

  // In both cases findAccount gives nothing, so the session's account counts as gone and the login
  // page is shown.
  it.each([
    { title: 'locked', end: ({ id }: Person) => people.change(id, { enabled: false }) },
    { title: 'deleted', end: ({ id }: Person) => people.remove(id) },
  ])('asks the next one to log in once his account is $title', async ({ end }) => {
    const tom = people.where('lastName', 'Krause')[0]!;
    end(tom);
    expect(await whoGetsIn(browser, 'Anna Berg')).toBe('Anna Berg');
    people.put(tom);
  });
});
