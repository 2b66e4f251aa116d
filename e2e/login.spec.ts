import type { Page } from '@playwright/test';
import type { Person } from '../backend/people/people';
import { expect, test } from './support/test';

async function chooseFromMenu(page: Page, entry: string): Promise<void> {
  await page.getByRole('button', { name: /^Benutzermenü/ }).click();
  await page.getByText(entry, { exact: true }).click();
}

test('people log in, stay logged in on a reload, and log out in all tabs', async ({ page, logInByPage, context, backend }) => {
  await logInByPage('Betrachter', '/menu/1');
  await page.reload();
  await expect(page).toHaveURL(`${backend.address}/menu/1`);

  const otherTab = await context.newPage();
  await otherTab.goto('/menu/1');
  await chooseFromMenu(otherTab, 'Abmelden');
  for (const tab of [otherTab, page]) await expect(tab.getByRole('button', { name: 'Oskar Lindner' })).toBeVisible();
});

test('people change their name where they log in', async ({ page, logInByPage, backend }) => {
  await logInByPage('Bearbeiter', '/menu/1');
  await chooseFromMenu(page, 'Profil');
  await page.getByLabel('Vorname').fill('Lena Marie');
  await page.getByRole('button', { name: 'Speichern' }).click();
  await expect(page).toHaveURL(/\/menu\/1/);
  expect(backend.store.records<Person>('people').where('firstName', 'Lena Marie')).toHaveLength(1);

  await chooseFromMenu(page, 'Passwort ändern');
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(page).toHaveURL(/\/menu\/1/);
});

test.describe('with tokens that soon expire', () => {
  test.use({ backendSettings: { tokenLifetime: 8 } });

  test('the login is renewed without anybody noticing', async ({ page, logInByPage, backend }) => {
    await logInByPage('Bearbeiter', '/menu/1');
    for (let times = 0; times < 2; times++) {
      const renewal = await page.waitForResponse(
        (response) => response.request().postData()?.startsWith('grant_type=refresh_token') ?? false,
      );
      expect(renewal.status()).toBe(200);
    }
    await expect(page).toHaveURL(`${backend.address}/menu/1`);
  });
});
