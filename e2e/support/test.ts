import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type Page, test as base } from '@playwright/test';
import { mainRole } from '../../backend/people/login-page';
import { fullName, type Person } from '../../backend/people/people';
import { type Backend, type BackendSettings, startBackend } from '../../backend/server';
import { copyWorld, makeWorld, removeFolder } from './world';

export { expect } from '@playwright/test';

type RoleName =
  'Administrator' | 'Koordinator' | 'Bearbeiter' | 'Restriktierter Bearbeiter' | 'Bildungsbegleiter' | 'Betrachter' | 'Teilnehmer';

/** One of the example people by name, such as "Mia Wolf", or the first who has this role. */
type Who = RoleName | `${string} ${string}`;

interface Fixtures {
  /** Settings of the back end that differ from its usual ones; set with `test.use`. */
  backendSettings: Partial<BackendSettings>;
  /** A back end with fresh data. */
  backend: Backend;
  /** Opens an address as somebody who is logged in already, and waits until the application knows it. */
  logIn: (who: Who, path?: string) => Promise<void>;
  /** The same for one more person at a device of their own; gives that device's page. */
  logInElsewhere: (who: Who, path?: string) => Promise<Page>;
  /** Goes the whole way over the login page, for tests of the login and of what the identity server keeps of it. */
  logInByPage: (role: RoleName, path?: string) => Promise<void>;
}

export const test = base.extend<Fixtures, { world: string }>({
  world: [
    async ({}, use) => {
      const common = process.env['EXAMPLE_WORLD'];
      const world = common ?? (await makeWorld());
      await use(world);
      if (!common) await removeFolder(world);
    },
    { scope: 'worker' },
  ],

  backendSettings: [{}, { option: true }],

  backend: async ({ backendSettings, world }, use) => {
    const dataFolder = await mkdtemp(join(tmpdir(), 'dadez-e2e-'));
    copyWorld(world, dataFolder);
    const backend = await startBackend({ dataFolder, isStrict: !process.env['LENIENT_SERVICES'], ...backendSettings });
    await use(backend);
    await backend.close();
    await removeFolder(dataFolder);
  },

  baseURL: ({ backend }, use) => use(backend.address),

  logIn: ({ page, backend }, use) => use((who, path = '/menu') => openLoggedIn(page, backend, who, path)),

  logInElsewhere: async ({ browser, backend }, use) => {
    const devices: Awaited<ReturnType<Browser['newContext']>>[] = [];
    await use(async (who, path = '/menu') => {
      const device = await browser.newContext({ baseURL: backend.address });
      devices.push(device);
      const page = await device.newPage();
      await openLoggedIn(page, backend, who, path);
      return page;
    });
    for (const device of devices) await device.close();
  },

  logInByPage: ({ page, backend }, use) =>
    use(async (role, path = '/menu') => {
      await page.goto(path);
      await page
        .locator('button', { has: page.getByText(role, { exact: true }) })
        .first()
        .click();
      await page.waitForURL((url) => url.href.startsWith(backend.address + path) && !url.searchParams.has('code'));
    }),
});

/** The page starts with the lasting token of an earlier login, as one does that was asleep. */
export async function openLoggedIn(page: Page, backend: Backend, who: Who, path: string): Promise<void> {
  const people = backend.store.records<Person>('people').all();
  const person = people.find((one) => one.enabled && (fullName(one) === who || mainRole(one) === who));
  if (!person) throw new Error(`Nobody among the example people is "${who}"`);
  const login = await page.addInitScript(
    ([origin, token]) => {
      if (window !== top || window.origin !== origin) return;
      if (sessionStorage.getItem('access_token')) sessionStorage.clear(); // somebody else was here
      sessionStorage.setItem('refresh_token', token);
    },
    [backend.address, await backend.identity.refreshTokenFor(person.id)] as const,
  );
  await page.goto(path);
  await page.waitForFunction(() => sessionStorage.getItem('access_token'));
  await login.dispose(); // who logs out stays so
}
