/*
 * Follows one list from its making to its export, with staff in one browser session and a terminal
 * for visitors in another. Staff create the list, save two QR codes as pictures and place the list
 * on a panel; the pictures are then held before the terminal's camera to sign each person in and
 * out. The bookings made there are what staff filter and export at the end, so each stage needs
 * the one before it.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import type { StoredPanel } from '../backend/boards/boards';
import type { ListRecord } from '../app/model/mappers/records/list.record';
import { expectAccessible } from './support/accessibility';
import { holdBeforeCamera, withCamera } from './support/camera';
import { expect, test } from './support/test';

test.use(withCamera);

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Has a code made, and gives the picture that staff print. */
async function makeCode(page: Page, firstName: string, lastName: string): Promise<Buffer> {
  await page.getByLabel('Vorname:').fill(firstName);
  await page.getByLabel('Nachname:').fill(lastName);
  // The wait begins before the click and is awaited after it: a download that started earlier than
  // the listener would be missed.
  const download = page.waitForEvent('download');
  await button(page, 'Speichern').click();
  expect((await download).suggestedFilename()).toBe(`${firstName}_${lastName}.png`);
  // The bytes are read at once, because Playwright deletes downloads when their context closes.
  return readFile(await (await download).path());
}

test('staff make a list and put it onto a page; two people come and go with their codes, and staff take the bookings along', async ({
  page,
  backend,
  logIn,
  logInElsewhere,
}) => {
  test.slow(); // a long story
  const { id: panelId, parentGridId } = backend.store.records<StoredPanel>('panels').where('name', 'Wochenplan')[0];
  await logIn('Koordinator', '/list-management');
  await button(page, 'Neue Liste').click();
  const settings = page.getByRole('dialog', { name: 'Liste verwalten' });
  // Saving without a name must be refused with the dialog still open, since the next steps fill in
  // that same dialog.
  await button(page, 'Speichern').click();
  await expect(settings.getByText('Listenname ist erforderlich.')).toBeVisible();
  await settings.getByLabel('Listenname').fill('Kochkurs');
  await button(page, 'Automatische Rücksetzung').click();
  await settings.getByRole('checkbox', { name: 'Wochentage' }).check();
  await settings.getByText('An folgenden Wochentagen').click();
  await page.getByRole('option', { name: 'Montag' }).click();
  // Closes the list of weekdays; the dialog around it has to stay, as the time is entered there
  // next.
  await page.keyboard.press('Escape');
  // By universal time, which is sent, that is still the day before.
  await settings.getByRole('combobox', { name: 'um:' }).pressSequentially('00:30');
  await page.keyboard.press('Tab');
  await expectAccessible(page, 'p-dialog');
  await button(page, 'Speichern').click();
  await expect(page.getByText('Die Liste wurde erfolgreich angelegt')).toBeVisible();
  const [list] = backend.store.records<ListRecord>('lists').where('name', 'Kochkurs');
  // The fields are second, minute, hour, day of month, month and weekday, so this means Mondays at
  // 00:30. East of Greenwich, a shift to universal time would give a late hour on Sunday, weekday
  // 0.
  expect(list.cronExpression).toBe('0 30 0 * * 1');

  await page.getByRole('tab', { name: 'QR-Code' }).click();
  // The entries of the array are awaited one after the other. Both calls fill the same form, so
  // running them together would mix up the names.
  const codes = [await makeCode(page, 'Jörg', 'Müller'), await makeCode(page, 'Aylin', 'Demir')];

  await page.goto(`/panel/${panelId}/content/edit`);
  await page.locator('frontend-editor-menu').getByRole('button', { name: 'Weitere' }).click();
  await page.getByRole('menuitem', { name: 'Listen' }).click();
  const choice = page.getByRole('dialog', { name: 'Listauswahl' });
  await choice.getByText('Kochkurs').click();
  await choice.getByRole('button', { name: 'Speichern' }).click();
  // The dialog has a button "Speichern" too. Only when it is gone does the search over the whole
  // page, two steps below, mean the editor's button.
  await expect(choice).toBeHidden();
  await expect(page.locator('frontend-editor-table input')).toHaveValue('Kochkurs');
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  const address = `/menu/${parentGridId}/${panelId}`;
  const terminal = await logInElsewhere('Betrachter', address);
  // Camera permission belongs to a browser context, so it is given to the terminal's, and before
  // the first scan.
  await terminal.context().grantPermissions(['camera']);
  // The names stand in the order in which the codes were made, as the index picks the picture. One
  // picture serves both signing in and signing out.
  for (const [index, name] of ['Jörg Müller', 'Aylin Demir'].entries()) {
    await holdBeforeCamera(codes[index]);
    for (const [press, said] of [
      ['Anmelden', 'angemeldet'],
      ['Abmelden', 'abgemeldet'],
    ]) {
      await button(terminal, press).click();
      await expect(terminal.getByText(`${name} erfolgreich ${said}!`)).toBeVisible();
      // The panel has no other page: it closes when people have read that.
      await terminal.waitForURL((url) => url.pathname !== address);
      // Opens the panel again for the next booking. Going there before the address has changed
      // would hide a panel that fails to close.
      await terminal.goto(address);
    }
  }

  await page.goto('/list-management');
  await page.getByRole('cell', { name: 'Kochkurs' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Buchungen' }).click();
  const bookings = page.getByRole('dialog', { name: 'Liste: Kochkurs' });
  // Two people with two bookings each make four rows, and the heading is the fifth. Filtering for
  // "abgemeldet" leaves two bookings and the heading, hence three below.
  await expect(bookings.getByRole('row')).toHaveCount(5);
  await bookings.getByRole('textbox').fill('abgemeldet');
  await expect(bookings.getByRole('row')).toHaveCount(3);
  await expectAccessible(page, 'p-dialog');
  const download = page.waitForEvent('download');
  await bookings.getByRole('button', { name: 'Export' }).click();
  const csv = await readFile(await (await download).path(), 'utf8');
  expect(csv).toContain('"Jörg";"Müller";"abgemeldet"');
  // The export follows the filter: bookings hidden in the table must be missing from the file as
  // well.
  expect(csv).not.toContain('angemeldet');
});
