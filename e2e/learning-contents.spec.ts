/*
 * Plays through the learning contents in a browser and compares the screen with what lies in the
 * backend's store. Boards with known tiles are written to the store before the login, so the
 * expected places can be spelled out in full. The first test drags tiles, lets one move fail,
 * searches, and opens the board behind a tile. The second hands contents out by touch and then
 * opens one of them as the participant on another page.
 */
import type { Locator, Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import type { Person } from '../backend/people/people';
import type { Backend } from '../backend/server';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

const tile = (page: Page, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);
const box = (page: Page, name: string) => page.getByRole('checkbox', { name: `${name} auswählen` });

/** By the handle at its upper right corner. */
async function drag(page: Page, thing: Locator, place: Locator): Promise<void> {
  await thing.hover();
  // Leaves the mouse on the handle, which is where mouse.down() then presses.
  await thing.getByTitle('Verschieben').hover();
  await page.mouse.down();
  // mouse.move() doesn't scroll, so the place has to lie within the viewport. The pointer ends 30
  // pixels left of the right edge and a third of the way down: a place of 200 by 150 at 100/100
  // gives 270/150.
  const { x, y, width, height } = (await place.boundingBox())!;
  await page.mouse.move(x + width - 30, y + height / 3, { steps: 8 });
  await expect(page.locator('.drop-place')).toBeVisible();
  await page.mouse.up();
  // Drags may follow each other directly, so the next one must not begin while this tile is still
  // being dragged.
  await expect(page.locator('.cdk-drag-dragging')).toHaveCount(0);
}

/** Where the tiles of the board lie, as "row/column". */
function places({ store }: Backend, gridId: number): Record<string, string> {
  // Reads the store anew at each call, as polling needs. Tiles are keyed by name: two of the same
  // name on one board would show up as one.
  return Object.fromEntries(
    new Boards(store).panels.where('parentGridId', gridId).map(({ name, row, column }) => [name, `${row}/${column}`]),
  );
}

test('learning contents are moved, and change places', async ({ page, backend, logIn }) => {
  const behind = makeBoard(backend.store, { tiles: [['Apfel', 'Birne']] });
  makeBoard(backend.store, { id: knownGrids.learning, tiles: [['Obst', 'Tee', ''], ['', '', '']], leadsTo: { Obst: behind } }); // prettier-ignore
  const now = () => places(backend, knownGrids.learning);
  await logIn('Koordinator', '/learning-management');
  await expect(tile(page, 'Obst')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Zurück' })).toBeDisabled();
  await expectAccessible(page);

  // The label counts from one and the store from zero, so row 2, column 3 is stored as "1/2".
  await drag(page, tile(page, 'Tee'), page.getByRole('group', { name: 'Freier Platz, Zeile 2, Spalte 3' }));
  await expect.poll(now).toEqual({ Obst: '0/0', Tee: '1/2' });
  await drag(page, tile(page, 'Tee'), tile(page, 'Obst'));
  await expect.poll(now).toEqual({ Obst: '1/2', Tee: '0/0' });

  // Half a swap would hide one tile below the other.
  const { id } = new Boards(backend.store).panels.where('name', 'Obst')[0]!;
  // The id is that of the tile dropped on, not of the one dragged, so the failure hits the half of
  // the swap that the user didn't start.
  await breakOnce(page, `**/panels/${id}/position`);
  await drag(page, tile(page, 'Tee'), tile(page, 'Obst'));
  await expect(page.getByText('Taste konnte nicht verschoben werden').first()).toBeVisible();
  // The places expected are those from before the drag. Without waiting for the message first,
  // this could pass before anything has happened.
  await expect.poll(now).toEqual({ Obst: '1/2', Tee: '0/0' });
  await page.getByRole('dialog').getByRole('button', { name: 'Schließen' }).last().click();

  // "Birne" lies on the board behind "Obst", so the search has to reach beyond the board that is
  // open, and in lower case too.
  await page.getByRole('textbox', { name: 'Suche...' }).fill('birne');
  await page.keyboard.press('Enter');
  await expect(tile(page, 'Birne')).toBeVisible();
  await expect(tile(page, 'Obst')).toBeHidden();
  await page.getByRole('textbox', { name: 'Suche...' }).fill('');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Große Tasten' }).click();
  await tile(page, 'Obst').click();
  await expect(tile(page, 'Birne')).toBeVisible();
  // Both the size of the tiles and the open board have to survive this: on the top board "Zurück"
  // is disabled, and the click on it would time out.
  await page.reload();
  await expect(page.getByRole('button', { name: 'Große Tasten' })).toHaveAttribute('aria-pressed', 'true');
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(tile(page, 'Tee')).toBeVisible();
  await page.getByRole('button', { name: 'Schließen' }).click();
  await expect(page).toHaveURL(/\/menu/);
});

test.describe('by touch', () => {
  // Playwright's tap() throws in a context without touch.
  test.use({ hasTouch: true });

  test('a teacher hands contents out to several participants at once', async ({ page, backend, logIn, logInElsewhere }) => {
    const people = backend.store.records<Person>('people');
    const [jonas, aylin] = ['Jonas', 'Aylin'].map((name) => {
      const rootGridId = makeBoard(backend.store, { tiles: [['Musik', '', ''], ['Sport', '', '']] }); // prettier-ignore
      people.change(people.where('firstName', name)[0]!.id, { rootGridId });
      return rootGridId;
    });
    await logIn('Bildungsbegleiter', '/menu');
    await page.getByRole('button', { name: 'Lernsystem' }).tap();
    await tile(page, 'Frühstück').tap();
    await box(page, 'Tisch decken').tap();
    await box(page, 'Tee kochen').tap();
    await page.getByRole('button', { name: /^Zuweisen/ }).tap();
    const choice = page.getByRole('dialog', { name: 'Auswahl Teilnehmer' });
    for (const name of ['Jonas Frey', 'Aylin Demir']) {
      await choice.getByPlaceholder('Suche').fill(name);
      await choice.getByRole('treeitem', { name }).last().tap();
    }
    await choice.getByRole('button', { name: 'Zuweisen' }).tap();

    const choosePlace = async (name: string) => {
      const board = page.getByRole('dialog', { name: `Teilnehmer: ${name}` });
      await board.locator('.free').getByRole('button').first().tap();
      await board.getByRole('button', { name: 'Auswählen' }).last().tap();
      // Also passes once the dialog is gone. The same person's dialog comes up again for the next
      // content, and the next call must not act on the old choice.
      await expect(board.locator('.free.selected')).toBeHidden();
    };
    await choosePlace('Jonas Frey');
    // Set up only after "Tisch decken" has its place, so that the failure hits "Tee kochen".
    await breakOnce(page, '**/linkedpanel');
    await choosePlace('Jonas Frey');
    await expect(page.getByText('„Tee kochen“ liegt noch nicht auf der Ebene von Jonas Frey.')).toBeVisible();
    await page.getByRole('button', { name: 'Erneut versuchen' }).tap();
    await choosePlace('Jonas Frey');
    await choosePlace('Aylin Demir');
    await page.getByRole('dialog', { name: 'Teilnehmer: Aylin Demir' }).getByRole('button', { name: 'Abbrechen' }).tap();
    // Two contents for two participants make four placements; the one called off for Aylin leaves
    // three. The failed attempt doesn't count, as its repetition succeeded.
    await expect(page.getByText('3 Tasten wurden zugewiesen')).toBeVisible();
    await expect(box(page, 'Tee kochen')).not.toBeChecked();
    // Only the names are compared, as the tiles went to whichever place was the first free one.
    expect(Object.keys(places(backend, jonas!)).sort()).toEqual(['Musik', 'Sport', 'Tee kochen', 'Tisch decken']);
    expect(Object.keys(places(backend, aylin!)).sort()).toEqual(['Musik', 'Sport', 'Tisch decken']);

    const device = await logInElsewhere('Jonas Frey');
    await tile(device, 'Tee kochen').click();
    await expect(device.getByText('Zuerst kocht das Wasser.')).toBeVisible();
  });
});
