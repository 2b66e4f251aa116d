import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test as base } from '@playwright/test';
import { type Backend, type BackendSettings, startBackend } from '../../backend/server';

export { expect } from '@playwright/test';

type RoleName = 'Administrator' | 'Koordinator' | 'Bearbeiter' | 'Bildungsbegleiter' | 'Betrachter' | 'Teilnehmer';

interface Fixtures {
  /** Settings of the back end that differ from its usual ones; set with `test.use`. */
  backendSettings: Partial<BackendSettings>;
  /** A back end with fresh data. */
  backend: Backend;
  /** Opens an address, logs in as the example person of this role and waits until that address is back. */
  logIn: (role: RoleName, path?: string) => Promise<void>;
}

export const test = base.extend<Fixtures>({
  backendSettings: [{}, { option: true }],

  backend: async ({ backendSettings }, use) => {
    const dataFolder = await mkdtemp(join(tmpdir(), 'dadez-e2e-'));
    const backend = await startBackend({ dataFolder, ...backendSettings });
    await use(backend);
    await backend.close();
    await rm(dataFolder, { recursive: true });
  },

  baseURL: ({ backend }, use) => use(backend.address),

  logIn: ({ page, backend }, use) =>
    use(async (role, path = '/menu') => {
      await page.goto(path);
      await page
        .locator('button', { has: page.getByText(role, { exact: true }) })
        .first()
        .click();
      await page.waitForURL((url) => url.href.startsWith(backend.address + path) && !url.searchParams.has('code'));
    }),
});
