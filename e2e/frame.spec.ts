/*
 * Tests what surrounds the boards: breadcrumb, side navigation, favorites, user menu, messages and
 * the bar at the top. Many tests start from boards that are written into the store before the
 * login, since the first page already shows them. The helpers `tile`, `path` and `userMenu` find
 * the parts by text or role and are evaluated anew at each use, so they stay valid across reloads.
 * Roles matter too: coordinators, editors, viewers and administrators each get the parts that
 * their tests expect.
 */
import type { Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { look } from './support/hands';
import { expect, test } from './support/test';

const tile = (page: Page, name: string) => page.locator('frontend-panel', { hasText: name });
const path = (page: Page) => page.getByRole('navigation', { name: 'Pfad' });
const userMenu = (page: Page) => page.getByRole('button', { name: 'Benutzermenü' });

/** Home, and below it "Haus", and below that "Garten". */
function boardsInARow(store: Parameters<typeof makeBoard>[0]): void {
  // Built from the innermost board outwards, because a board needs the id of the one its tile
  // leads to. The last gets id 1 and so becomes the home board.
  const garden = makeBoard(store, { tiles: [['Baum']] });
  const house = makeBoard(store, { tiles: [['Garten']], leadsTo: { Garten: garden } });
  makeBoard(store, { id: 1, tiles: [['Haus']], leadsTo: { Haus: house } });
}

test('coordinators find their way by the breadcrumb and the side navigation', async ({ page, logIn, backend }) => {
  boardsInARow(backend.store);
  await logIn('Koordinator');
  await tile(page, 'Haus').click();
  await expect(tile(page, 'Garten')).toBeVisible();
  await look(page);
  await tile(page, 'Garten').click();
  // The first item stands for home and has no text, hence the empty string.
  await expect(path(page).getByRole('listitem')).toHaveText(['', 'Haus', 'Garten']);
  await expectAccessible(page);
  for (const screen of ['Umfragen', 'Systemeinstellung', 'Statistik']) {
    await page.getByRole('navigation', { name: 'Bereiche' }).getByRole('button', { name: screen, exact: true }).click();
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
    // After the reload the application has lost what it held in memory, and closing the screen
    // must still find the way back to "Garten".
    await page.reload();
    await page.getByRole('button', { name: 'Schließen', exact: true }).click();
    await expect(path(page).getByRole('listitem')).toHaveText(['', 'Haus', 'Garten']);
  }
  await path(page).getByRole('button', { name: 'Haus' }).click();
  await expect(tile(page, 'Garten')).toBeVisible();
  // Nothing may follow the parameter: "Haus" lies directly below home, so there are no boards in
  // between to remember.
  await expect(page).toHaveURL(/path=$/);

  await page.getByRole('button', { name: 'Menü öffnen' }).click();
  const drawer = page.getByRole('dialog', { name: 'Menü' });
  await expect(drawer).toBeVisible();
  await expectAccessible(page);
  await drawer.getByRole('button', { name: 'Lernpfade' }).click();
  await expect(page).toHaveURL(/learning-path-management/);
  // The drawer entry "Lernpfade" belongs to the area "Lernsystem", so that is the one marked as
  // current.
  await expect(page.getByRole('button', { name: 'Lernsystem' })).toHaveAttribute('aria-current', 'page');
});

test('a staff screen leads back to the learning contents from which it was opened, also after a new login', async ({
  page,
  logInByPage,
}) => {
  await logInByPage('Koordinator', '/learning-management');
  await expect(page).toHaveURL(/\/learning-management\/\d+/);
  // Only the path is kept, as the comparison at the end leaves parameters aside.
  const contents = new URL(page.url()).pathname;
  await page.getByRole('button', { name: 'Benutzerverwaltung', exact: true }).click();
  await expect(page).toHaveURL(/user-management/);
  // Only the tokens go, which forces a new login at the reload. Anything else in the session
  // storage stays, as it would when a login runs out.
  await page.evaluate(() => ['access_token', 'refresh_token'].forEach((key) => sessionStorage.removeItem(key)));
  await page.reload(); // over the identity server, which still knows her
  // Two more screens and a reload at each lie between. Closing must lead to the learning contents
  // and not to the screen visited last.
  for (const name of ['Umfragen', 'Kalenderverwaltung']) {
    await page.getByRole('button', { name, exact: true }).click();
    await expect(page.getByRole('button', { name, exact: true })).toHaveAttribute('aria-current', 'page');
    await page.reload();
  }
  await page.getByRole('button', { name: 'Schließen', exact: true }).click();
  await expect(page).toHaveURL((url) => url.pathname === contents);
});

test('the side navigation is there before the rights are', async ({ page, logIn }) => {
  let answer = () => undefined as unknown;
  // The function given to a promise runs at once, so `answer` already releases the request when
  // this line is done. The value above only gives the variable a type that can be called.
  const isAnswered = new Promise((resolve) => (answer = () => resolve(undefined)));
  await page.route('**/user/me/rules', async (route) => {
    // The request for the rights hangs here until `answer` is called, which keeps the page in the
    // state before the rights are known.
    await isAnswered;
    await route.continue();
  });
  await logIn('Koordinator');
  const entry = (name: string) => page.getByRole('navigation', { name: 'Bereiche' }).getByRole('button', { name, exact: true });
  await expect(entry('Listen')).toBeVisible();
  await expect(entry('Systemeinstellung')).toBeHidden(); // it would move when "Ebenen-Bearbeitung" comes
  answer();
  await expect(entry('Ebenen-Bearbeitung')).toBeVisible();
  await expect(entry('Statistik')).toBeVisible();
});

test('editors keep boards at hand', async ({ page, logIn, backend }) => {
  boardsInARow(backend.store);
  await logIn('Bearbeiter');
  await tile(page, 'Haus').click();
  await page.getByRole('button', { name: 'Favorit erstellen' }).click();
  const editor = page.getByRole('dialog', { name: /^Favorit / });
  await expect(editor.getByLabel('Bezeichnung')).toHaveValue('Haus');
  await expectAccessible(page);
  // Nothing is clicked before: the dialog must have put the focus into the field by itself.
  await page.keyboard.type('Mein Haus');
  await page.keyboard.press('Enter');
  await expect(editor).toBeHidden();
  await page.getByRole('button', { name: 'Startebene' }).last().click();

  await page.keyboard.press('F4');
  const favorites = page.getByRole('dialog', { name: 'Favoriten' });
  // First a word that matches nothing, to see the message. Then "haus" in small letters must find
  // "Mein Haus", so case doesn't matter and neither does the place within the name.
  await favorites.getByPlaceholder('Suche').fill('Auto');
  await expect(favorites).toContainText('Keine Ergebnisse gefunden');
  await favorites.getByPlaceholder('Suche').fill('haus');
  await expectAccessible(page);
  // The arrow leads from the search field into the list, and Enter opens the favorite found, all
  // without a pointer.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(tile(page, 'Garten')).toBeVisible();

  await page.keyboard.press('F4');
  await favorites.getByRole('button', { name: 'Mein Haus bearbeiten' }).click();
  await editor.getByRole('button', { name: 'Favorit löschen' }).click();
  await expect(editor).toBeHidden();
  await expect(favorites).not.toContainText('Mein Haus');
});

test('the menu behind the avatar closes when the tab key leaves it', async ({ page, logIn }) => {
  await logIn('Bearbeiter');
  await userMenu(page).click();
  await expect(page.getByRole('button', { name: 'Abmelden' })).toBeVisible();
  // "Abmelden" is where the tab key leaves the menu. The focus must then be at the avatar and not
  // lost with the closed menu.
  await page.getByRole('button', { name: 'Abmelden' }).focus();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Abmelden' })).toBeHidden();
  await expect(userMenu(page)).toBeFocused();
});

test('viewers hear as loud as they like, and have no more in their menu than they need', async ({ page, logIn }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await logIn('Betrachter');
  await expect(tile(page, 'Hilfe')).toBeVisible();
  await expectAccessible(page);
  await userMenu(page).click();
  const menu = page.getByRole('dialog', { name: 'Benutzermenü' });
  // A list of texts also fixes their number, so a second button would fail here.
  await expect(menu.getByRole('button')).toHaveText(['Abmelden']);
  // Waited for before the key is pressed, since the request may go out at once.
  const saved = page.waitForRequest((request) => request.method() === 'PATCH' && request.url().endsWith('user/me/settings'));
  await menu.getByRole('slider').press('ArrowLeft');
  await expect(menu).toContainText('99%');
  // One step to the left makes 99 out of 100, and the request carries the changed setting and
  // nothing else.
  expect((await saved).postDataJSON()).toEqual({ settings: { Volume: 99 } });
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await expect(userMenu(page)).toBeFocused();
  // Viewers have no side navigation, so neither the button that folds it nor the one that opens
  // the drawer may exist.
  await expect(page.getByRole('button', { name: /Seitenleiste|Menü öffnen/ })).toHaveCount(0);
});

test('a failed request is told once, can be copied, and leaves the bar in working order', async ({ page, logIn }) => {
  await page.route(/custom-logo|core\/favorites|user\/me\/picturePath/, (route) => route.abort());
  // Only the saving fails. The settings can still be read, which the login needs to go on as
  // usual.
  await page.route('**/user/me/settings', (route) => (route.request().method() === 'PATCH' ? route.abort() : route.continue()));
  await logIn('Bearbeiter');
  // The custom logo can't be loaded, so a built-in one must step in. An image that failed would
  // have a natural width of 0.
  await expect(page.getByRole('button', { name: 'Logo' }).locator('img')).toHaveJSProperty('naturalWidth', 640);

  await page.getByRole('button', { name: 'Favoriten' }).click();
  // This locator must match a single element, so a second message, say for the logo or the
  // picture, would fail the test.
  await expect(page.getByRole('alert')).toHaveText(/Die Favoriten konnten nicht geladen werden/);
  await expect(page.getByRole('alert').getByRole('button', { name: 'Fehlerdetails kopieren' })).toBeVisible();
  await page.getByRole('alert').getByRole('button', { name: 'Meldung schließen' }).click();
  await page.getByRole('dialog', { name: 'Favoriten' }).getByRole('button', { name: 'Schließen' }).click();

  await userMenu(page).click();
  await page.getByRole('switch', { name: 'Übergangsaudio' }).click();
  await expect(page.getByRole('alert')).toHaveText(/Die Einstellung konnte nicht gespeichert werden/);
});

test('nothing in the bar covers anything else or leaves the screen, however narrow it is', async ({ page, logIn, backend }) => {
  const settings = { editingColumns: 1 };
  const second = makeBoard(backend.store, { tiles: [['Ausflug', 'Montag']], settings });
  makeBoard(backend.store, { id: 1, tiles: [['Woche']], leadsTo: { Woche: second } });
  const area = { sourceRowStart: 0, sourceRowEnd: 0, sourceColumnStart: 0, sourceColumnEnd: 0, targetRow: 0, targetColumn: 1 };
  new Boards(backend.store).viewEntries.put({ id: 1, sourceGridId: 1, targetGridId: second, ...area, displayTime: 'AFTER:2099-01-01' });
  await logIn('Administrator');
  await tile(page, 'Woche').click();
  // Waiting for this field makes sure that it is already in the bar when the boxes are measured.
  await expect(page.getByLabel('Tag, für den die Ebene gezeigt wird')).toBeVisible();

  // A `nav` counts as one thing, so the buttons inside it are left out; they would overlap with
  // the box around them. The same holds for the logo.
  const things = page.locator('frontend-navbar').locator('.logo, nav, input, button:not(nav *, .logo)').filter({ visible: true });
  for (const [width, height] of [
    [1920, 1080],
    [1280, 800],
    [1024, 768],
    [800, 600],
    [1080, 1920],
    [390, 844],
  ] as const) {
    await page.setViewportSize({ width, height });
    // The whole button has to be within the viewport, so nothing may be pushed over the right
    // edge.
    await expect(page.getByRole('button', { name: 'Benutzermenü' })).toBeInViewport({ ratio: 1 });
    const boxes = await things.evaluateAll((elements) => elements.map((element) => element.getBoundingClientRect().toJSON() as DOMRect));
    // Sorted from left to right, each box needs to be compared only with the one before it.
    const sorted = boxes.sort((a, b) => a.left - b.left);
    // One pixel of overlap is allowed for rounding: after a box that ends at 200, one that starts
    // at 199.5 passes and one at 198 is reported. The first box is measured against 0, so it is
    // reported if it sticks out on the left.
    const overlaps = sorted.filter(({ left }, index) => left < (sorted[index - 1]?.right ?? 0) - 1);
    // The size goes into the message, because the loop would not tell otherwise at which one it
    // failed.
    expect(overlaps, `${width} × ${height}`).toEqual([]);
  }
});

test('an ordinary visit of staff logs no error, and what fails can be read', async ({ page, logIn }) => {
  const errors: string[] = [];
  // Listening starts before the login, so errors from the first page count as well.
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  await logIn('Administrator');
  const answers = page.waitForResponse('**/panels/names');
  await tile(page, 'Essen und Trinken').click();
  // The names are asked for after the click. Without waiting for them, an error caused by their
  // answer could come after the check.
  await answers;
  await expect(tile(page, 'Getränke')).toBeVisible();
  expect(errors).toEqual([]);

  await page.goto('/menu/4711');
  await expect(page.getByText('Ebene nicht verfügbar')).toBeVisible();
  // The browser adds lines of its own for failed requests. They are left out, so that what remains
  // comes from the application.
  const own = errors.filter((text) => !text.startsWith('Failed to load resource'));
  // With an empty list the loop below would pass without having looked at anything.
  expect(own.length).toBeGreaterThan(0);
  // Each message must name the address and the status, here the 404 for a board that doesn't
  // exist.
  for (const text of own) expect(text).toMatch(/Http failure response for .*4711.*: 404/);
});
