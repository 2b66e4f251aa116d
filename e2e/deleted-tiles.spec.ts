/*
 * Checks how deleted tiles and boards are brought back, and how tiles are removed for good. Each
 * test builds its own board in the backend's store. The first deletes through the page; the other
 * two put tiles into the bin directly in the store, before the page is opened. A deleted tile
 * comes back from the recycle bin, a deleted board behind a tile from that tile's list of
 * versions.
 */
import type { Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

const tile = (page: Page, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);
const entry = (page: Page, name: string) => page.getByRole('listitem').filter({ has: tile(page, name) });
const menuItem = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });
const confirm = (page: Page) => page.getByRole('button', { name: 'Ja' }).click();

async function chooseFromMenu(page: Page, name: string, entry: string) {
  await tile(page, name).click({ button: 'right' });
  await menuItem(page, entry).click();
}

async function openRecycleBin(page: Page) {
  await page.getByRole('button', { name: 'Papierkorb' }).click();
  await expect(page.getByRole('heading', { name: 'Papierkorb' })).toBeVisible();
}

test('a deleted tile and the board behind another come back', async ({ page, logIn, backend }) => {
  const behind = makeBoard(backend.store, { tiles: [['Apfel', 'Birne']] });
  const gridId = makeBoard(backend.store, { tiles: [['Obst', 'Tee', '']], leadsTo: { Obst: behind } });
  await logIn('Bearbeiter', `/menu/${gridId}`);

  await chooseFromMenu(page, 'Tee', 'Taste löschen');
  await confirm(page);
  await expect(tile(page, 'Tee')).toBeHidden();
  // Only the board behind goes; the tile `Obst` stays and keeps its menu, from which the versions
  // are opened below.
  await chooseFromMenu(page, 'Obst', 'Untermenü löschen');
  await confirm(page);

  await openRecycleBin(page);
  await expect(tile(page, 'Tee')).toBeVisible();
  await entry(page, 'Tee').hover();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Taste wiederherstellen: Tee' }).click();
  await confirm(page);
  await expect(page.getByText('Die Taste "Tee" wurde wiederhergestellt')).toBeVisible();
  // The bin is empty now although a board was deleted as well: that one is not listed here but
  // among the versions of its tile.
  await expect(page.getByText('Hier liegt nichts.')).toBeVisible();
  await page.getByRole('button', { name: 'Schließen', exact: true }).last().click();
  await expect(tile(page, 'Tee')).toBeVisible();

  await chooseFromMenu(page, 'Obst', 'Versionen');
  await expect(page.getByRole('heading', { name: "Versionen von 'Obst'" })).toBeVisible();
  await expectAccessible(page);
  const restore = page.getByRole('button', { name: 'Untermenü gelöscht rückgängig machen' });
  await restore.click();
  await expect(page.getByText("'Untermenü gelöscht' rückgängig gemacht")).toBeVisible();
  await expect(restore).toBeDisabled();
  await page.getByRole('button', { name: 'Schließen', exact: true }).last().click();
  await tile(page, 'Obst').click();
  await expect(tile(page, 'Apfel')).toBeVisible();
});

test('a tile whose place is taken, or that comes from elsewhere, gets another; a failure in between costs nothing', async ({
  page,
  logIn,
  backend,
}) => {
  const gridId = makeBoard(backend.store, { tiles: [['Tee', 'Saft', '', '']] });
  const otherId = makeBoard(backend.store, { tiles: [['Brot']] });
  const { panels, deletedPanels } = new Boards(backend.store);
  const [tea, bread] = ['Tee', 'Brot'].map((name) =>
    [gridId, otherId].flatMap((id) => panels.where('parentGridId', id)).find((panel) => panel.name === name),
  );
  if (!tea || !bread) throw new Error('The boards are empty');
  // Column 1 belongs to `Saft`, so the old place of the tea is taken. The bread keeps the other
  // board as its parent and so counts as coming from elsewhere.
  deletedPanels.put({ ...tea, column: 1 });
  deletedPanels.put(bread);
  panels.remove(tea.id);
  panels.remove(bread.id);
  await logIn('Bearbeiter', `/grid/${gridId}/recycle-bin`);

  // `place` counts the free places from 0, in the order of the page. Two kinds of button are
  // called `Auswählen`: one marks a place, the one in the footer accepts it.
  const restoreAt = async (name: string, place: number) => {
    await entry(page, name).hover();
    await page.getByRole('button', { name: `Taste wiederherstellen: ${name}` }).click();
    await confirm(page);
    const dialog = page.getByRole('dialog', { name: 'Position auswählen' });
    await dialog.locator('.free').nth(place).getByRole('button', { name: 'Auswählen' }).click();
    await dialog.locator('.dialog-footer').getByRole('button', { name: 'Auswählen' }).click();
  };
  // The first try fails while the position is set. The second finds the tea by name in the bin,
  // which shows that the failure did not lose it.
  await breakOnce(page, '**/panels/*/position');
  await restoreAt('Tee', 1);
  await expect(page.getByText('Fehler bei der Wiederherstellung')).toBeVisible();
  await restoreAt('Tee', 1);
  await expect(page.getByText('Die Taste "Tee" wurde wiederhergestellt')).toBeVisible();
  // Free were 0, which the tea has left, then 2 and 3; `Saft` holds 1. Index 1 among these is
  // column 2.
  expect(panels.get(tea.id)).toMatchObject({ parentGridId: gridId, row: 0, column: 2 });

  await expect(tile(page, 'Brot')).toBeHidden();
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByRole('switch', { name: 'Tasten anderer Ebenen' }).click();
  await page.keyboard.press('Escape');
  await restoreAt('Brot', 1);
  await expect(page.getByText('Die Taste "Brot" wurde wiederhergestellt')).toBeVisible();
  // With the tea on 2, only 0 and 3 were free, so the same index now means column 3.
  expect(panels.get(bread.id)).toMatchObject({ parentGridId: gridId, row: 0, column: 3 });
});

test('a search among many pages begins on the first', async ({ page, logIn, backend }) => {
  const names = Array.from({ length: 20 }, (_, index) => `Taste ${index + 1}`);
  const gridId = makeBoard(backend.store, { tiles: [names] });
  const { panels, deletedPanels } = new Boards(backend.store);
  for (const panel of panels.where('parentGridId', gridId)) {
    deletedPanels.put(panel);
    panels.remove(panel.id);
  }
  await logIn('Bearbeiter', `/grid/${gridId}/recycle-bin`);
  // Twenty tiles at nine a page make 9, 9 and 2.
  await expect(page.getByText('1 von 3')).toBeVisible();
  await page.getByRole('button', { name: 'Seite 3' }).click();
  await expect(page.locator('frontend-panel')).toHaveCount(2);

  const search = page.getByLabel('Suche nach Tastennamen');
  // Finds parts of names in either case: `Taste 1` and `Taste 10` to `Taste 19`, eleven in all, so
  // 9 and 2. It starts from page 3, which the result does not have.
  await search.fill('taste 1');
  await search.press('Enter');
  await expect(page.getByText('1 von 2')).toBeVisible();
  await expect(page.locator('frontend-panel')).toHaveCount(9);

  // The last one of a page for good: those before it show.
  await page.getByRole('button', { name: 'Seite 2' }).click();
  // Page 2 holds two hits. One deletion leaves 1; the next empties the page, and the nine of page
  // 1 appear.
  for (const left of [1, 9]) {
    await page.locator('li:has(frontend-panel)').first().hover();
    await page
      .getByRole('button', { name: /^Taste löschen: / })
      .first()
      .click();
    await confirm(page);
    await expect(page.locator('frontend-panel')).toHaveCount(left);
  }
  await page.getByRole('button', { name: 'Filter' }).click();
  // These tiles went into the bin through the store, not by a deletion of the person logged in, so
  // none counts as their own. The search is still in force, hence the wording of the message.
  await page.getByRole('switch', { name: 'Selbst gelöscht' }).click();
  await expect(page.getByText('Keine gelöschte Taste heißt so.')).toBeVisible();
});
