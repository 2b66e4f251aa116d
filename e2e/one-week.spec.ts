/*
 * Tells one long story in which a new group is set up, given material and played through, and its
 * results are read. Every step uses what earlier ones made, so they can't be reordered or run
 * singly. Four pages stand side by side: the administrator's `page`, the `board` opened from it,
 * `staff` for the new coordinator and `his` on the participant's own device. `link`, read from the
 * printed card in the first step, carries his login over to the fifth.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from '@playwright/test';
import { turnPage } from './support/hands';
import { scanCards } from './support/login-cards';
import { expect, test } from './support/test';

/**
 * Takes a page or a part of it, so that a button such as `Speichern` can be looked for in one
 * dialog alone.
 */
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name });
const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });
const tile = (page: Page, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const goTo = (page: Page, room: string) => button(page.getByRole('navigation', { name: 'Bereiche' }), room).click();

async function chooseFromMenu(page: Page, thing: Locator, entry: string): Promise<void> {
  await thing.click({ button: 'right' });
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
  // Waits until the menu is gone, since the next right click opens another one and two at once
  // would confuse the search for its entry.
  await expect(page.getByRole('menu')).toBeHidden();
}

async function addGroup(page: Page, parent: string, name: string): Promise<void> {
  await chooseFromMenu(page, page.getByText(parent, { exact: true }), 'Neue Gruppe');
  const form = dialog(page, 'Gruppe verwalten');
  await form.getByLabel('Gruppenname').fill(name);
  await button(form, 'Speichern').click();
  await expect(form).toBeHidden();
  // Selects the new group. `addPerson` depends on this, because it adds to whichever group is
  // shown.
  await page.getByRole('tree').getByText(name, { exact: true }).click();
}

/** Adds somebody to the group that is shown. */
async function addPerson(page: Page, opener: string, firstName: string, lastName: string, field: string, option: string): Promise<void> {
  await button(page, opener).click();
  // Part of the title is enough, so the same function serves the forms for staff and for
  // participants.
  const form = dialog(page, 'verwalten');
  // The login name is the first name in small letters: `Petra` logs in as `petra`.
  const values = { Benutzername: firstName.toLowerCase(), Vorname: firstName, Nachname: lastName };
  for (const [label, value] of Object.entries(values)) await form.getByLabel(label).fill(value);
  // Exact, or any longer label that contains the word would match too.
  await form.getByLabel('Passwort', { exact: true }).fill('geheim-123');
  // The field may be either of two components, and hold a list for one or for several choices.
  // `last()` takes the latest match in the document, so a nested field wins over one that
  // surrounds it.
  await form.locator('frontend-form-field, frontend-template-choice', { hasText: field }).last().locator('p-select, p-multiselect').click();
  const choice = page.getByRole('option', { name: option, exact: true });
  await choice.click();
  // `isVisible()` answers at once without waiting. Without the pause a list that is just closing
  // would still count as open, and Escape would go to the form instead.
  await page.waitForTimeout(500); // where several can be chosen, the list stays
  if (await choice.isVisible()) await page.keyboard.press('Escape');
  await expect(choice).toBeHidden();
  await button(form, 'Speichern').click();
  await expect(form).toBeHidden();
  await expect(row(page, firstName)).toBeVisible();
}

test('a new group lives through a week: from the first login to the results, over all rooms', async ({
  page,
  logIn,
  logInElsewhere,
  browser,
}) => {
  // Four minutes for the whole story, as the steps share the timeout of a single test.
  test.setTimeout(240_000);
  let link = '';

  await test.step('an administrator makes a group with one member of staff and one participant', async () => {
    await logIn('Administrator', '/user-management');
    await addGroup(page, 'Alle Benutzer', 'Backstube');
    await addPerson(page, 'Neuer Benutzer', 'Petra', 'Amsel', 'Rolle', 'Koordinator');
    // The participants have a tree of their own, with its own root, so the second group is made
    // there.
    await tab(page, 'Teilnehmer').click();
    await addGroup(page, 'Alle Teilnehmer', 'Bäckerlehre');
    await addPerson(page, 'Neuer Teilnehmer', 'Ole', 'Fink', 'orlage', 'Einfacher Anfang');
    await chooseFromMenu(page, row(page, 'Ole'), 'Teilnehmerkarte erstellen');
    const cards = dialog(page, 'Teilnehmerkarte');
    await cards.getByText('Zufälliges Passwort').click();
    // Begun before the click, like the wait for the popup below, so that the event can't be
    // missed.
    const download = page.waitForEvent('download');
    await button(cards, 'Erstellen').click();
    [link = ''] = await scanCards(await readFile(await (await download).path()));
  });

  const opened = page.waitForEvent('popup');
  await chooseFromMenu(page, row(page, 'Ole'), 'Teilnehmerebene öffnen');
  const board = await opened;
  await test.step('and makes a tile with a page and a question on his board', async () => {
    await chooseFromMenu(board, board.locator('frontend-empty-panel').first(), 'Taste erstellen');
    await button(board, 'Text').click();
    await board.getByLabel('Text:').fill('Brot');
    await button(board, 'Tasteneinstellungen').click();
    const settings = dialog(board, 'Tasteneinstellungen');
    await settings.getByText('Lerninhalte').click();
    // Has to be on before he plays the tile, as the last step reads his result and his clicks.
    await settings.getByText('Nutzeraktivitäten aufzeichnen').click();
    await button(settings, 'Übernehmen').click();
    await expect(settings).toBeHidden();
    await button(board, 'Seitenbearbeitung').click();
    await button(board, 'Text').click();
    await board.getByLabel('Text:').fill('Brot braucht Mehl.');
    await button(board, 'Neue leere Seite').click();
    await button(board, 'Weitere').click();
    await board.getByRole('menuitem', { name: 'Aufgaben', exact: true }).click();
    await board.getByRole('menuitem', { name: 'Multiple Choice Test', exact: true }).click();
    const task = dialog(board, 'Multiple Choice Editor');
    await task.getByRole('textbox', { name: 'Text: Frage' }).fill('Was braucht Brot?');
    // `index` starts at 0 and the labels at 1: `Mehl` goes to `Antwort 1`, `Sand` to `Antwort 2`.
    // The first checkbox below therefore marks `Mehl` as correct.
    for (const [index, answer] of ['Mehl', 'Sand'].entries()) {
      await button(task, `Text hinzufügen: Antwort ${index + 1}`).click();
      await task.getByRole('textbox', { name: `Text: Antwort ${index + 1}` }).fill(answer);
    }
    await task.getByRole('checkbox', { name: 'Korrekt?' }).first().check();
    await button(task, 'Übernehmen').click();
    await expect(task).toBeHidden();
    await button(board, 'Speichern').click();
    await expect(tile(board, 'Brot')).toBeVisible();
  });

  const staff = await logInElsewhere('Petra Amsel');
  await test.step('she enters a weekly appointment', async () => {
    await goTo(staff, 'Kalenderverwaltung');
    await button(staff, 'Zur Kalenderübersicht').first().click();
    // `getDay()` starts with Sunday as 0, the calendar with Monday. Monday gives (1 + 6) % 7 = 0,
    // Sunday (0 + 6) % 7 = 6, the last column.
    const weekday = (new Date().getDay() + 6) % 7;
    const today = staff.locator('frontend-calendar-overview ol > li').nth(weekday);
    const { height } = (await today.boundingBox())!;
    await today.dblclick({ position: { x: 20, y: height - 20 } }); // below what stands there
    const form = dialog(staff, 'Termin hinzufügen');
    await form.getByPlaceholder('Titel des Termins').fill('Teig kneten');
    await form.getByRole('radiogroup', { name: 'Termin wiederholen?' }).getByText('Ja').click();
    await form.getByText('Jede', { exact: true }).click();
    // Also makes a tile for the appointment; he looks for it under `Diese Woche` later on.
    await button(form, 'Speichern und Taste anlegen').click();
    await button(staff, 'Speichern').click();
    await expect(today.getByRole('button', { name: 'Teig kneten' })).toBeVisible();
  });

  await test.step('she gives him a learning path', async () => {
    await button(staff, 'Menü öffnen').click();
    await button(dialog(staff, 'Menü'), 'Lernpfade').click();
    await chooseFromMenu(staff, row(staff, 'Frühstück machen'), 'Zuweisen');
    const choice = dialog(staff, 'Auswahl Teilnehmer');
    await choice.getByPlaceholder('Suche').fill('Ole');
    await choice.getByRole('treeitem', { name: 'Ole Fink' }).last().click();
    await button(choice, 'Zuweisen').click();
    const places = dialog(staff, 'Teilnehmer: Ole Fink');
    // First a free place is marked, then the last `Auswählen` confirms it; the places have buttons
    // of that kind themselves.
    await places.locator('.free').first().getByRole('button').click();
    await button(places, 'Auswählen').last().click();
    await expect(places).toBeHidden();
  });

  await test.step('he logs in with his card, answers, and finds his appointment and his path', async () => {
    // A context of its own shares no cookies with the others, so nothing but the link from the
    // card can log him in.
    const device = await browser.newContext({ hasTouch: true });
    const his = await device.newPage();
    await his.goto(link);
    await tile(his, 'Brot').tap();
    await expect(his.getByText('Brot braucht Mehl.')).toBeVisible();
    await turnPage(his);
    await his.getByRole('checkbox', { name: 'Mehl' }).tap();
    await turnPage(his);
    // `Mehl` ticked and `Sand` left alone bring both points, which staff later see as 100%.
    await expect(his.getByText('Du hast 2 von 2 Punkten erreicht')).toBeVisible();
    await button(his, 'Wiedergabe beenden').tap();
    await tile(his, 'Mein Tag').tap();
    await tile(his, 'Diese Woche').tap();
    await expect(his.locator('frontend-panel', { hasText: 'Teig kneten' })).toBeVisible();
    await button(his, 'Zur Hauptebene').tap();
    await his.locator('learningpath-learning-path-allocation-panel').getByRole('button', { name: 'Frühstück machen' }).tap();
    // Only the beginning of the name is fixed, as more text may follow it on the button.
    await expect(his.locator('learningpath-board').getByRole('button', { name: /^Tisch decken/ })).toBeVisible();
    await device.close();
  });

  await test.step('staff read his result and the clicks, delete the tile and bring it back', async () => {
    await goTo(staff, 'Benutzerverwaltung');
    await tab(staff, 'Teilnehmerprotokolle').click();
    await expect(row(staff, 'Ole Fink')).toContainText('100%');

    await goTo(board, 'Statistik');
    // The chart is an image without elements for its bars, so the click aims at a point inside it.
    // The table that opens counts his one tap on `Brot` as `Direkt: 1`.
    await board.getByRole('img', { name: 'Klicks je Taste' }).click({ position: { x: 120, y: 100 } });
    await expect(board.getByRole('table')).toContainText(/Direkt:\s*1/);
    await button(board, 'Schließen').click();

    await chooseFromMenu(board, tile(board, 'Brot'), 'Taste löschen');
    // The question stands in the footer of the page, not in a dialog.
    await button(board.getByRole('contentinfo'), 'Ja').click();
    await expect(tile(board, 'Brot')).toBeHidden();
    await goTo(board, 'Papierkorb');
    await board
      .getByRole('listitem')
      .filter({ has: tile(board, 'Brot') })
      .hover();
    await button(board, 'Taste wiederherstellen: Brot').click();
    await button(board.getByRole('contentinfo'), 'Ja').click();
    await expect(board.getByText('Die Taste "Brot" wurde wiederhergestellt')).toBeVisible();
    await button(board, 'Schließen').last().click();
    // The tile must be back on the board itself; the message alone wouldn't show that.
    await expect(tile(board, 'Brot')).toBeVisible();
  });
});
