import type { Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import { BoardFiller, shows, speaks } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

async function editAll(page: Page) {
  const selection = page.getByRole('button', { name: 'Mehrfachauswahl' });
  await selection.click();
  await selection.click();
  await page.getByRole('menuitem', { name: 'Alle Tasten auswählen' }).click();
  await selection.click();
  await page.getByRole('menuitem', { name: 'Tasten bearbeiten' }).click();
  return page.getByRole('dialog', { name: 'Tastenbearbeitung' });
}

test('ten tiles and their pages get another voice at once', async ({ page, logIn, backend }) => {
  const names = Array.from({ length: 9 }, (_, index) => `Taste ${index + 1}`);
  const tiles = [...names.map((name) => speaks(name, 'red-apple')), shows('Seiten', 'sun', { picture: 'sun', text: 'Die Sonne scheint.' })];
  const gridId = new BoardFiller(backend.store).addBoard({ tiles, rows: 2, columns: 5 });
  const { panels, pages } = new Boards(backend.store);
  const stored = () => panels.where('parentGridId', gridId);
  const voices = () => JSON.stringify([stored(), stored().map(({ id }) => pages.get(id))]).match(/"voice":"[^"]+"/g);
  const count = voices()?.length ?? 0;
  expect(count).toBeGreaterThan(9);

  await logIn('Bearbeiter', `/menu/${gridId}`);
  const dialog = await editAll(page);
  await expectAccessible(page, '.dialog-window');
  await dialog.getByRole('tab', { name: 'Versprachlichung' }).click();
  await dialog.getByRole('checkbox', { name: 'Stimme anpassen ändern' }).click();
  await dialog.getByRole('combobox', { name: 'Stimme' }).click();
  await page.getByRole('option', { name: 'Katja' }).click();
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(dialog).toBeHidden();
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(voices()).toEqual(Array(count).fill('"voice":"de-DE-KatjaNeural"'));
});

test('the one of ten that refuses is named, and the next try is for it, too', async ({ page, logIn, backend }) => {
  const names = Array.from({ length: 10 }, (_, index) => `Taste ${index + 1}`);
  const gridId = new BoardFiller(backend.store).addBoard({ tiles: names.map((name) => speaks(name, 'red-apple')), rows: 2, columns: 5 });
  const { panels } = new Boards(backend.store);
  const zoomed = () => panels.where('parentGridId', gridId).filter(({ settings }) => settings.enableTaskPictureZoom);
  const fifth = panels.where('parentGridId', gridId).find(({ name }) => name === 'Taste 5');
  await page.route(`**/panels/${fifth?.id}/settings`, (route) => route.abort(), { times: 1 });

  await logIn('Bearbeiter', `/menu/${gridId}`);
  const dialog = await editAll(page);
  await dialog.getByRole('tab', { name: 'Lerninhalte' }).click();
  await dialog.getByRole('checkbox', { name: 'Zoomen' }).click();
  await dialog.getByRole('switch', { name: 'Zoomen' }).click();
  const save = dialog.getByRole('button', { name: 'Speichern' });
  await save.click();
  await expect(page.getByText('Es fehlen: „Taste 5“.')).toBeVisible();
  expect(zoomed()).toHaveLength(9);
  await save.click();
  await expect(dialog).toBeHidden();
  expect(zoomed()).toHaveLength(10);
});
