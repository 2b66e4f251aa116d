/*
 * Tries the tiles of a board in a browser, first as a participant who opens them, then as an
 * editor who copies, moves, changes, deletes and exports them. Tests that need special tiles or
 * people write them into the backend's store before logging in, since the page loads its board
 * after that. Small helpers find tiles, free places and menu entries by what is seen, and the
 * editor's tests reach the menu mostly by a right click on a tile. Before each editor's test the
 * boards get one more row, as pasting and importing need a free place.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { Boards, knownGrids, type StoredPanel } from '../backend/boards/boards';
import type { Person } from '../backend/people/people';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

/**
 * A string is looked for anywhere in the tile's text and regardless of case, so one name may find
 * several tiles. The tests that count copies build on this.
 */
const tile = (page: Page, name: string | RegExp) => page.locator('frontend-panel', { hasText: name });
const freePlace = (page: Page) => page.locator('frontend-empty-panel').first();
const entry = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });

async function choose(page: Page, tileName: string, entryName: string) {
  await tile(page, tileName).click({ button: 'right' });
  await entry(page, entryName).click();
}

test.describe('a participant', () => {
  test('hears a tile before it leads on, and the tile shows that it was touched', async ({ page, logIn }) => {
    await logIn('Betrachter');
    // Set up before the click, since the response could arrive before anybody listens. The same
    // order is kept below for downloads and new tabs.
    const sound = page.waitForResponse(/\/files\/audios\//);
    await tile(page, 'Essen und Trinken').click();
    await sound;
    await expect(tile(page, 'Essen und Trinken')).toHaveClass(/opening/);
    await expect(tile(page, 'Ich habe Durst')).toBeVisible();
  });

  test('goes on without a sound that does not come', async ({ page, logIn }) => {
    await logIn('Betrachter');
    // The handler neither answers nor passes the request on, so it hangs without an error and the
    // page has to stop waiting by itself.
    await page.route('**/files/audios/**', () => undefined); // never answers
    await tile(page, 'Essen und Trinken').click();
    await expect(tile(page, 'Ich habe Durst')).toBeVisible({ timeout: 7000 });
  });

  test('gets to the tile touched last', async ({ page, logIn }) => {
    await logIn('Betrachter');
    await tile(page, 'Essen und Trinken').click();
    // Comes while the first tile is still on its way, and replaces it. A single step back then
    // leads to the home board, so the first touch must not have left an entry in the history.
    await tile(page, 'Gefühle').click();
    await expect(tile(page, 'Ich bin traurig')).toBeVisible();
    await page.goBack();
    await expect(tile(page, 'Essen und Trinken')).toBeVisible();
  });

  test('sees on his own board what is new, also behind links, and the days of a link that changes', async ({ page, backend, logIn }) => {
    const { store } = backend;
    const { panels } = new Boards(store);
    const own = makeBoard(store, { tiles: [['Neues', 'Altes', 'Verweis', 'Kalender']] });
    // Takes the last tile of that name, so that the one just made is changed and not an earlier
    // namesake on another board.
    const change = (name: string, changes: Partial<StoredPanel>) => panels.change(panels.where('name', name).at(-1)!.id, changes);
    // Several tiles may be called "Heute"; the one needed takes its page's content from elsewhere,
    // which its settings tell.
    const [today] = panels.where('name', 'Heute').filter(({ settings }) => settings.inheritPageContent);
    store.records<{ id: string; value: number }>('system variables').put({ id: 'new-panel-marking-time', value: 48 });
    // One moment that surely counts as new and one, the start of the Unix epoch, that surely does
    // not.
    const [now, once] = [new Date().toISOString(), new Date(0).toISOString()];
    const help = panels.where('parentGridId', knownGrids.home).find(({ name }) => name === 'Hilfe')!;
    panels.change(help.id, { lastSignificantChange: now });
    change('Altes', { lastSignificantChange: once });
    // The tile itself is old and what it links to has just changed, so its mark can come from the
    // linked tile alone. "Altes" is just as old but has no link, and must stay unmarked.
    change('Verweis', { lastSignificantChange: once, linkedPanelId: help.id });
    change('Kalender', { linkedPanelId: today!.id, settings: today!.settings });
    const people = store.records<Person>('people');
    // Has to happen before she logs in, as her own board is what she sees first.
    people.change(people.where('lastName', 'Wolf')[0]!.id, { rootGridId: own });

    await logIn('Mia Wolf');
    const isNew = (name: string) => tile(page, name).getByRole('img', { name: /new content/ });
    await expect(isNew('Neues')).toBeVisible();
    await expect(isNew('Verweis')).toBeVisible();
    await expect(isNew('Altes')).toBeHidden();
    // Matches whatever day the test runs on: German weekdays end in "tag" except for "Mittwoch",
    // which is therefore named separately.
    await expect(tile(page, /^\s*\w+tag|Mittwoch/)).toBeVisible();
    await expect(page.getByRole('heading', { name: /^\d\d\.\d\d\.\d{4}$/ })).toBeVisible();
  });

  test('has no menu', async ({ page, logIn }) => {
    await logIn('Betrachter');
    // The same click opens the menu for an editor, as the helper above relies on.
    await tile(page, 'Hilfe').click({ button: 'right' });
    await expect(page.getByRole('menu')).toHaveCount(0);
  });
});

test.describe('an editor', () => {
  test.use({ hasTouch: true });
  test.beforeEach(({ backend }) => {
    const { grids } = new Boards(backend.store);
    // The boards are changed in the store before the test logs in, so the page loads them with the
    // additional row.
    for (const grid of grids.all()) grids.put({ ...grid, rows: grid.rows + 1 }); // free places
  });

  test('gets the menu by a long press, which opens nothing else', async ({ page, logIn }) => {
    await logIn('Bearbeiter');
    await page.waitForLoadState('networkidle'); // fingers need longer than the last parts of the board
    const box = await tile(page, 'Gefühle').boundingBox();
    const touchPoints = [{ x: box!.x + 50, y: box!.y + 60 }];
    // Playwright's own tap lifts the finger at once. Raw touch events over the DevTools protocol,
    // which needs Chromium, let it stay down.
    const finger = await page.context().newCDPSession(page);
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
    // Expected while the finger is still down: the resting opens the menu, not the lifting.
    await expect(entry(page, 'Taste bearbeiten')).toBeVisible();
    // The list names the fingers still on the glass, so an empty one means that the last has left.
    // This must neither close the menu nor open the tile.
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await page.waitForTimeout(1500); // as long as the tile's sound would last
    await expect(entry(page, 'Taste bearbeiten')).toBeVisible();
    await expect(tile(page, 'Gefühle')).toBeVisible();
  });

  test('copies and moves tiles to free places', async ({ page, logIn }) => {
    await logIn('Bearbeiter');
    await choose(page, 'Hilfe', 'Taste kopieren');
    await freePlace(page).getByRole('button', { name: 'Taste einfügen' }).click();
    // "Ja" has the focus, so Enter answers. This question comes for a copied tile; the cut one
    // further down is pasted without it.
    await expect(page.getByRole('dialog', { name: 'Taste Einfügen' }).getByRole('button', { name: 'Ja' })).toBeFocused();
    await page.keyboard.press('Enter');
    await expect(tile(page, 'Hilfe')).toHaveCount(2);
    // One paste uses the copy up: the remaining free places stop offering it.
    await expect(page.getByRole('button', { name: 'Taste einfügen' })).toHaveCount(0);

    await choose(page, 'Wetter', 'Taste ausschneiden');
    await tile(page, 'Gefühle').click();
    // The board has to have changed before pasting, otherwise the free place found could still be
    // the one on the home board.
    await expect(tile(page, 'Ich bin traurig')).toBeVisible();
    await freePlace(page).getByRole('button', { name: 'Taste einfügen' }).click();
    await expect(tile(page, 'Wetter')).toBeVisible();
    await page.getByRole('button', { name: 'Zurück navigieren' }).click();
    // Makes sure that the home board is back, so that the missing tile below means moved and not
    // merely somewhere else.
    await expect(tile(page, 'Gefühle')).toBeVisible();
    await expect(tile(page, 'Wetter')).toHaveCount(0);
  });

  test('pastes a cut tile once, in whatever tab, and finds it gone when he comes back', async ({ page, context, logIn }) => {
    await logIn('Bearbeiter');
    await choose(page, 'Wetter', 'Taste ausschneiden');
    const opened = context.waitForEvent('page');
    // The void keeps the new window from becoming the result, which evaluate could not hand back
    // in a useful form.
    await page.evaluate(() => void open(location.href)); // as for templates and participants' boards
    const tab = await opened;
    const hide = (isHidden: boolean) =>
      page.evaluate((hidden) => {
        // Playwright treats both tabs as visible, so the state is faked by a property of the
        // document's own. It must be configurable because the second call defines it again.
        Object.defineProperty(document, 'hidden', { configurable: true, value: hidden });
        document.dispatchEvent(new Event('visibilitychange'));
      }, isHidden);
    await hide(true);
    await tile(tab, 'Gefühle').click();
    await expect(tile(tab, 'Ich bin traurig')).toBeVisible();
    await freePlace(tab).getByRole('button', { name: 'Taste einfügen' }).click();
    await expect(tile(tab, 'Wetter')).toBeVisible();
    // The first tab learns while hidden that the tile has been pasted elsewhere and withdraws its
    // offer. Its board is looked at after it has become visible again.
    await expect(page.getByRole('button', { name: 'Taste einfügen' })).toHaveCount(0);
    await hide(false);
    await expect(tile(page, 'Wetter')).toHaveCount(0);
    await expect(tile(page, 'Gefühle')).toBeVisible();
  });

  test('changes the copy of a tile, and the original stays as it was', async ({ page, logIn }) => {
    await logIn('Bearbeiter');
    await tile(page, 'Mein Tag').click();
    await choose(page, 'Diese Woche', 'Taste kopieren');
    await page.getByRole('button', { name: 'Zurück navigieren' }).click();
    await expect(tile(page, 'Gefühle')).toBeVisible();
    await freePlace(page).getByRole('button', { name: 'Taste einfügen' }).click();
    await page.getByRole('dialog', { name: 'Taste Einfügen' }).getByRole('button', { name: 'Nein' }).click();
    // Awaited because the original is examined next: before the removal has been answered, finding
    // it unchanged would prove nothing.
    const removed = page.waitForResponse(/\/calendar-view$/);
    await choose(page, 'Diese Woche', 'Kalenderansicht entfernen');
    await removed;

    await tile(page, 'Mein Tag').click();
    // The copy on the home board bears the same name. Without waiting for a tile of this board,
    // the next click could hit the copy instead of the original.
    await expect(tile(page, 'Wann ist Pause?')).toBeVisible();
    await tile(page, 'Diese Woche').click();
    await expect(page.locator('app-calendar-view frontend-panel').first()).toBeVisible();
  });

  test('ends by Escape what he has begun: the menu at once, and copying', async ({ page, logIn }) => {
    await logIn('Bearbeiter');
    await tile(page, 'Hilfe').click({ button: 'right' });
    await expect(entry(page, 'Taste bearbeiten')).toBeVisible();
    // Moves the focus into the menu, so that Escape has to give it back to the tile. Enter then
    // opens that tile without a mouse.
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Escape');
    await expect(tile(page, 'Hilfe')).toBeFocused();
    await page.keyboard.press('Enter');
    await expect(tile(page, 'Mir tut etwas weh')).toBeVisible();
    await page.getByRole('button', { name: 'Zur Startebene' }).click();

    await choose(page, 'Hilfe', 'Taste kopieren');
    await expect(freePlace(page).getByRole('button', { name: 'Taste einfügen' })).toBeVisible();
    // No menu is open now, so the same key ends the copying instead and the free places become
    // plain again.
    await page.keyboard.press('Escape');
    await expect(page.getByRole('button', { name: 'Taste einfügen' })).toHaveCount(0);
  });

  test('deletes a tile only after the question', async ({ page, logIn }) => {
    await logIn('Bearbeiter');
    // Looked up anew at each use, so it serves for the dialog of both rounds.
    const question = page.getByRole('dialog', { name: 'Taste löschen' });
    await choose(page, 'Hilfe', 'Taste löschen');
    await expect(question).toContainText('Soll diese Taste wirklich gelöscht werden?');
    await question.getByRole('button', { name: 'Nein' }).click();
    await expect(page.getByText('Löschvorgang abgebrochen')).toBeVisible();
    await expect(tile(page, 'Hilfe')).toBeVisible();

    await choose(page, 'Hilfe', 'Taste löschen');
    await question.getByRole('button', { name: 'Ja' }).click();
    await expect(tile(page, 'Hilfe')).toHaveCount(0);
  });

  test('takes a tile with its board along as a file', async ({ page, logIn }) => {
    await logIn('Bearbeiter');
    const saving = page.waitForEvent('download');
    await choose(page, 'Gefühle', 'Taste exportieren');
    // "Ja" takes the board behind the tile along; that it did is seen at the very end, when the
    // imported tile opens its board.
    await page.getByRole('dialog', { name: 'Untermenü exportieren' }).getByRole('button', { name: 'Ja' }).click();
    const saved = await saving;
    expect(saved.suggestedFilename()).toBe('Gefühle.ksp');
    const panelPackage = { name: 'Gefühle.ksp', mimeType: 'application/octet-stream', buffer: await readFile(await saved.path()) };

    const chooser = freePlace(page).locator('input[type=file]');
    // Content and type are right and just the name ends differently, so the refusal must rest on
    // the name. The next file is the reverse: a fitting name with content that cannot be read.
    await chooser.setInputFiles({ ...panelPackage, name: 'Gefühle.pdf' });
    await expect(page.getByText('Falscher Datentyp')).toBeVisible();
    await chooser.setInputFiles({ ...panelPackage, buffer: Buffer.from('no package') });
    await expect(page.getByText('Taste konnte nicht erstellt werden')).toBeVisible();
    await chooser.setInputFiles(panelPackage);
    await expect(tile(page, 'Gefühle')).toHaveCount(2);
    // The messages of what went wrong still lie over it, and let a touch through.
    const { x, y, width, height } = (await tile(page, 'Gefühle').last().boundingBox())!;
    // Clicks at a point because the locator's own click would wait until nothing covers the tile.
    await page.mouse.click(x + width / 2, y + height / 2);
    await expect(tile(page, 'Ich bin traurig')).toBeVisible();
  });
});
