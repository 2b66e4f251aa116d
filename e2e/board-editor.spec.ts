/*
 * Tests the editor for boards from opening to saving or cancelling, in the browser and in the
 * store behind it. Tests prepare boards directly in the store or through the backend's interface,
 * work through the visible form, and then check what was kept. The helpers at the top find
 * controls by their German labels, so a changed label breaks them. The preview's cells serve as a
 * measure of the board's size: rows times columns, with the editing columns added on wide screens.
 */
import type { Page } from '@playwright/test';
import { SessionKeys } from '../app/core/session/identity/session-keys';
import type { GridAnswer } from '../app/model/mappers/records/grid.record';
import { Boards, knownGrids } from '../backend/boards/boards';
import { logIn as personOf } from '../backend/testing/person';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

/**
 * Matches part of the text too, so tile names within a test shouldn't contain one another.
 */
const tile = (page: Page, name: string) => page.locator('frontend-panel', { hasText: name });
const cells = (page: Page) => page.getByRole('img', { name: 'Vorschau der Ebene' }).locator('.cell');
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const colorCode = (page: Page, name: string) => page.getByRole('textbox', { name: `${name} (Farbcode)` });
const answer = (page: Page, text: 'Ja' | 'Nein') => page.getByRole('dialog').getByRole('button', { name: text }).click();

async function more(page: Page, field: string, times = 1) {
  // The button itself carries no field name, so it is found through the form field that holds
  // exactly this label.
  const plus = page.locator('.form-field', { has: page.getByText(field, { exact: true }) }).locator('.p-inputnumber-increment-button');
  for (let i = 0; i < times; i++) await plus.click();
}

async function select(page: Page, field: string, option: string) {
  await page.getByRole('combobox', { name: field }).click();
  await page.getByRole('option', { name: option, exact: true }).click();
}

async function choosePicture(page: Page, name: string, color: string) {
  // The promise is taken before the click that opens the chooser, and awaited after it.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Bild auswählen').click();
  // A drawing of one colour made on the spot, so the test needs no picture file.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="90" height="90"><rect width="90" height="90" fill="${color}"/></svg>`;
  await (await chooser).setFiles({ name, mimeType: 'image/svg+xml', buffer: Buffer.from(drawing) });
}

async function makeSubBoard(page: Page, tileName: string) {
  await tile(page, tileName).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Untermenü erstellen', exact: true }).click();
  // A new board starts with 2 rows of 3 cells. Waiting for them also makes sure that the editor is
  // open before a test goes on.
  await expect(cells(page)).toHaveCount(6);
}

test('an editor makes a board behind a tile and gives it a look of its own', async ({ page, backend, logIn, logInElsewhere }) => {
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Garten', 'Küche']] });
  await logIn('Bearbeiter');
  await makeSubBoard(page, 'Garten');
  // From 2 rows of 3, one more column gives 8 cells, and one extra column adds a cell to each row:
  // 2 * (4 + 1) = 10.
  await more(page, 'Spalten:');
  await more(page, 'Zusatzspalten:');
  await expect(cells(page)).toHaveCount(10);

  // It looks like the board above until somebody decides otherwise.
  await expect(tab(page, 'Tasten - Hintergrund')).toBeDisabled();
  // Ends the inheritance; only then can the tab for the tiles' background be used.
  await page.getByText('Design von der Vorgänger-Ebene erben').click();
  await tab(page, 'Tasten - Hintergrund').click();
  await button(page, 'Neue Vorlage').click();
  const name = page.getByLabel('Vorlagen Name');
  await name.fill('wetter');
  // The hint has to appear while typing, before anything is confirmed.
  await expect(page.getByText('Name bereits vergeben')).toBeVisible();
  await name.fill(''); // means that there shall be none after all
  await name.press('Enter');
  await expect(name).toBeHidden();
  await button(page, 'Neue Vorlage').click();
  await name.fill('Garten');
  await name.press('Enter');
  await expect(name).toBeHidden();
  await colorCode(page, 'Normal').fill('#8ab');
  await colorCode(page, 'Normal').press('Enter');
  // The short form doubles each digit: #8ab is #88aabb, which is 136, 170, 187.
  await expect(cells(page).first()).toHaveCSS('background-color', 'rgb(136, 170, 187)');
  await expectAccessible(page);

  await tab(page, 'Ebenen - Hintergrund').click();
  await select(page, 'Hintergrund:', 'Hintergrundbild');
  await choosePicture(page, 'Wiese.svg', 'green');
  await expect(page.getByLabel('Bild:')).toHaveValue('Wiese.svg');
  await page.getByText('Seperater Hintergrund für Hochformat').click();
  await tab(page, 'Hochformat Ebenen - Hintergrund').click();
  await expect(cells(page)).toHaveCount(8); // upright screens have no editing space
  await colorCode(page, 'Farbe').fill('#a0c0e0');
  await expect(page.getByRole('img', { name: 'Vorschau der Ebene' })).toHaveCSS('background-color', 'rgb(160, 192, 224)');
  await expectAccessible(page);
  await button(page, 'Speichern').click();
  await page.waitForURL(/\/menu\/\d+\?path=1$/);
  const address = page.url();

  const boards = new Boards(backend.store);
  const [garden, kitchen] = boards.panels.where('parentGridId', knownGrids.home);
  const gridId = garden.navigationGridId ?? 0;
  expect(boards.grids.get(gridId)).toMatchObject({ rows: 2, columns: 4, editingColumns: 1 });
  // The new board has no tiles yet, so a copy of one is put there for the viewer to see the
  // colours on. Its new id leaves the original on the home board.
  boards.panels.put({ ...kitchen, id: boards.panels.nextId(), parentGridId: gridId });

  // A second person in a session of their own sees only what was saved, not what the editor's page
  // still holds.
  const viewer = await logInElsewhere('Betrachter', address);
  await expect(tile(viewer, 'Küche')).toHaveCSS('background-color', 'rgb(136, 170, 187)');
  const background = viewer.locator('frontend-grid');
  await expect(background).toHaveCSS('background-image', /blob:/);
  // Higher than wide, so the separate background for upright screens replaces the picture.
  await viewer.setViewportSize({ width: 700, height: 1000 });
  await expect(background).toHaveCSS('background-color', 'rgb(160, 192, 224)');
  // The first check saw the change on turning the screen; this one sees a page that is upright
  // from the start.
  await viewer.reload();
  await expect(background).toHaveCSS('background-color', 'rgb(160, 192, 224)');
});

test('a colour template changes every board that uses it', async ({ page, backend, logIn }) => {
  const { grids, colorTemplates } = new Boards(backend.store);
  // A copy under an id of its own, so that exactly the two boards made below use it and the
  // warning can speak of one other board.
  const templateId = colorTemplates.put({ ...colorTemplates.all()[0], id: 99, name: 'Gemeinsam' }).id;
  const home = grids.get(knownGrids.home)?.design;
  const settings = { design: home && { ...home, templateId } };
  // Each board has one column and two rows, Himmel above and the named tile below, so the second
  // cell of the preview shows the colours of row 2.
  const [first, second] = ['Sonne', 'Regen'].map((name) => makeBoard(backend.store, { tiles: [['Himmel'], [name]], settings }));
  await logIn('Koordinator', `/grid/${first}/edit`);
  await tab(page, 'Tasten - Hintergrund').click();
  await expect(page.getByText('Änderungen gelten auch für eine andere Ebene')).toBeVisible();
  // A template that another board still uses can't be deleted.
  await expect(button(page, 'Vorlage löschen')).toBeDisabled();

  // Switches to colours for single rows; the choice of a row below depends on it.
  await page.getByText('Alle Zeilen haben die gleichen Farben').click();
  const row = page.getByRole('combobox', { name: 'Reihe:' });
  await row.click();
  await button(page, 'Neue Reihe').click();
  await page.getByRole('option', { name: '2' }).click();
  await expect(page.getByRole('listbox')).toBeHidden();
  // Two colours one after the other: the later one must win, in the preview as well as in the
  // store.
  for (const color of ['#ffaa00', '#ffcc00']) await colorCode(page, 'Normal').fill(color);
  await expect(cells(page).nth(1)).toHaveCSS('background-color', 'rgb(255, 204, 0)');
  await row.click();
  await button(page, 'Neue Reihe').click();
  // Row 3 was just added and is the one to go. Row 2 is still the chosen one and must keep its
  // colour, as the check after closing the list shows.
  await button(page, 'Reihe Entfernen').click(); // the last one, not that in the table
  await page.keyboard.press('Escape');
  await expect(colorCode(page, 'Normal')).toHaveValue('#ffcc00');
  await button(page, 'Speichern').click();
  await page.mouse.move(0, 0); // under the pointer, tiles have another colour
  await expect(tile(page, 'Sonne')).toHaveCSS('background-color', 'rgb(255, 204, 0)');
  // This board was never opened in the editor, so its colour can only come from the shared
  // template.
  await page.goto(`/menu/${second}`);
  await expect(tile(page, 'Regen')).toHaveCSS('background-color', 'rgb(255, 204, 0)');

  // Who only tries other colours, and then takes another template, changes nothing for the others.
  await page.goto(`/grid/${first}/edit`);
  await tab(page, 'Tasten - Hintergrund').click();
  await colorCode(page, 'Normal').fill('#000000');
  await page.getByRole('combobox', { name: 'Vorlage:' }).click();
  await page.getByRole('option').first().click();
  await button(page, 'Speichern').click();
  await expect(page.getByText('Sie haben auch Farben von „Gemeinsam“ geändert')).toBeVisible();
  // Declines to change the shared template, while the board itself is still saved with the other
  // one.
  await button(page, 'Nein').click();
  await page.waitForURL(/\/menu\//);
  // Black was only tried out and must not have reached the stored template.
  expect(JSON.stringify(colorTemplates.get(templateId))).not.toContain('#000000');
});

test('a new board that is given up is gone, one that was saved stays', async ({ page, backend, logIn }) => {
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Garten', 'Küche', 'Hof']] });
  const boards = new Boards(backend.store);
  // Reads the store anew at each call, so it tells whether the tile leads to a board at that
  // moment.
  const boardBehind = (name: string) =>
    boards.panels.where('parentGridId', knownGrids.home).find((panel) => panel.name === name)?.navigationGridId;
  await logIn('Bearbeiter');
  await makeSubBoard(page, 'Garten');
  await more(page, 'Zeilen:');
  await button(page, 'Abbrechen').click();
  // Answering no to the question about giving up keeps the editor open with its unsaved row: 3
  // rows of 3 are 9 cells.
  await answer(page, 'Nein');
  await expect(cells(page)).toHaveCount(9);
  await button(page, 'Abbrechen').click();
  await answer(page, 'Ja');
  await expect(tile(page, 'Küche')).toBeVisible();
  // After the yes, the tile must no longer point to the board that was given up.
  expect(boardBehind('Garten')).toBeFalsy();

  await makeSubBoard(page, 'Hof');
  // Leaving by this button is not a cancellation, so the board stays behind its tile.
  await button(page, 'Home').click();
  await expect(tile(page, 'Küche')).toBeVisible();
  expect(boardBehind('Hof')).toBeTruthy();

  await makeSubBoard(page, 'Küche');
  await button(page, 'Speichern').click();
  await page.waitForURL(/\/menu\//);
  await page.goBack(); // to the address that calls the board new
  await expect(cells(page)).toHaveCount(6);
  // The address still says new, but the board has been saved since. Cancelling must go by that and
  // leave it in place; with nothing changed, no question has to be answered either.
  await button(page, 'Abbrechen').click();
  await page.waitForURL(/\/menu\//);
  expect(boardBehind('Küche')).toBeTruthy();
});

test('a new board for participants goes with its cancelled editor', async ({ page, backend, logIn }) => {
  const anna = await personOf(backend, 'Anna Berg');
  // The participant makes the board through the backend, so the test can start at the editor and
  // later ask with the same rights whether it still exists.
  const { body } = await anna.ask('POST', 'core/student-grid-template', { rows: 2, columns: 3 });
  const gridId = (body as GridAnswer).data.id;
  // Runs before the page's own scripts, so the id is already in the session storage when the
  // application starts. It must therefore be registered before the login opens the page.
  await page.addInitScript(([key, id]) => sessionStorage.setItem(key, id), [SessionKeys.NewGridId, String(gridId)]);
  await logIn('Koordinator', `/grid/${gridId}/edit?isNew=1`);
  await expect(page.getByLabel('Vorlagen Namen:')).toHaveValue(`Vorlage ${gridId}`);
  await button(page, 'Abbrechen').click();
  await page.waitForURL('**/user-management');
  // The board's template is gone from the backend too, not just from the screen.
  expect((await anna.ask('GET', `core/student-grid-template/byGrid/${gridId}`)).status).toBe(404);
});

test('saving that fails half-way loses nothing and makes nothing twice', async ({ page, backend, logIn }) => {
  const boards = new Boards(backend.store);
  const food = boards.panels.all().find(({ name }) => name === 'Essen und Trinken')?.navigationGridId ?? 0;
  // Counted beforehand, so that the end can show exactly one more despite two attempts to save.
  const templates = boards.colorTemplates.all().length;
  await logIn('Koordinator', `/grid/${food}/edit`);
  await tab(page, 'Tasten - Hintergrund').click();
  await button(page, 'Vorlage kopieren').click();
  await page.getByLabel('Vorlagen Name').fill('Brot');
  // The editor has a button of the same name, hence the search within the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Speichern' }).click();
  await tab(page, 'Allgemein').click();
  await more(page, 'Zeilen:');

  // Only requests for the design are cut off; the others get through, so the first attempt stops
  // with part of the work done.
  await page.route('**/grid-design', (route) => route.abort());
  await button(page, 'Speichern').click();
  await expect(page.getByText('Die Ebene wurde nicht gespeichert')).toBeVisible();
  await page.unroute('**/grid-design');
  // The second attempt starts from the same open editor and must carry on with the copied template
  // instead of creating it again.
  await button(page, 'Speichern').click();
  await page.waitForURL(/\/menu\//);
  expect(boards.colorTemplates.all()).toHaveLength(templates + 1);
  // The board has to point to the copy, and the added row, the fourth, must have survived the
  // failed attempt.
  expect(boards.colorTemplates.get(boards.grids.get(food)?.design?.templateId ?? 0)?.name).toBe('Brot');
  expect(boards.grids.get(food)?.rows).toBe(4);
});
