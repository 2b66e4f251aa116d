/*
 * Tests the console in which coordinators look after terminals: their PINs, commands, access,
 * details and logs. The first test runs a kiosk next to a tablet and checks that each change made
 * on the tablet takes effect on the kiosk. The others need no kiosk and work on the stored
 * terminal of the dining hall. Some replies are cut off on purpose, to see that people are told
 * and that their input is kept.
 */
import type { Locator, Page } from '@playwright/test';
import type { Terminal, TerminalEvent } from '../backend/people/terminal';
import { expectAccessible } from './support/accessibility';
import { look, slide } from './support/hands';
import { test as kioskTest } from './support/kiosk';
import { expect, openLoggedIn, test } from './support/test';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
/**
 * A part of the row's name is enough, since the row also names its other cells. This finds rows of
 * sent commands as well as terminals.
 */
const rowOf = (page: Page, terminal: string) => page.getByRole('row', { name: terminal });
/**
 * Exact, because Neue PIN is also the beginning of Neue PIN bestätigen.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

async function choose(page: Page, terminal: string, entry: string): Promise<void> {
  await rowOf(page, terminal).click({ button: 'right' });
  await page.getByRole('menuitem', { name: entry }).click();
  // A menu that is still closing could cover what the caller clicks next.
  await expect(page.getByRole('menu')).toBeHidden();
}

kioskTest('a coordinator sets the PIN of a running terminal, commands it and locks it', async ({ openKiosk, browser }) => {
  // Three of the waits below may take 30 seconds each, on top of the start of the kiosk.
  kioskTest.setTimeout(180_000);
  const { page: kiosk, backend, log } = await openKiosk();
  if (!backend) throw new Error('The boards have no back end');
  const board = kiosk.getByText('Essen und Trinken', { exact: true });
  await expect(board).toBeVisible();

  // A context of its own keeps the coordinator's session apart from the kiosk. Its base address
  // lets the short path to the console reach the kiosk's back end, and it is closed by hand at the
  // end.
  const tablet = await browser.newContext({ baseURL: backend.address, hasTouch: true });
  const page = await tablet.newPage();
  await openLoggedIn(page, backend, 'Koordinator', '/admin-console');
  const row = rowOf(page, 'Terminal im Eingang');
  await expect(row.getByRole('img', { name: 'In Betrieb', exact: true })).toBeVisible();

  await button(row, 'PIN ändern').tap();
  await field(page, 'Alte PIN').fill('1234');
  await field(page, 'Neue PIN').fill('24680');
  await field(page, 'Neue PIN bestätigen').fill('24680');
  await button(page, 'Übernehmen').tap();
  await expect(page.getByText('Die PIN wurde aktualisiert')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();

  const name = row.getByText('Terminal im Eingang');
  // From the name to itself, so the finger rests without moving. This opens the menu that choose
  // gets with the right mouse button.
  await slide(page, name, name, { rest: 700 });
  await page.getByRole('menuitem', { name: 'Befehl senden' }).tap();
  // The former PIN must be refused now, which shows that the change holds for commands, too.
  await field(page, 'PIN').fill('1234');
  await button(page, 'Freischalten').tap();
  await expect(page.getByText('Die PIN ist falsch')).toBeVisible();
  await field(page, 'PIN').fill('24680');
  await button(page, 'Freischalten').tap();
  await page.getByRole('combobox', { name: 'Befehl auswählen' }).tap();
  await page.getByRole('option', { name: 'Fernwartung öffnen' }).tap();
  await button(page, 'Senden').tap();
  const command = rowOf(page, 'Fernwartung öffnen');
  await expect(command).toContainText('Nicht abgerufen');
  // Exact, because Nicht abgerufen contains the same word if case is ignored, and the check would
  // pass before the kiosk fetched anything.
  await expect(command.getByText('Abgerufen', { exact: true })).toBeVisible({ timeout: 30_000 });
  // A fetched command needn't be carried out yet, so the kiosk's log is polled until the call
  // shows up.
  await expect.poll(log).toContain('sudo was asked for: wg-quick up wgm');
  await button(page, 'Schließen').last().tap();
  await expect(page.getByRole('dialog')).toBeHidden();

  // Four clicks on this zone lead to the keypad. Entering the new PIN there shows that the
  // terminal itself has learned of the change.
  await kiosk.locator('.interaction-zone').click({ clickCount: 4 });
  for (const key of ['2', '4', '6', '8', '0', 'Bestätigen']) await button(kiosk, key).click();
  await expect(kiosk.getByRole('heading', { name: 'Geräteeinstellungen' })).toBeVisible();
  await button(kiosk, 'Schließen').click();
  await expect(board).toBeVisible();

  await button(row, 'Zugriff verweigern').tap();
  await expect(page.getByText('Der Kiosk darf nun nicht mehr auf die Daten zugreifen.')).toBeVisible();
  // The service refuses the data itself. The kiosk may need up to 30 seconds to notice and to fall
  // back to its loading page.
  expect((await fetch(`${backend.address}/terminal/core/grids/1`)).status).toBe(403);
  await expect(kiosk).toHaveTitle('Dadez laden', { timeout: 30_000 });
  await look(page); // the button stands where the other one was
  await button(row, 'Zugriff freischalten').tap();
  // The board comes back without anyone touching the kiosk.
  await expect(board).toBeVisible({ timeout: 30_000 });
  // The new PIN was set and typed in during this test, and must not have ended up in the log.
  expect(await log()).not.toContain('24680');
  await tablet.close();
});

test('two coordinators change one terminal, and neither loses what the service didn’t take', async ({
  page,
  logIn,
  logInElsewhere,
  backend,
}) => {
  const name = 'Terminal im Speisesaal';
  // Reads the store at each call, so the checks see what was saved last.
  const stored = () => backend.store.records<Terminal>('terminals').get('dining-hall');
  await logIn('Koordinator', '/admin-console');
  const other = await logInElsewhere('Koordinator', '/admin-console');
  // Both open the terminal before either saves, so the first page goes on working with details
  // that are out of date.
  for (const somebody of [page, other]) await choose(somebody, name, 'Bearbeiten');
  await expect(field(page, 'Name')).toBeVisible();
  await expectAccessible(page);

  await button(other, 'Ebene auswählen').click();
  await other.getByRole('treeitem', { name: 'Gefühle' }).click();
  // The choice of a level has its own Speichern above the one of the terminal, and last takes the
  // upper one. Nothing of the terminal is stored yet.
  await button(other, 'Speichern').last().click();
  await expect(field(other, 'Startebene')).toHaveValue('Gefühle');
  await button(other, 'Zur üblichen Startebene').click();
  await expect(field(other, 'Startebene')).toHaveValue('Dadez - Start');
  await field(other, 'Einsatzort').fill('Terrasse');
  await button(other, 'Speichern').click();
  await expect(rowOf(other, name)).toContainText('Terrasse');

  await field(page, 'Beschreibung').fill('Speiseplan und Wetter');
  // Cuts off the saving once. The dialog must stay open with its text, so that the same button
  // succeeds after the route is removed.
  await page.route('**/admin/devices/dining-hall', (route) => route.abort());
  await button(page, 'Speichern').click();
  await expect(page.getByText('Speichern fehlgeschlagen')).toBeVisible();
  await page.unroute('**/admin/devices/dining-hall');
  await button(page, 'Speichern').click();
  await expect(rowOf(page, name)).toContainText('Speiseplan und Wetter');
  // The two changed different fields. Saving the description from the older state must not undo
  // the new location.
  expect(stored()).toMatchObject({ location: 'Terrasse', description: 'Speiseplan und Wetter' });

  // This time both change the same field. The first to save wins, and the other is asked instead
  // of overwriting Speisesaal.
  for (const somebody of [page, other]) await choose(somebody, name, 'Bearbeiten');
  await field(other, 'Name').fill('Speisesaal');
  await button(other, 'Speichern').click();
  await expect(other.getByRole('dialog')).toBeHidden();
  await field(page, 'Name').fill('Kantine');
  await button(page, 'Speichern').click();
  await expect(page.getByText('Jemand anderes hat hier inzwischen etwas geändert.')).toBeVisible();
  // last means the button of the question, not that of the dialog beneath it. Kantine stays in the
  // field, and the store keeps the other name.
  await button(page, 'Abbrechen').last().click();
  await expect(field(page, 'Name')).toHaveValue('Kantine');
  expect(stored()?.name).toBe('Speisesaal');
});

test('a terminal without a PIN gets one; after a wrong one people are told that they may have to wait', async ({ page, logIn }) => {
  await logIn('Koordinator', '/admin-console');
  const row = rowOf(page, 'Terminal im Speisesaal');
  await expect(row).toBeVisible();
  await expectAccessible(page);
  // The old PIN is filled in only when given, because a terminal without a PIN has none to ask
  // for.
  const setPin = async (pin: string, old?: string) => {
    if (old) await field(page, 'Alte PIN').fill(old);
    await field(page, 'Neue PIN').fill(pin);
    await field(page, 'Neue PIN bestätigen').fill(pin);
  };
  await button(row, 'PIN ändern').click();
  await expect(page.getByText('Die PIN darf nur Zahlen enthalten')).toHaveCount(1);
  // Three digits are too few, letters aren't allowed, and empty isn't a PIN. The four digits of
  // 1357 are then accepted.
  for (const pin of ['123', '12a4', '']) {
    await setPin(pin);
    await expect(button(page, 'Übernehmen')).toBeDisabled();
  }
  await setPin('1357');
  await button(page, 'Übernehmen').click();
  await expect(page.getByRole('dialog')).toBeHidden();

  await button(row, 'PIN ändern').click();
  await expect(field(page, 'Alte PIN')).toBeVisible();
  await expectAccessible(page);
  // The PIN is 1357 by now, so 1111 is wrong, and the message has to mention what follows several
  // wrong entries.
  await setPin('2468', '1111');
  await button(page, 'Übernehmen').click();
  await expect(page.getByText('Nach mehreren falschen Eingaben')).toBeVisible();
});

test('the logs say what failed on a terminal, though one of them can’t be had', async ({ page, logIn, backend }) => {
  backend.store.records<TerminalEvent>('terminal events').put({
    id: 9999,
    terminalId: 'dining-hall',
    timestamp: new Date().toISOString(),
    action: 'MonitoringDataSend',
    failed: true,
  });
  // Set before the login, so that not even the first request for monitoring data gets through. The
  // other logs must still be shown.
  await page.route('**/devices/*/monitorings', (route) => route.abort());
  await logIn('Koordinator', '/admin-console');
  await choose(page, 'Terminal im Speisesaal', 'Logs öffnen');
  await expect(page.getByText('Die Monitoringdaten konnten nicht geladen werden.')).toBeVisible();
  await page.getByRole('tab', { name: 'Geräteaktionen' }).click();
  const panel = page.getByRole('tabpanel', { name: 'Geräteaktionen' });
  const start = panel.getByRole('combobox', { name: 'Start Datum' });
  await start.click();
  // Selects the old date so that typing replaces it. Tab leaves the field, after which the typed
  // date must still stand there.
  await page.keyboard.press('ControlOrMeta+a');
  await page.keyboard.type('01.12.2026');
  await page.keyboard.press('Tab');
  await expect(start).toHaveValue('01.12.2026');
  const entries = panel.locator('tbody tr');
  // A list of patterns asks for exactly these rows in this order: the failure put in above, then
  // the registration.
  await expect(entries).toHaveText([/Monitoringdaten gesendet.*nicht erfolgreich/, /Registrierung/]);
  await expectAccessible(page);

  const ring = page.getByRole('img', { name: 'Erfolg der Geräteaktionen' });
  const { width, height } = (await ring.boundingBox())!;
  // Half of the ring, below the legend. It grows to its place first.
  await expect(async () => {
    // A third of the height to the left of the middle: in a picture of 600 by 300 that is x 200
    // and y 165. The short wait inside lets a click that came too early be repeated soon.
    await ring.click({ position: { x: width / 2 - height / 3, y: height * 0.55 } });
    await expect(entries).toHaveText([/nicht erfolgreich/], { timeout: 500 });
  }).toPass();
  // Takes back the filter that the click on the ring had set, so both rows return.
  await button(page, 'Alle Einträge anzeigen').click();
  await expect(entries).toHaveCount(2);
});
