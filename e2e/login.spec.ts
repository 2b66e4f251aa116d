import type { Person } from '../backend/people';
import { expect, test } from './support/test';

const loginPage = /\/realms\/dadez\/login\//;

test('people log in, stay logged in on a reload, and log out with their other tabs', async ({ page, logIn, context, backend }) => {
  await logIn('Betrachter', '/menu/1');
  await page.reload();
  await expect(page).toHaveURL(`${backend.address}/menu/1`);

  const otherTab = await context.newPage();
  await otherTab.goto('/imprint');
  await otherTab.evaluate(() => new BroadcastChannel('LogoutChanges').postMessage(undefined));
  await expect(page).toHaveURL(loginPage);
  await expect(page.getByRole('button', { name: 'Oskar Lindner' })).toBeVisible();
});

test('people change their name where they log in', async ({ page, logIn, backend }) => {
  await logIn('Betrachter', '/menu/1');
  const query = {
    response_type: 'code',
    client_id: 'dadez-online',
    scope: 'openid profile email',
    redirect_uri: `${backend.address}/menu/1`,
    code_challenge: 'x'.repeat(43),
    code_challenge_method: 'S256',
  };
  const askFor = (action: string) =>
    page.goto(`/realms/dadez/protocol/openid-connect/auth?${new URLSearchParams({ ...query, kc_action: action })}`);

  await askFor('UPDATE_PROFILE');
  await page.getByLabel('Vorname').fill('Oskar Emil');
  await page.getByRole('button', { name: 'Speichern' }).click();
  await expect(page).toHaveURL(/\/menu\/1/);
  expect(backend.store.records<Person>('people').where('firstName', 'Oskar Emil')).toHaveLength(1);

  await askFor('UPDATE_PASSWORD');
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(page).toHaveURL(/\/menu\/1/);
});

test.describe('with tokens that soon expire', () => {
  test.use({ backendSettings: { tokenLifetime: 8 } });

  test('the login is renewed without anybody noticing', async ({ page, logIn, backend }) => {
    await logIn('Bearbeiter', '/menu/1');
    for (let times = 0; times < 2; times++) {
      const renewal = await page.waitForResponse((response) => response.request().postData()?.startsWith('grant_type=refresh_token') ?? false);
      expect(renewal.status()).toBe(200);
    }
    await expect(page).toHaveURL(`${backend.address}/menu/1`);
  });
});
