/*
 * Changes many tiles of one board through a single dialog and reads the outcome from the back
 * end's store, not from the screen. Each test fills a board of its own, logs in at its menu, lets
 * `editAll` open the dialog and saves. The first changes a tile behind the dialog's back; the
 * other two let one request fail and save again, so that the missing tile catches up. What they
 * read from the store are functions, since each call has to see the state of that moment. Those
 * checks don't retry, so the page must first show that saving is over.
 */
import type { Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import { BoardFiller, shows, speaks } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

async function editAll(page: Page) {
  const openMenu = async () => {
    await page.waitForTimeout(500); // touches at once count as one
    await page.getByRole('button', { name: 'Mehrfachauswahl' }).click();
  };
  // This first click is followed by no menu entry; the later ones on the same button open the
  // menu, once for each entry.
  await page.getByRole('button', { name: 'Mehrfachauswahl' }).click();
  await openMenu();
  await page.getByRole('menuitem', { name: 'Alle Tasten auswählen' }).click();
  await openMenu();
  await page.getByRole('menuitem', { name: 'Tasten bearbeiten' }).click();
  return page.getByRole('dialog', { name: 'Tastenbearbeitung' });
}

test('ten tiles and their pages get another voice at once', async ({ page, logIn, backend }) => {
  const names = Array.from({ length: 9 }, (_, index) => `Taste ${index + 1}`);
  const tiles = [...names.map((name) => speaks(name, 'red-apple')), shows('Seiten', 'sun', { picture: 'sun', text: 'Die Sonne scheint.' })];
  const gridId = new BoardFiller(backend.store).addBoard({ tiles, rows: 2, columns: 5 });
  const { panels, pages } = new Boards(backend.store);
  const stored = () => panels.where('parentGridId', gridId);
  // Finds voices at any depth, in the tiles as well as in the pages behind them. Without a match
  // the result is null, not an empty list.
  const voices = () => JSON.stringify([stored(), stored().map(({ id }) => pages.get(id))]).match(/"voice":"[^"]+"/g);
  const count = voices()?.length ?? 0;
  // Nine tiles speak, so one voice for each of them would not be enough here.
  expect(count).toBeGreaterThan(9);

  await logIn('Bearbeiter', `/menu/${gridId}`);
  const dialog = await editAll(page);
  await expect(dialog).toBeVisible();
  await expectAccessible(page, '.dialog-window');
  // Meanwhile a colleague writes something else on the first tile.
  const [first] = stored();
  // Goes straight into the store while the dialog is open, so the dialog was filled before this
  // change. The quotes in the pattern make sure that only a whole text is replaced.
  panels.put(JSON.parse(JSON.stringify(first).replaceAll('"text":"Taste 1"', '"text":"Anders"')));
  await dialog.getByRole('tab', { name: 'Versprachlichung' }).click();
  await dialog.getByRole('checkbox', { name: 'Stimme anpassen ändern' }).click();
  await dialog.getByRole('combobox', { name: 'Stimme' }).click();
  await page.getByRole('option', { name: 'Katja' }).click();
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(dialog).toBeHidden();
  // Another dialog can follow the editor, as the report in the last test does. The store is read
  // when none is left.
  await expect(page.getByRole('dialog')).toBeHidden();
  // The same number as before: no voice may be lost or added, and none may keep its old value.
  expect(voices()).toEqual(Array(count).fill('"voice":"de-DE-KatjaNeural"'));
  expect(JSON.stringify(stored()[0])).toContain('"text":"Anders"');
});

test('the one of ten that refuses is named, and the next try is for it, too', async ({ page, logIn, backend }) => {
  const names = Array.from({ length: 10 }, (_, index) => `Taste ${index + 1}`);
  const gridId = new BoardFiller(backend.store).addBoard({ tiles: names.map((name) => speaks(name, 'red-apple')), rows: 2, columns: 5 });
  const { panels } = new Boards(backend.store);
  const zoomed = () => panels.where('parentGridId', gridId).filter(({ settings }) => settings.enableTaskPictureZoom);
  // The id is needed before anything is saved, because the request that is to fail is recognized
  // by it.
  const fifth = panels.where('parentGridId', gridId).find(({ name }) => name === 'Taste 5');
  await breakOnce(page, `**/panels/${fifth?.id}/settings`);

  await logIn('Bearbeiter', `/menu/${gridId}`);
  const dialog = await editAll(page);
  await dialog.getByRole('tab', { name: 'Lerninhalte' }).click();
  await dialog.getByRole('checkbox', { name: 'Zoomen' }).click();
  await dialog.getByRole('switch', { name: 'Zoomen' }).click();
  const save = dialog.getByRole('button', { name: 'Speichern' });
  await save.click();
  await expect(page.getByText('Es fehlen: „Taste 5“.')).toBeVisible();
  // Ten tiles less the refused one: the others are saved in spite of it.
  expect(zoomed()).toHaveLength(9);
  // The dialog has stayed open with its choices, so saving again is enough.
  await save.click();
  await expect(dialog).toBeHidden();
  expect(zoomed()).toHaveLength(10);
});

test('a tile whose text could not be spoken stays as it is, and is spoken at the next try', async ({ page, logIn, backend }) => {
  const names = Array.from({ length: 5 }, (_, index) => `Taste ${index + 1}`);
  const gridId = new BoardFiller(backend.store).addBoard({ tiles: names.map((name) => speaks(name, 'red-apple')), rows: 1, columns: 5 });
  const { panels } = new Boards(backend.store);
  const changed = () => JSON.stringify(panels.where('parentGridId', gridId)).match(/"speed":1.5/g);
  // Requests are told apart by their body; one without a body goes through.
  await page.route('**/core/tts', (route) => (route.request().postData()?.includes('Taste 3') ? route.abort() : route.continue()));

  await logIn('Bearbeiter', `/menu/${gridId}`);
  // Unlike in the test before, the dialog closes even when a tile fails, so a second try has to
  // select and fill in everything again. The comma in 1,5 is stored as 1.5.
  const speakFaster = async () => {
    const dialog = await editAll(page);
    await dialog.getByRole('tab', { name: 'Versprachlichung' }).click();
    await dialog.getByRole('checkbox', { name: 'Geschwindigkeit anpassen ändern' }).click();
    await dialog.getByRole('spinbutton').fill('1,5');
    await dialog.getByRole('button', { name: 'Speichern' }).click();
    await expect(dialog).toBeHidden();
  };
  await speakFaster();
  const report = page.getByRole('dialog', { name: 'Änderungen werden durchgeführt' });
  await expect(report.getByRole('row', { name: "Versprachlichung für 'Taste 3' erstellen" })).toContainText('keine Verbindung');
  expect(changed()).toHaveLength(4);
  await report.getByRole('button', { name: 'Schließen' }).click();

  // Must be the same pattern as above, or the handler would stay and refuse the text again.
  await page.unroute('**/core/tts');
  await speakFaster();
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(changed()).toHaveLength(5);
});
