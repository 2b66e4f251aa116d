/*
 * Checks how the boards take real hands: trembling, slow, sliding, resting or using two fingers at
 * a time. The helpers send raw touch events over the DevTools protocol, because Playwright's tap
 * knows just a short touch by one finger. A test usually reads the middle of an element, sends a
 * gesture there and then looks which board stands. The boards made here are linked so that a touch
 * that counts wrongly ends on another board than expected. Pauses between gestures matter, since
 * touches in quick succession at one place count as one.
 */
import type { Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import { tileAt } from '../backend/world/tiles';
import { makeBoard } from './support/boards';
import { rest } from './support/hands';
import { expect, test } from './support/test';

/**
 * Compares the whole label, so that "Links 1" does not find "Links 11" as well.
 */
const tile = (page: Page, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);
const back = (page: Page) => page.getByRole('button', { name: 'Zurück navigieren' });

/**
 * A place in the viewport in CSS pixels, shaped as the protocol wants its touch points, so that it
 * can be sent as it is.
 */
interface Point {
  x: number;
  y: number;
  /** Which finger it is, where there are several. */
  id?: number;
}

async function middleOf(element: ReturnType<typeof tile>): Promise<Point> {
  // Measured once and not followed afterwards. An element that is not shown has no box and makes
  // this fail, so callers first wait until it is visible and in place.
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

type Touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) => Promise<unknown>;

async function fingerOn(page: Page): Promise<Touch> {
  // One session serves for the whole gesture, so that pressing, moving and lifting belong to the
  // same finger.
  const finger = await page.context().newCDPSession(page);
  return (type, ...touchPoints) => finger.send('Input.dispatchTouchEvent', { type, touchPoints });
}

/** A finger that comes down, perhaps rests there (milliseconds), slides and leaves. */
async function slide(page: Page, from: Point, { x, y }: Point, resting = 0) {
  const touch = await fingerOn(page);
  await touch('touchStart', from);
  await page.waitForTimeout(resting);
  // x and y are the distance and not the target. From 100 with a distance of 60 the finger passes
  // 115, 130 and 145 and ends at 160, as a browser expects several moves and not one leap.
  for (const part of [0.25, 0.5, 0.75, 1]) await touch('touchMove', { x: from.x + x * part, y: from.y + y * part });
  await touch('touchEnd');
}

/** Nobody waits for the answer to the first tap: a busy machine would make two touches of it. */
async function tapTwice(page: Page, { x, y }: Point) {
  const touch = await fingerOn(page);
  // Events sent over one session are handled in their order, so they need no waiting in between.
  // Their promises are kept and awaited with the second tap, so that a failure still comes to
  // light.
  const first = [touch('touchStart', { x, y }), touch('touchEnd')];
  await new Promise((resolve) => setTimeout(resolve, 120));
  // The second touch lands 12 pixels to the right and 9 higher, as a shaking hand would hit.
  await Promise.all([...first, touch('touchStart', { x: x + 12, y: y - 9 }), touch('touchEnd')]);
  await page.waitForTimeout(600);
}

// Without a touch screen in the context, tap() throws an error.
test.use({ hasTouch: true });

test.describe('on three boards', () => {
  test.beforeEach(async ({ backend, page, logIn }) => {
    // Built from the last board to the first, because a board that leads on needs the id of the
    // one behind it.
    const third = makeBoard(backend.store, { tiles: [['Apfel', 'Birne']] });
    // Both tiles lead on. Should the second touch of a trembling hand count on this board, it
    // would open the third, and the tile looked for would be missing.
    const second = makeBoard(backend.store, { tiles: [['Obst', 'Gemüse']], leadsTo: { Obst: third, Gemüse: third } });
    makeBoard(backend.store, { id: knownGrids.home, tiles: [['Essen', 'Trinken']], leadsTo: { Essen: second } });
    await logIn('Betrachter');
    await expect(tile(page, 'Essen')).toBeVisible();
  });

  test('a hand that trembles opens one board, and goes back one', async ({ page }) => {
    await tapTwice(page, await middleOf(tile(page, 'Essen')));
    await expect(tile(page, 'Gemüse')).toBeVisible();
    await tile(page, 'Gemüse').tap();
    await expect(tile(page, 'Birne')).toBeVisible();
    // Sets the next gesture apart from the last one, with which it could otherwise be taken for
    // one touch.
    await page.waitForTimeout(500);
    // Two steps back would end on the home board, where there is no "Gemüse".
    await tapTwice(page, await middleOf(back(page)));
    await expect(tile(page, 'Gemüse')).toBeVisible();
    // The same holds for a mouse. It does not matter which tile lies at this point, as both lead
    // to the third board.
    await page.mouse.dblclick(300, 300);
    await page.waitForTimeout(600);
    await expect(tile(page, 'Birne')).toBeVisible();
  });

  test('who presses "back" again on a slow day goes back one board', async ({ page, backend }) => {
    await tile(page, 'Essen').tap();
    await tile(page, 'Gemüse').tap();
    await expect(tile(page, 'Birne')).toBeVisible();
    // Drops what the page has in memory, so that going back has to fetch the board again and meets
    // the delay below.
    await page.reload();
    await page.route(`${backend.address}/core/grids/*`, async (route) => {
      await new Promise((resolve) => setTimeout(resolve, 1500));
      await route.continue();
    });
    await back(page).tap();
    // After 0.7 of at least 1.5 seconds the board is still on its way and the old one is in sight,
    // so people press again. Counted twice, this would lead past "Gemüse" to the home board.
    await page.waitForTimeout(700);
    await back(page).tap();
    await expect(tile(page, 'Gemüse')).toBeVisible();
  });

  test('a quick finger loses no touch', async ({ page }) => {
    await tile(page, 'Essen').tap();
    await expect(tile(page, 'Gemüse')).toBeVisible();
    // Follows as soon as the new board is seen, without the pause other tests make: what guards
    // against trembling must not swallow a touch that is meant.
    await back(page).tap();
    await expect(tile(page, 'Trinken')).toBeVisible();
    await tile(page, 'Essen').tap();
    await expect(tile(page, 'Gemüse')).toBeVisible();
  });

  test('a finger that slides counts where it lifts on the same tile', async ({ page }) => {
    const start = await middleOf(tile(page, 'Essen'));
    const { x } = await middleOf(tile(page, 'Trinken'));
    // Neither does the browser take it for its own "back", which would leave the application.
    await slide(page, start, { x: x - start.x, y: 0 });
    await page.waitForTimeout(400);
    await expect(tile(page, 'Trinken')).toBeVisible();
    // The finger moves quite far but stays on its tile, so this counts as a touch. The same goes
    // for the "back" button below, with a shorter way.
    await slide(page, start, { x: 20, y: 70 });
    await expect(tile(page, 'Gemüse')).toBeVisible();
    await slide(page, await middleOf(back(page)), { x: 20, y: 0 });
    await expect(tile(page, 'Trinken')).toBeVisible();
  });
});

test('a hand that trembles sees what it has touched, and opens what comes in the same place', async ({ page, logIn }) => {
  // Holds the sounds back for two seconds, so that the touched tile waits long enough for its mark
  // to be seen, even after the second touch.
  await page.route(/\/core\/files\/audios\//, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 2000));
    await route.continue();
  });
  await logIn('Betrachter');
  await expect(tile(page, 'Freizeit')).toBeVisible();
  await tapTwice(page, await middleOf(tile(page, 'Freizeit')));
  await expect(tile(page, 'Freizeit')).toHaveClass(/opening/);
  await expect(tile(page, 'Ausflug in den Zoo')).toBeVisible();
  await page.waitForTimeout(500); // to see it
  await tapTwice(page, await middleOf(tile(page, 'Ausflug in den Zoo')));
  await expect(page.getByText('Am Samstag fahren wir in den Zoo.')).toBeVisible();
});

test('who always touches twice opens pages, turns one at a time and gets out again', async ({ page, logIn }) => {
  await logIn('Betrachter');
  // Tiles and the buttons of a page are found alike by role and exact name, so one helper does for
  // the whole way.
  const touch = async (name: string) => tapTwice(page, await middleOf(page.getByRole('button', { name, exact: true })));
  await expect(tile(page, 'Arbeit')).toBeVisible();
  await touch('Arbeit');
  await expect(tile(page, 'Hände waschen')).toBeVisible();
  await touch('Hände waschen');
  await expect(page.getByText('Nimm Seife.')).toBeVisible();
  // Two pages further would show another text, so this proves that the pair of touches turned one
  // page.
  await touch('Nächste Seite');
  await expect(page.getByText('Reibe deine Hände.')).toBeVisible();
  // The second touch falls when the board may already be back; it must not open a tile there.
  await touch('Wiedergabe beenden');
  await expect(tile(page, 'Hände waschen')).toBeVisible();
});

test('a thumb lies on the glass while another finger uses a board, a task and the way out', async ({ page, logIn }) => {
  await logIn('Teilnehmer');
  await expect(tile(page, 'Lernen')).toBeVisible();
  const touch = await fingerOn(page);
  // Close to the left edge. Its own id keeps it apart from the second finger, and it stays down
  // through the whole test until the last touchEnd.
  const thumb = { x: 4, y: 400, id: 1 };
  await touch('touchStart', thumb);
  const press = async (name: string, role: 'button' | 'checkbox' = 'button') => {
    const thing = page.getByRole(role, { name, exact: true });
    await expect(thing).toBeVisible();
    await page.waitForTimeout(500); // a hand that looks first
    const finger = { ...(await middleOf(thing)), id: 2 };
    // Start and move name the fingers that are on the glass, so the thumb is listed again at its
    // old place beside the new one.
    await touch('touchStart', thumb, finger);
    // Shifts by 4 pixels, as a finger hardly stays still; the press has to count all the same.
    await touch('touchMove', thumb, { ...finger, x: finger.x + 4 });
    await touch('touchEnd', { ...finger, x: finger.x + 4 });
  };
  // Leads through two boards into the pages of a task and on to the page with the checkboxes.
  for (const name of ['Lernen', 'Aufgaben', 'Auswählen', 'Nächste Seite']) await press(name);
  await press('Hund', 'checkbox');
  await expect(page.getByRole('checkbox', { name: 'Hund', exact: true })).toBeChecked();
  await press('Wiedergabe beenden');
  await expect(tile(page, 'Auswählen')).toBeVisible();
  // When it leaves at last, it has pressed nothing.
  await touch('touchEnd');
  await page.waitForTimeout(500);
  await expect(tile(page, 'Auswählen')).toBeVisible();
});

test('a finger that rests on a button presses it, and has an editor his menu', async ({ page, logIn, backend, logInElsewhere }) => {
  const second = makeBoard(backend.store, { tiles: [['Obst']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Essen', 'Trinken']], leadsTo: { Essen: second } });
  await logIn('Betrachter');
  await rest(page, await middleOf(tile(page, 'Essen')));
  await expect(tile(page, 'Obst')).toBeVisible();
  await page.waitForTimeout(500);
  // On a plain button even three seconds are a press. On a tile the two seconds below bring a
  // dialog with its name instead of its board.
  await rest(page, await middleOf(back(page)), 3000);
  await expect(tile(page, 'Trinken')).toBeVisible();
  await rest(page, await middleOf(tile(page, 'Essen')), 2000); // longer: somebody wants to see it better
  await page.waitForTimeout(500);
  await expect(page.getByRole('dialog', { name: 'Essen' })).toBeVisible();

  const tablet = await logInElsewhere('Bearbeiter');
  // The same rest that opened the board for the participant gives the editor his menu, and his
  // board stays where it is.
  await rest(tablet, await middleOf(tile(tablet, 'Essen')));
  await expect(tablet.getByRole('menuitem', { name: 'Taste bearbeiten' })).toBeVisible();
  await tablet.waitForTimeout(500);
  await expect(tile(tablet, 'Trinken')).toBeVisible();
});

test('a finger that rests has staff the menu of a learning path, and in a field what the browser offers', async ({
  page,
  logIn,
  backend,
}) => {
  const boards = new Boards(backend.store);
  // Logs in straight to the board behind "Arbeit", where the learning path lies.
  await logIn('Koordinator', `/menu/${tileAt(boards, 'Arbeit').navigationGridId}`);
  const path = page.locator('learningpath-learning-path-allocation-panel');
  await expect(path).toContainText('Frühstück machen');
  await rest(page, await middleOf(path));
  await expect(page.getByRole('menuitem', { name: 'Lernpfadzuweisung löschen' })).toBeVisible();
  await page.waitForTimeout(1500); // its sound would be over
  // Still on the board: lifting the finger after the menu has come must not start the path.
  await expect(page).toHaveURL(/\/menu\//);

  await page.goto(`/panel/${tileAt(boards, 'Freizeit', 'Garten').id}/content/edit`);
  await page.getByRole('button', { name: 'Text', exact: true }).tap();
  const field = page.getByLabel('Text:');
  await field.waitFor();
  // Not awaited here, because the listener has to be in place before the finger rests. The inner
  // timeout lets the page's other listeners run first; after them defaultPrevented tells whether
  // one has suppressed the browser's own menu.
  const isOffered = page.evaluate(
    () => new Promise((resolve) => window.addEventListener('contextmenu', (event) => setTimeout(() => resolve(!event.defaultPrevented)))),
  );
  await rest(page, await middleOf(field));
  expect(await isOffered).toBe(true);
});

test('whoever has dragged a tile by finger opens a learning path with the next touch', async ({ page, logIn, backend }) => {
  const { parentGridId } = tileAt(new Boards(backend.store), 'Arbeit', 'Hände waschen');
  await logIn('Administrator', `/menu/${parentGridId}`);
  const path = page.locator('learningpath-learning-path-allocation-panel', { hasText: 'Frühstück machen' });
  await expect(path).toBeVisible();
  // Resting for 700 milliseconds before moving makes this a drag; without the rest it would be a
  // mere slide.
  await slide(page, await middleOf(tile(page, 'Hände waschen')), { x: 60, y: 10 }, 700);
  // The drag must be over before the next touch, which is meant to show that nothing of it is left
  // to swallow that touch.
  await expect(page.locator('.dragged')).toHaveCount(0);
  await page.waitForTimeout(500); // touches at once count as one
  // Resting for just 80 milliseconds is an ordinary touch and brings no menu.
  await rest(page, await middleOf(path), 80);
  await page.waitForURL('**/learning-path/**');
});

test('who goes on pressing after the last page opens nothing on the board', async ({ page, logIn }) => {
  await logIn('Betrachter');
  await tile(page, 'Hallo!').tap();
  const next = page.getByRole('button', { name: 'Nächste Seite' });
  await expect(next).toBeVisible();
  // Measured while the button exists, since the last tap falls on the same point after it has
  // gone.
  const { x, y } = await middleOf(next);
  for (let pages = 0; pages < 3; pages++) {
    // Leaves the taps far enough apart for each to turn a page; the last of the three leads back
    // to the board.
    await page.waitForTimeout(900);
    await page.touchscreen.tap(x, y);
  }
  await tile(page, 'Hallo!').waitFor();
  // Follows at once when the board is back, as from somebody who has not noticed the end. It may
  // hit a tile at that point, which must not open.
  await page.touchscreen.tap(x, y);
  await page.waitForTimeout(3000); // longer than the sound of a tile
  await expect(tile(page, 'Hallo!')).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('a finger that pushes the board opens no tile', async ({ page, logIn, backend }) => {
    const second = makeBoard(backend.store, { tiles: [['Obst']] });
    // Twelve rows from "Links 0" to "Links 11" are more than a phone's height holds, so the board
    // can be pushed.
    const names = Array.from({ length: 12 }, (_, row) => [`Links ${row}`, `Rechts ${row}`]);
    makeBoard(backend.store, {
      id: knownGrids.home,
      tiles: names,
      leadsTo: Object.fromEntries(names.flat().map((name) => [name, second])),
    });
    await logIn('Betrachter');
    const start = await middleOf(tile(page, 'Links 2'));
    // Pushes upwards by a little, by more and by a lot, starting at the same point although other
    // tiles may have moved there meanwhile.
    for (const distance of [-30, -80, -250]) await slide(page, start, { x: 0, y: distance });
    await page.waitForTimeout(500);
    // Visible here does not mean scrolled into view: the tile is still found, so the board has not
    // been left.
    await expect(tile(page, 'Links 3')).toBeVisible();
    // Makes sure that the pushes did move the board and were not simply ignored. Polls because
    // scrolling may still be going on.
    await expect.poll(() => page.locator('.board').evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0);
    // Neither does the browser take it for its own "back".
    await slide(page, { x: 40, y: start.y }, { x: 260, y: 0 });
    await page.waitForTimeout(500);
    await expect(tile(page, 'Links 3')).toBeVisible();
  });
});
