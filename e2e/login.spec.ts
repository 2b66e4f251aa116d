/*
 * Logs people in and out and takes their login away at awkward moments: in another tab, during
 * editing, when the identity server can't be reached, and when tokens run out. Each test first
 * brings somebody to a board, then breaks or ends the login, and checks that he gets back to his
 * place or keeps his work. Where work is at stake, the proof is the page stored in the backend
 * after saving. Waits on dialogs, addresses and responses keep the steps in order, since the app
 * reacts to a lost login in its own time.
 */
import type { Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import type { Person } from '../backend/people/people';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

async function chooseFromMenu(page: Page, entry: string): Promise<void> {
  // The pattern fixes only the start of the button's name, so anything may follow it.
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
  // The first tab isn't touched after the logout; it has to notice by itself and show the people
  // to choose from.
  for (const tab of [otherTab, page]) await expect(tab.getByRole('button', { name: 'Oskar Lindner' })).toBeVisible();
});

test('whoever is logged out while he edits keeps his work, logs in beside it and saves', async ({
  page,
  logInByPage,
  context,
  backend,
}) => {
  const board = makeBoard(backend.store, { tiles: [['Haus']] });
  // The board was made with a single tile, so the first panel found on it is "Haus".
  const [{ id }] = new Boards(backend.store).panels.where('parentGridId', board);
  await logInByPage('Koordinator', `/menu/${board}`);
  await page.goto(`/panel/${id}/content/edit`);
  // This unsaved change is the work that must outlast the logout.
  await page.getByRole('button', { name: 'Text', exact: true }).click();
  const otherTab = await context.newPage();
  await otherTab.goto(`/menu/${board}`);
  await chooseFromMenu(otherTab, 'Abmelden');

  const notice = page.getByRole('dialog', { name: 'Ihre Anmeldung ist beendet' });
  await expect(notice).toBeVisible();
  // Neither key may close the notice or throw the work away, whichever button has the focus; the
  // next step still needs the notice.
  for (const key of ['Space', 'Escape', 'Escape', 'Escape', 'Space']) await page.keyboard.press(key);
  // Discarding takes a second decision. The second half of a double click must not count as that,
  // so the question has to be still there afterwards.
  await notice.getByRole('button', { name: 'Änderungen verwerfen' }).dblclick();
  await expect(notice.getByRole('button', { name: 'Wirklich verwerfen' })).toBeVisible();
  const loginWindow = page.waitForEvent('popup');
  await notice.getByRole('button', { name: 'Anmelden' }).click();
  // The login happens in a window of its own, which leaves the editor and its unsaved text loaded.
  // Awaiting the same promise twice gives the same window, and the inner locator has to belong to
  // it.
  await (
    await loginWindow
  )
    .locator('button', { has: (await loginWindow).getByText('Koordinator', { exact: true }) })
    .first()
    .click();
  // Nobody closes the notice: it must go away once the login in the other window has succeeded.
  await expect(notice).toBeHidden();
  await page.getByRole('button', { name: 'Speichern', exact: true }).click();
  await page.waitForURL((url) => url.pathname === `/menu/${board}`);
  expect(new Boards(backend.store).pages.get(id)!.pages).toHaveLength(1);
});

test('people change their name where they log in', async ({ page, logInByPage, backend }) => {
  await logInByPage('Bearbeiter', '/menu/1');
  await chooseFromMenu(page, 'Profil');
  await page.getByLabel('Vorname').fill('Lena Marie');
  await page.getByRole('button', { name: 'Speichern' }).click();
  await expect(page).toHaveURL(/\/menu\/1/);
  // Reading once is enough here, because the return to the board has been awaited first.
  expect(backend.store.records<Person>('people').where('firstName', 'Lena Marie')).toHaveLength(1);

  await chooseFromMenu(page, 'Passwort ändern');
  // Turning back without a new password must lead to the board he came from.
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(page).toHaveURL(/\/menu\/1/);
});

test('an identity server that is away for a moment logs nobody out', async ({ page, logIn }) => {
  await logIn('Betrachter');
  await expect(page.locator('frontend-panel').first()).toBeVisible();
  // An aborted request looks like a failed connection, not like a server that rejects the token.
  // Only the second would be a reason to log somebody out.
  await page.route('**/protocol/openid-connect/token', (route) => route.abort());
  // Session storage survives the reload, so the app starts with a token that ran out long ago and
  // has to ask the blocked server for a new one.
  await page.evaluate(() => sessionStorage.setItem('expires_at', '1')); // as after a night
  await page.reload();
  await expect(page.getByRole('dialog', { name: 'Die Anmeldung ist gerade nicht möglich' })).toBeVisible();
  // The server must be reachable again before the retry, or the dialog would stay.
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Erneut versuchen' }).click();
  await expect(page.locator('frontend-panel').first()).toBeVisible();
});

test.describe('with tokens that soon expire', () => {
  test.use({ backendSettings: { tokenLifetime: 8 } });

  test('whoever has been away for too long logs in again, and is where he was', async ({ page, logInByPage, backend }) => {
    const board = makeBoard(backend.store, { tiles: [['Haus']] });
    await logInByPage('Bearbeiter', `/menu/${board}`);
    await expect(page.locator('frontend-panel', { hasText: 'Haus' })).toBeVisible();
    // Without these records neither a renewal nor a remembered session can spare him the login
    // page.
    for (const model of ['Session', 'Grant', 'RefreshToken']) {
      const records = backend.store.records<{ id: string }>(`identity ${model}`);
      for (const { id } of records.all()) records.remove(id);
    }
    // Nothing on the page is touched meanwhile. The long timeout leaves room for the token to run
    // out and for the app to go to the login page by itself.
    await page.getByRole('button', { name: 'Lena Vogt' }).click({ timeout: 40_000 }); // on the login page
    await expect(page).toHaveURL(`${backend.address}/menu/${board}`);
    await expect(page.locator('frontend-panel', { hasText: 'Haus' })).toBeVisible();
  });

  test('on a device whose clock is two hours slow, the login is renewed unnoticed, and work is saved', async ({
    page,
    logInByPage,
    backend,
  }) => {
    const board = makeBoard(backend.store, { tiles: [['Haus']] });
    const [{ id }] = new Boards(backend.store).panels.where('parentGridId', board);
    // The page's clock is set back by 2 × 3,600,000 ms, two hours, before the login, so the app
    // reads the wrong time from the start. The backend keeps its own clock, and the two disagree
    // about when a token expires.
    await page.clock.install({ time: Date.now() - 2 * 3_600_000 });
    await logInByPage('Bearbeiter', `/menu/${board}`);
    await page.goto(`/panel/${id}/content/edit`);
    await page.getByRole('button', { name: 'Text', exact: true }).click();
    // Two renewals in a row show that the first one also arranges the next. The test does nothing
    // but wait, as the person should notice nothing.
    for (let times = 0; times < 2; times++) {
      const renewal = await page.waitForResponse(
        (response) => response.request().postData()?.startsWith('grant_type=refresh_token') ?? false,
      );
      expect(renewal.status()).toBe(200);
    }
    await page.getByRole('button', { name: 'Speichern', exact: true }).click();
    await page.waitForURL((url) => url.pathname === `/menu/${board}`);
    // The text was added before the renewals, so a reload in between would have lost it.
    expect(new Boards(backend.store).pages.get(id)!.pages).toHaveLength(1);
  });
});
