/*
 * Works through the media pool as an editor does: with the mouse, with the keyboard, from the
 * import dialog of a board, and while uploads fail or the network is away. Files enter through
 * `choose` or `drop`, and the outcome is mostly read from `entries`, where number and order count
 * as well as the names. Within a test the steps build on one another, so a file added early turns
 * up in the lists expected later. Where a second person is needed, the test changes or asks the
 * backend directly.
 */
import type { Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import { MediaPool } from '../backend/media/media-pool';
import { logIn as personOf } from '../backend/testing/person';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

const entry = (page: Page, name: string) => page.getByRole('option', { name, exact: true });
/**
 * Compared with an array, `toHaveText` wants the same number of names in the same order, and
 * retries until they fit.
 */
const entries = (page: Page) => page.getByRole('option').locator('.name');
const menuItem = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });
const confirm = (page: Page) => page.getByRole('button', { name: 'Ja' }).click();
const file = (name: string, content = 'x', mimeType = 'text/plain') => ({ name, mimeType, buffer: Buffer.from(content) });
/**
 * A folder's name can stand in the tree, in the path and in the list at once. `tree`, `crumb` and
 * `entry` each look in their own region, so that a click doesn't hit its namesake.
 */
const tree = (page: Page, name: string) => page.getByRole('group', { name: 'Ablagen' }).getByRole('button', { name });
const crumb = (page: Page, name: string) => page.getByRole('navigation', { name: 'Pfad' }).getByRole('button', { name });

async function choose(page: Page, ...files: ReturnType<typeof file>[]) {
  // The wait begins before the click and is awaited after it. Awaiting it first would hang, as
  // nothing would open the chooser; starting it later could miss the event.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Dateien hochladen' }).click();
  await (await chooser).setFiles(files);
}

/** Drops files as if they came from the computer. */
async function drop(page: Page, ...names: string[]) {
  // A DataTransfer exists only inside the browser, so the test holds a handle to it and gives the
  // same object to both events. The names go in as an argument because the function can't see
  // variables of the test. `Foto.png` becomes an image, `Notiz.txt` plain text.
  const dataTransfer = await page.evaluateHandle((fileNames) => {
    const transfer = new DataTransfer();
    for (const name of fileNames) transfer.items.add(new File(['x'], name, { type: name.endsWith('.png') ? 'image/png' : 'text/plain' }));
    return transfer;
  }, names);
  const grid = page.getByRole('listbox', { name: 'Inhalt des Ordners' });
  await grid.dispatchEvent('dragover', { dataTransfer });
  await grid.dispatchEvent('drop', { dataTransfer });
}

test('an editor keeps files in order with the mouse', async ({ page, logIn }) => {
  await logIn('Bearbeiter', '/media-pool');
  const search = page.getByLabel('Suche nach Ordnern und Dateien');
  await search.fill('apfel');
  await search.press('Enter');
  await expect(entries(page)).toHaveText(['Apfel.svg']);
  await expect(crumb(page, 'Suchergebnisse')).toBeVisible();
  // An empty search leads back from the results to the folder contents.
  await search.fill('');
  await search.press('Enter');
  await expect(entry(page, 'Stern.svg')).toBeVisible();

  await tree(page, 'Eigene Dateien').click();
  await expect(entries(page)).toHaveText(['Entwürfe', 'Katze.svg']);
  await expectAccessible(page);

  await choose(page, file('Brief.txt'), file('Bild.png', 'x', 'image/png'));
  // New files are expected at the end, in the order in which they were chosen, not sorted in.
  await expect(entries(page)).toHaveText(['Entwürfe', 'Katze.svg', 'Brief.txt', 'Bild.png']);
  await drop(page, 'Notiz.txt', 'Brief.txt');
  // Two of one name: both are kept.
  await expect(entries(page)).toHaveText(['Entwürfe', 'Katze.svg', 'Brief.txt', 'Bild.png', 'Notiz.txt', 'Brief (2).txt']);

  // A rectangle over everything selects it, a click beside it lets go.
  const { x = 0, y = 0, width = 0, height = 0 } = (await page.getByRole('listbox').boundingBox()) ?? {};
  // The drag starts in the lower right corner, beside the entries; begun on an entry, it would be
  // a drag of that entry instead of a rectangle. The move in five steps gives the page positions
  // on the way, as a hand would.
  await page.mouse.move(x + width - 40, y + height - 10);
  await page.mouse.down();
  await page.waitForTimeout(200);
  await page.mouse.move(x + 5, y + 5, { steps: 5 });
  await page.mouse.up();
  // Two entries from the start, two chosen and two dropped make 6.
  await expect(page.getByText('6 Elemente ausgewählt')).toBeVisible();
  await page.mouse.click(x + width - 40, y + height - 10);
  await expect(page.getByText('ausgewählt')).toBeHidden();

  await page.getByRole('button', { name: 'Ordner erstellen' }).click();
  await page.getByLabel('Geben Sie den Namen für den neuen Ordner ein:').fill('Post');
  await page.getByRole('button', { name: 'Übernehmen' }).click();
  await expect(entry(page, 'Post')).toBeVisible(); // the others have made room for it

  // Moved together into the new folder.
  await entry(page, 'Brief.txt').click();
  await entry(page, 'Notiz.txt').click({ modifiers: ['Control'] });
  // The right click on one of two selected files must keep both selected, since the cut is
  // expected to take both along.
  await entry(page, 'Notiz.txt').click({ button: 'right' });
  await menuItem(page, 'Ausschneiden').click();
  await entry(page, 'Post').dblclick();
  await expect(page.getByText('Hier ist noch nichts.')).toBeVisible();
  // The click has to land on empty ground: there the menu belongs to the open folder, and pasting
  // goes into it.
  await page.getByRole('listbox').click({ button: 'right', position: { x: 300, y: 300 } });
  await menuItem(page, 'Einfügen').click();
  await confirm(page);
  await expect(entries(page)).toHaveText(['Brief.txt', 'Notiz.txt']);

  await entry(page, 'Notiz.txt').click({ button: 'right' });
  await menuItem(page, 'Umbenennen').click();
  // Typing goes to whatever has the focus, so the field must have it before the first letter is
  // sent.
  await expect(page.getByLabel('Geben Sie den neuen Namen für die Datei ein:')).toBeFocused();
  await page.keyboard.type('Einkauf'); // the ending stays
  await page.keyboard.press('Enter');
  await expect(entries(page)).toHaveText(['Brief.txt', 'Einkauf.txt']);

  // A copy of the folder beside itself, with what is in it.
  await crumb(page, 'Eigene Dateien').click();
  // The two moved files are gone, `Brief (2).txt` was never selected and stays. Folders stand
  // before files, which still keep the order of their arrival.
  await expect(entries(page)).toHaveText(['Entwürfe', 'Post', 'Katze.svg', 'Bild.png', 'Brief (2).txt']);
  await entry(page, 'Post').click({ button: 'right' });
  await menuItem(page, 'Kopieren').click();
  await page.getByRole('listbox').click({ button: 'right', position: { x: 300, y: 400 } });
  await menuItem(page, 'Einfügen').click();
  await confirm(page);
  await entry(page, 'Post (2)').dblclick();
  // The copy holds the renamed file as well, so it was made from the folder's present contents.
  await expect(entries(page)).toHaveText(['Brief.txt', 'Einkauf.txt']);

  await crumb(page, 'Eigene Dateien').click();
  await entry(page, 'Post').click({ button: 'right' });
  await menuItem(page, 'Ordner löschen').click();
  await confirm(page);
  // `entry` matches exactly. Otherwise `Post (2)`, which is still there, would count as `Post` and
  // the check would fail.
  await expect(entry(page, 'Post')).toBeHidden();
  await tree(page, 'Papierkorb').click();
  await entry(page, 'Post').click({ button: 'right' });
  await menuItem(page, 'Ordner wiederherstellen').click();
  await confirm(page);
  await expect(entry(page, 'Post')).toBeHidden();
  await tree(page, 'Eigene Dateien').click();
  // Restored to where it was, beside its copy. By now the files are expected by name: `Bild.png`,
  // `Brief (2).txt`, `Katze.svg`.
  await expect(entries(page)).toHaveText(['Entwürfe', 'Post', 'Post (2)', 'Bild.png', 'Brief (2).txt', 'Katze.svg']);
});

test('everything can be done with the keyboard', async ({ page, logIn }) => {
  const { keyboard } = page;
  /** Who presses the same key at once is taken for a trembling hand. */
  const rest = () => page.waitForTimeout(350);
  await logIn('Bearbeiter', '/media-pool');
  await tree(page, 'Eigene Dateien').click();
  // From here the focus carries the test: each key acts on the focused entry, so the focus is
  // checked before the next key depends on it.
  await entry(page, 'Entwürfe').focus();

  await keyboard.press('ArrowRight');
  await expect(entry(page, 'Katze.svg')).toBeFocused();
  await keyboard.press('F2');
  await expect(page.getByRole('dialog')).toBeVisible();
  await expect(page.getByLabel('Geben Sie den neuen Namen')).toBeFocused();
  await keyboard.type('Kater'); // the ending stays
  await keyboard.press('Enter');
  await expect(entry(page, 'Kater.svg')).toBeFocused();
  await rest(); // who has given a name reads it; meanwhile the folder is read anew

  // Cuts the focused `Kater.svg`. Enter on the folder to its left then opens that, with the focus
  // on its first entry, and the paste goes there.
  await keyboard.press('Control+x');
  await keyboard.press('ArrowLeft');
  await expect(entry(page, 'Entwürfe')).toBeFocused();
  await keyboard.press('Enter');
  await expect(entry(page, 'Biene.svg')).toBeFocused();
  await keyboard.press('Control+v');
  await page.getByRole('button', { name: 'Ja' }).press('Enter');
  await expect(entries(page)).toHaveText(['Biene.svg', 'Hund.svg', 'Kater.svg']);

  // The menu, too, and the next entry takes the place of one that goes.
  await expect(entry(page, 'Biene.svg')).toBeFocused();
  await keyboard.press('Space');
  await keyboard.press('Shift+F10');
  await expect(menuItem(page, 'Datei löschen')).toBeVisible();
  // End jumps to the last item of the menu, which has to be the one that deletes.
  await keyboard.press('End');
  await keyboard.press('Enter');
  // Enter has just been pressed on the menu and comes again on the button; without the pause the
  // second press would be ignored.
  await rest();
  await page.getByRole('button', { name: 'Ja' }).press('Enter');
  await expect(entry(page, 'Hund.svg')).toBeFocused();
  await expect(entries(page)).toHaveText(['Hund.svg', 'Kater.svg']);

  await rest();
  await tree(page, 'Papierkorb').press('Enter');
  await entry(page, 'Biene.svg').focus();
  await keyboard.press('Space');
  await keyboard.press('Shift+F10');
  await expect(page.getByRole('menuitem').first()).toBeVisible();
  // Home takes the first item of the menu. `Biene.svg` was alone in the bin, so the bin is empty
  // afterwards.
  await keyboard.press('Home');
  await keyboard.press('Enter');
  await rest();
  await page.getByRole('button', { name: 'Ja' }).press('Enter');
  await expect(page.getByText('Hier liegt nichts.')).toBeVisible();
});

test('what goes wrong is told, and nothing is lost', async ({ page, backend, logIn }) => {
  const pool = new MediaPool(backend.store);
  await logIn('Bearbeiter', '/media-pool');
  await tree(page, 'Eigene Dateien').click();

  // The third of ten fails.
  let uploads = 0;
  // The counter rises before it is compared, so the third request is cut off. The files go up in
  // order, which makes it `Seite 3.txt`; the other nine pass.
  await page.route('**/core/files/documents', (route) => (++uploads === 3 ? route.abort() : route.continue()));
  const names = Array.from({ length: 10 }, (_, index) => `Seite ${index + 1}.txt`);
  await choose(page, ...names.map((name) => file(name)));
  await expect(page.getByText('Einige Schritte sind fehlgeschlagen')).toBeVisible();
  await expect(page.getByRole('row', { name: 'Seite 3.txt hochladen' })).toContainText('keine Verbindung');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Schließen' }).click();
  // Two old entries and nine pages. `Seite 10.txt` comes last, after `Seite 9.txt`, as the order
  // is that of the upload and not of the letters.
  await expect(entries(page)).toHaveText(['Entwürfe', 'Katze.svg', ...names.filter((name) => name !== 'Seite 3.txt')]);

  // A folder doesn't get into itself.
  await entry(page, 'Entwürfe').click({ button: 'right' });
  await menuItem(page, 'Ausschneiden').click();
  await entry(page, 'Entwürfe').dblclick();
  await page.getByRole('listbox').click({ button: 'right', position: { x: 300, y: 300 } });
  await expect(menuItem(page, 'Einfügen')).toBeDisabled();
  // Closes the menu, so that the next right click reaches the entry and not what lies over it.
  await page.keyboard.press('Escape');

  // Somebody else deletes the folder from which a file was cut.
  await entry(page, 'Hund.svg').click({ button: 'right' });
  await menuItem(page, 'Ausschneiden').click();
  // Names aren't unique in the store. The folder meant here is the `Entwürfe` that shares its
  // parent with the second `Katze.svg`.
  const [drafts] = pool.entries
    .where('name', 'Entwürfe')
    .filter(({ parentId }) => parentId === pool.entries.where('name', 'Katze.svg')[1]?.parentId);
  // Only the folder is marked as deleted, the record of `Hund.svg` stays untouched. The message
  // must therefore come from looking at the folder above the file.
  if (drafts) pool.entries.put({ ...drafts, isDeleted: true });
  await crumb(page, 'Eigene Dateien').click();
  // Close to the corner, because the folder is now full of entries and a click further in could
  // hit one.
  await page.getByRole('listbox').click({ button: 'right', position: { x: 5, y: 5 } });
  await menuItem(page, 'Einfügen').click();
  await confirm(page);
  await expect(page.getByText('„Hund.svg“ liegt im Papierkorb.')).toBeVisible();
});

test('a tile comes from the media pool onto a board, for those who choose their files there', async ({ page, backend, logIn }) => {
  const { store } = backend;
  const [feelings] = new Boards(store).panels.where('name', 'Gefühle');
  // Gets the packed panel straight from the backend, to be uploaded below as a file with real
  // contents.
  const packed = await (await personOf(backend, 'Lena Vogt')).ask('GET', `core/panels/${feelings?.id}/data`);
  await logIn('Bearbeiter', `/menu/${makeBoard(store, { tiles: [['Hallo', '']] })}`);

  await page.getByRole('button', { name: 'Benutzermenü' }).click();
  // Has to be switched on before the import, which then offers the files of the pool in a dialog.
  await page.getByRole('switch', { name: 'Medienpool' }).click();
  await page.keyboard.press('Escape');
  const place = page.getByRole('group', { name: 'Freier Platz' });
  await place.getByRole('button', { name: 'Ksp-Datei importieren' }).click();
  const dialog = page.getByRole('dialog', { name: 'Datei einfügen' });
  await expect(dialog.getByRole('option', { name: 'Einkaufsliste.txt' })).toBeVisible();
  await expect(dialog.getByRole('option', { name: 'Stern.svg' })).toBeHidden(); // only what is asked for
  await expect(dialog.getByRole('button', { name: 'Einfügen' })).toBeDisabled();
  // The dialog shows the same list as the pool, so `drop` works here too. A picture is refused
  // where a panel is wanted.
  await drop(page, 'Foto.png');
  await expect(page.getByText('Diese Art von Datei passt hier nicht')).toBeVisible();
  // Whoever brings a file wants that one.
  await choose(page, file('Gefühle.ksp', packed.body as string));
  // The upload has selected the file by itself; that is what enables the button, which was
  // disabled above.
  await expect(dialog.getByRole('option', { name: 'Gefühle.ksp' })).toHaveAttribute('aria-selected', 'true');
  await dialog.getByRole('button', { name: 'Einfügen' }).click();
  await expect(page.locator('frontend-panel[aria-label="Gefühle"]')).toBeVisible();
});

test.describe('a file that is too large', () => {
  // Set inside the `describe`, so the small limit holds for this test alone.
  test.use({ backendSettings: { largestFile: 1_000_000 } });

  test('is refused in words, and the next one is taken', async ({ page, logIn }) => {
    await logIn('Bearbeiter', '/media-pool');
    // 3,000,000 characters against a limit of 1,000,000, followed by a file of one. The refusal of
    // the first must not end the queue.
    await choose(page, file('Film.txt', 'x'.repeat(3_000_000)), file('Brief.txt'));
    await expect(page.getByText('Die Datei ist zu groß.')).toBeVisible();
    await page.getByRole('button', { name: 'Schließen' }).click();
    await expect(entry(page, 'Brief.txt')).toBeVisible();
    await expect(entry(page, 'Film.txt')).toBeHidden();
  });
});

test('while the network is away, the window of an upload can be closed, and the files come when it is back', async ({ page, logIn }) => {
  await logIn('Bearbeiter', '/media-pool');
  await tree(page, 'Eigene Dateien').click();
  // The folder has to be loaded before the network goes, since its contents come over the same
  // requests.
  await expect(entry(page, 'Katze.svg')).toBeVisible();
  const requests = /\/core\//;
  await page.route(requests, (route) => route.abort());
  await choose(page, file('Brief.txt'), file('Notiz.txt'));
  await expect(page.getByText('Es gibt gerade keine Verbindung')).toBeVisible();
  // Closing the window must not give up the uploads: after `unroute` nobody presses anything, and
  // the second file still has to appear.
  await page.getByRole('dialog').getByRole('button', { name: 'Schließen' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.unroute(requests);
  await expect(entry(page, 'Notiz.txt')).toBeVisible();
});
