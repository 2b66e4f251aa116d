/*
 * Plays through the boards in a browser, as viewers, staff and participants meet them, and checks
 * what the screen then shows. Tests that need their own boards write them into the backend's store
 * before logIn, starting with the deepest board, because a parent names its child by an id that
 * makeBoard has already returned. The page is then worked by clicks, drags and keys, and the
 * result is read with tile for a single name or layout for a whole board. Some tests also change
 * the store, hold back requests or cut the network while the page is open, so there the order of
 * steps is part of what is tested.
 */
import type { Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import { LearningPaths } from '../backend/learning/learning-paths';
import type { Person } from '../backend/people/people';
import { calendarViews } from '../backend/world/calendars';
import { BoardFiller, speaks } from '../backend/world/tiles';
import { makeBoard } from './support/boards';
import { look } from './support/hands';
import { listen } from './support/sounds';
import { expect, test } from './support/test';

/**
 * Compares the whole label, so 'A' does not find 'Apfel'. Only frontend-panel elements count; a
 * learning path's panel has another tag and needs its own locator.
 */
const tile = (page: Page, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);

/** The names on the screen as people see them, row by row; "" for a free place. */
async function layout(page: Page): Promise<(string | null)[][]> {
  // Sorts by the position on the screen rather than the order in the document, so a board that is
  // drawn turned over is read as people see it. evaluateAll does not wait for elements, which is
  // why callers poll this function.
  const places = await page.locator('frontend-panel, frontend-empty-panel').evaluateAll((elements) =>
    elements
      .map((element) => ({
        name: element.matches('frontend-panel') ? element.getAttribute('aria-label') : '',
        box: element.getBoundingClientRect(),
      }))
      .sort((a, b) => a.box.top - b.box.top || a.box.left - b.box.left)
      .map(({ name, box }) => ({ name, top: Math.round(box.top) })),
  );
  // The places arrive sorted and a Set keeps the order of insertion, so tops of 100, 100, 220 and
  // 220 become the two rows 100 and 220, from top to bottom. Rounding keeps fractions of a pixel
  // from splitting a row.
  const tops = [...new Set(places.map(({ top }) => top))];
  return tops.map((top) => places.filter((place) => place.top === top).map(({ name }) => name));
}

test('people go down three boards and back, also after a reload on the way', async ({ page, logIn, backend }) => {
  // The deepest board comes first: the second needs the id of the third for its leadsTo, and the
  // home board needs the id of the second.
  const third = makeBoard(backend.store, { tiles: [['Apfel', 'Birne']] });
  const second = makeBoard(backend.store, { tiles: [['Obst', 'Gemüse']], leadsTo: { Obst: third } });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Essen', 'Trinken']], leadsTo: { Essen: second } });
  await logIn('Betrachter');

  await tile(page, 'Essen').click();
  await expect(tile(page, 'Obst')).toBeVisible();
  await look(page);
  await tile(page, 'Obst').click();
  await expect(tile(page, 'Apfel')).toBeVisible();
  // A reload drops what the page holds in memory, so the two steps back below work only if the way
  // down was kept somewhere that outlives it.
  await page.reload();
  await page.getByRole('button', { name: 'Zurück navigieren' }).click();
  await expect(tile(page, 'Gemüse')).toBeVisible();
  // The first step back was made with the button, this one with the key, so both ways are covered.
  await page.keyboard.press('Backspace');
  await expect(tile(page, 'Trinken')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Zurück navigieren' })).toBeHidden();

  // Down once more, now to leave the third board for home in one step, without stopping at the
  // second.
  await tile(page, 'Essen').click();
  await expect(tile(page, 'Obst')).toBeVisible();
  await look(page);
  await tile(page, 'Obst').click();
  await page.getByRole('button', { name: 'Zur Startebene' }).click();
  await expect(tile(page, 'Trinken')).toBeVisible();
});

test("an editor's board is asked for once", async ({ page, logIn, backend }) => {
  // Its id is used below both to open the board by its address and to recognise the requests for
  // it.
  const second = makeBoard(backend.store, { tiles: [['Apfel']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Obst']], leadsTo: { Obst: second } });
  await logIn('Bearbeiter');
  await expect(tile(page, 'Obst')).toBeVisible();
  const asked: string[] = [];
  // Listening starts once the home board is shown, so that nothing asked for during the login is
  // counted.
  page.on('request', (request) => request.url().includes(`/grids/${second}`) && asked.push(request.url()));
  // goto loads the application anew, so the board has to be fetched and cannot come from the
  // memory of the page before.
  await page.goto(`/menu/${second}`);
  await expect(tile(page, 'Apfel')).toBeVisible();
  expect(asked).toHaveLength(1);
});

test('an empty board says so, and shows the way back', async ({ page, logIn, backend }) => {
  // Two empty names make a board that has places but no tile, which is what counts as empty here.
  const second = makeBoard(backend.store, { tiles: [['', '']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Essen']], leadsTo: { Essen: second } });
  await logIn('Betrachter');
  await tile(page, 'Essen').click();
  await expect(page.getByText('Auf dieser Ebene gibt es noch nichts.')).toBeVisible();
  // Without exact the name would match any button that contains 'Zurück', 'Zurück navigieren'
  // among them, and a click on two matches fails.
  await page.getByRole('button', { name: 'Zurück', exact: true }).click();
  await expect(tile(page, 'Essen')).toBeVisible();
});

test('boards that lead in a circle, and to themselves, always let people out', async ({ page, logIn, backend }) => {
  const second = makeBoard(backend.store, { tiles: [['Wieder Start']], leadsTo: { 'Wieder Start': knownGrids.home } });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Kreis', 'Ich']], leadsTo: { Kreis: second, Ich: knownGrids.home } });
  await logIn('Betrachter');
  // 'Ich' leads to the board it lies on, so after this click the same tiles must still be there
  // for the loop to go on.
  await tile(page, 'Ich').click();
  // Three rounds make six steps through the circle. The click after the loop ends on the second
  // board, so that the way home really has somewhere to lead from.
  for (let round = 0; round < 3; round++) {
    await tile(page, 'Kreis').click();
    await tile(page, 'Wieder Start').click();
  }
  await tile(page, 'Kreis').click();
  await page.getByRole('button', { name: 'Zur Startebene' }).click();
  await expect(tile(page, 'Ich')).toBeVisible();
  // '/menu/1' and '/menu/1?path=' both pass, while '/menu/1?path=2' would not: going home has to
  // empty the trail that the rounds have built up.
  await expect(page).toHaveURL(/\/menu\/1(\?path=)?$/);
});

test('editors drag tiles: onto another they change places', async ({ page, logIn, backend }) => {
  makeBoard(backend.store, {
    id: knownGrids.home,
    tiles: [
      ['A', 'B'],
      ['C', ''],
    ],
  });
  await logIn('Bearbeiter');
  // Waits until the board is drawn completely; a drag before that could start from places that
  // still move.
  await expect
    .poll(() => layout(page))
    .toEqual([
      ['A', 'B'],
      ['C', ''],
    ]);

  // With steps the mouse makes five moves between press and release instead of a single jump, as a
  // hand would.
  await tile(page, 'A').dragTo(tile(page, 'B'), { steps: 5 });
  await expect
    .poll(() => layout(page))
    .toEqual([
      ['B', 'A'],
      ['C', ''],
    ]);
  // The board has just one free place, so this locator is unambiguous. C moves there and leaves
  // its old place free.
  await tile(page, 'C').dragTo(page.locator('frontend-empty-panel'), { steps: 5 });
  await expect
    .poll(() => layout(page))
    .toEqual([
      ['B', 'A'],
      ['', 'C'],
    ]);
  // After a reload the tiles are drawn from what the service has stored, so an order that existed
  // only on the screen would be lost here.
  await page.reload();
  await expect
    .poll(() => layout(page))
    .toEqual([
      ['B', 'A'],
      ['', 'C'],
    ]);
});

test('a learning path is dragged like a tile', async ({ page, logIn }) => {
  await logIn('Administrator');
  await tile(page, 'Arbeit').click();
  const path = page.locator('learningpath-learning-path-allocation-panel', { hasText: 'Frühstück machen' });
  await expect(path).toBeVisible();
  const other = tile(page, 'Hände waschen');
  // Read before the drag as path, tile, and afterwards as tile, path. Equal lists therefore mean
  // that each of the two lies exactly where the other was.
  const places = [await path.boundingBox(), await other.boundingBox()];
  await path.dragTo(other, { steps: 5 });
  await expect.poll(async () => [await other.boundingBox(), await path.boundingBox()]).toEqual(places);
});

test('a tile dragged where somebody else has just put one changes places with it', async ({ page, logIn, backend }) => {
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['A', '', 'C']] });
  await logIn('Bearbeiter');
  await expect(page.locator('frontend-empty-panel')).toBeVisible();
  const panels = new Boards(backend.store).panels;
  const other = panels.where('parentGridId', knownGrids.home).find(({ name }) => name === 'C');
  // Moves C in the store only. The open page still shows A, free, C, although the middle place is
  // now taken and the last one is free.
  panels.change(other?.id ?? 0, { column: 1 });

  // A locator is looked up anew at each use, so this one follows the free place as it moves from
  // the middle to the end.
  const free = page.locator('frontend-empty-panel');
  await tile(page, 'A').dragTo(free, { steps: 5 });
  // A is dropped on column 1, where C lies by now, so C gets A's column 0 and column 2 stays free.
  await expect.poll(() => layout(page)).toEqual([['C', 'A', '']]);

  // The same when one's own hand is quicker than the service.
  await page.route(/\/core\/grids\/\d+/, (route) => setTimeout(() => void route.fallback(), 700));
  // Answers for boards now take 700 ms longer, so the screen still shows C, A, free during the
  // second drag. This drag puts A into column 2; C is then dropped on that same column and changes
  // places with A, which gives A, free, C.
  await tile(page, 'A').dragTo(free, { steps: 5 });
  // force skips the wait for the tile to be ready for a click, so the second drag does not sit out
  // the first one's answer.
  await tile(page, 'C').dragTo(free, { steps: 5, force: true });
  await expect.poll(() => layout(page)).toEqual([['A', '', 'C']]);
});

test('viewers step to the day on which the board changes, and home means today', async ({ page, logIn, backend }) => {
  const source = makeBoard(backend.store, { tiles: [['Ausflug']] });
  const second = makeBoard(backend.store, { tiles: [['Montag', '']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Woche']], leadsTo: { Woche: second } });
  const day = new Date();
  // setDate carries over into the next month by itself: the 30th of April becomes the 3rd of May.
  day.setDate(day.getDate() + 3);
  // One cell, row 0 and column 0 of the source, is shown in row 0, column 1 of the target, which
  // is the free place beside 'Montag'.
  const area = { sourceRowStart: 0, sourceRowEnd: 0, sourceColumnStart: 0, sourceColumnEnd: 0, targetRow: 0, targetColumn: 1 };
  // The Swedish format writes a local date as year-month-day, such as 2024-05-03. toISOString
  // would give the day in UTC, which around midnight is another one.
  const displayTime = `AFTER:${day.toLocaleDateString('sv-SE')}`;
  new Boards(backend.store).viewEntries.put({ id: 1, sourceGridId: source, targetGridId: second, ...area, displayTime });
  await logIn('Betrachter');

  await tile(page, 'Woche').click();
  await expect(tile(page, 'Montag')).toBeVisible();
  // Asked only after 'Montag' is visible, because toBeHidden is also satisfied by a board that has
  // not been drawn yet.
  await expect(tile(page, 'Ausflug')).toBeHidden();
  // A single click must pass over the days on which nothing changes and land three days ahead, as
  // the date checked below confirms.
  await page.getByRole('button', { name: 'Nächster Tag' }).click();
  await expect(tile(page, 'Ausflug')).toBeVisible();
  const shownDay = page.getByText(day.toLocaleDateString('de-DE', { day: '2-digit', month: '2-digit', year: 'numeric' }));
  await expect(shownDay).toBeVisible();

  // The board is opened a second time by way of home. If the chosen day were kept, 'Ausflug' would
  // show again.
  await page.getByRole('button', { name: 'Zur Startebene' }).click();
  await tile(page, 'Woche').click();
  await expect(tile(page, 'Montag')).toBeVisible();
  await expect(tile(page, 'Ausflug')).toBeHidden();
});

test('the home board returns when nobody touches anything', async ({ page, logIn, backend }) => {
  const people = backend.store.records<Person>('people');
  // Set for everybody in the store, so the test need not know which record belongs to the login.
  // It is done before logIn, so that the person is loaded with it.
  for (const { id } of people.all()) people.change(id, { rootGridRedirectTimeOut: 2 });
  const second = makeBoard(backend.store, { tiles: [['Apfel']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Essen']], leadsTo: { Essen: second } });
  await logIn('Betrachter');
  await tile(page, 'Essen').click();
  await expect(tile(page, 'Apfel')).toBeVisible();
  // Nothing is clicked after 'Apfel' has appeared, so only the timeout can bring the home board
  // back.
  await expect(tile(page, 'Essen')).toBeVisible();
});

test('a pressed tile is enlarged until somebody touches the screen', async ({ page, logIn }) => {
  await logIn('Betrachter');
  await tile(page, 'Hilfe').hover();
  // Pressing and releasing are separate steps, because click would let go at once and the tile
  // would never be held.
  await page.mouse.down();
  const enlarged = page.getByRole('dialog', { name: 'Hilfe' });
  await expect(enlarged).toBeVisible();
  await page.mouse.up();
  // Letting go must not close the enlarged tile; only the next touch does.
  await expect(enlarged).toBeVisible();
  await enlarged.click();
  await expect(enlarged).toBeHidden();
});

test.describe('on an upright screen', () => {
  // Applies to the tests of this group only and makes the page higher than it is wide.
  test.use({ viewport: { width: 800, height: 1200 } });

  test('a wide board is turned over and scrolls', async ({ page, logIn, backend }) => {
    makeBoard(backend.store, {
      id: knownGrids.home,
      tiles: [
        ['A', 'B', 'C'],
        ['D', 'E', 'F'],
      ],
    });
    await logIn('Betrachter');
    // Rows and columns are exchanged: B, stored in row 0, column 1, is drawn in row 1, column 0.
    // Two rows of three become three rows of two.
    await expect
      .poll(() => layout(page))
      .toEqual([
        ['A', 'D'],
        ['B', 'E'],
        ['C', 'F'],
      ]);
    const { width, height } = (await tile(page, 'A').boundingBox()) ?? {};
    // A precision of 0 digits allows a difference below half a pixel, so the tile must be square
    // but for rounding.
    expect(width).toBeCloseTo(height ?? 0, 0);
  });
});

test.describe('on bad days', () => {
  test('a board that is gone leads home, a home board that can’t be had offers another try', async ({ page, logIn }) => {
    await logIn('Betrachter');
    // No board has this id, so the message must appear and the home board, known by 'Hilfe', must
    // follow without a click.
    await page.goto('/menu/4711');
    await expect(page.getByText('Ebene nicht verfügbar')).toBeVisible();
    await expect(tile(page, 'Hilfe')).toBeVisible();

    // The answer is made up in the browser and the service is never reached. The pattern ends in
    // the id, so other boards are still answered as usual.
    await page.route('**/core/grids/1', (route) => route.fulfill({ status: 503 }));
    await page.reload();
    await expect(page.getByRole('heading', { name: 'Die Verbindung zum Dadez Server wurde unterbrochen.' })).toBeVisible();
    // The route goes before the button is pressed; otherwise the new try would get the 503 as
    // well.
    await page.unroute('**/core/grids/1');
    await page.getByRole('button', { name: 'Erneut Versuchen' }).click();
    await expect(tile(page, 'Hilfe')).toBeVisible();
  });

  test('without a network people keep the board by which they speak', async ({ page, context, logIn }) => {
    await logIn('Betrachter');
    await tile(page, 'Wetter').click();
    await expect(page.getByText('Heute scheint die Sonne.')).toBeVisible();
    await context.setOffline(true);
    // The way back is taken without a network, so the home board has to come from what the page
    // already holds.
    await page.getByRole('button', { name: 'Wiedergabe beenden' }).click();
    await expect(tile(page, 'Hilfe')).toBeVisible();
    await page.waitForTimeout(1100); // for a second, an answer that came ahead opens the board without asking
    await tile(page, 'Essen und Trinken').click();
    // This board was not opened while there was a network, so it can't be shown, and people land
    // on the home board again instead of an empty screen.
    await expect(page.getByText('Ebene nicht verfügbar')).toBeVisible();
    await expect(tile(page, 'Hilfe')).toBeVisible();
    // The word boundary lets a query follow but rejects longer ids such as /menu/10.
    await expect(page).toHaveURL(/\/menu\/1\b/);

    await context.setOffline(false);
    await look(page);
    await tile(page, 'Essen und Trinken').click();
    await expect(tile(page, 'Getränke')).toBeVisible();
    await page.waitForTimeout(1100);
    await context.setOffline(true);
    // The other direction: now a lower board is open when the network goes, and the button for
    // home must still work.
    await page.getByRole('button', { name: 'Zur Startebene' }).click();
    await expect(tile(page, 'Hilfe')).toBeVisible();
    await expect(page).toHaveURL(/\/menu\/1\b/);
  });

  test('without a network people still speak by their board', async ({ page, context, logIn, backend }) => {
    const sounds = await listen(page);
    const board = new BoardFiller(backend.store).addBoard({ tiles: [speaks('Wasser', 'droplet', 'Ich möchte Wasser.')] });
    // The wait is set up before logIn and awaited after it, since an answer that comes during the
    // login would otherwise be missed.
    const fetched = page.waitForResponse(/\/audios\//);
    await logIn('Betrachter', `/menu/${board}`);
    // waitForResponse is done when the headers are there; finished waits for the whole sound,
    // which must have arrived before the network goes.
    await (await fetched).finished();
    await page.waitForTimeout(100);
    await context.setOffline(true);
    await tile(page, 'Wasser').click();
    await expect.poll(async () => (await sounds()).length).toBe(1);
  });

  test('without the way home the start screen says so, and goes on by itself', async ({ page, logIn }) => {
    await logIn('Betrachter');
    await expect(tile(page, 'Hilfe')).toBeVisible();
    // abort fails the request as a lost connection would, unlike the 503 above, which is an
    // answer.
    await page.route('**/core/grids/root', (route) => route.abort());
    await page.goto('/');
    await expect(page.getByText('Fehler beim Laden der Applikation!')).toBeVisible();
    await page.getByRole('button', { name: 'Neu laden' }).click();
    // The route is still blocked, so trying again by hand must end with the same message.
    await expect(page.getByText('Fehler beim Laden der Applikation!')).toBeVisible();
    await page.unroute('**/core/grids/root');
    // Nobody presses the button after the route is free again, so the start screen has to try
    // again by itself.
    await expect(tile(page, 'Hilfe')).toBeVisible();
  });
});

test('tiles keep their places beside free ones, and a participant finds his learning path there', async ({ page, logIn }) => {
  await logIn('Teilnehmer');
  await page.locator('frontend-panel', { hasText: 'Arbeit' }).click();
  // Hides the outer tile within this test: it finds learning paths too and looks for text inside
  // the panel instead of comparing the label.
  const tile = (name: string) => page.locator('frontend-panel, learningpath-learning-path-allocation-panel', { hasText: name });
  const place = async (name: string) => {
    const { x = 0, y = 0 } = (await tile(name).boundingBox()) ?? {};
    return [Math.round(x), Math.round(y)];
  };
  await expect(tile('Frühstück machen')).toBeVisible();
  const [left, top] = await place('Hände waschen');
  const [secondRowX, secondRowY] = await place('Überraschung');
  // 'Überraschung' must begin at the same left edge as 'Hände waschen' and lie below it. If tiles
  // closed up over free places, the edges would no longer agree.
  expect([secondRowX, (secondRowY ?? 0) > (top ?? 0)]).toEqual([left, true]);

  await tile('Frühstück machen').getByRole('button').click();
  await expect(page).toHaveURL(/\/learning-path\/show\/1$/);
});

test('a tile that links to one with a calendar opens it', async ({ page, logIn, backend }) => {
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Heute', 'Diese Woche']] });
  const { panels } = new Boards(backend.store);
  // Relies on the store giving the tiles in the order in which makeBoard was handed them.
  const [today, week] = panels.where('parentGridId', knownGrids.home);
  panels.change(week!.id, { calendarViewId: calendarViews.week });
  // 'Heute' gets no calendar of its own, only the link, so the calendar can open only by way of
  // the other tile.
  panels.change(today!.id, { linkedPanelId: week!.id });
  await logIn('Betrachter');
  await tile(page, 'Heute').click();
  await expect(page).toHaveURL(/\/calendar-view\/1/);
});

test('staff choose tiles and delete them together, once they know what goes with them', async ({ page, logIn, backend }) => {
  const third = makeBoard(backend.store, { tiles: [['Apfel', 'Birne']] });
  const second = makeBoard(backend.store, { tiles: [['Obst']], leadsTo: { Obst: third } });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['A', 'B', 'C']], leadsTo: { B: second } });
  // Puts a learning path two boards below B, where deleting B's board would take it along. The
  // first question has to name it.
  new LearningPaths(backend.store).allocations.change(1, { gridId: third });
  await logIn('Bearbeiter');
  const selection = page.getByRole('button', { name: 'Mehrfachauswahl' });
  const choose = async (entry: string) => {
    await page.waitForTimeout(500); // touches at once count as one
    await selection.click();
    await page.getByRole('menuitem', { name: entry }).click();
  };
  // The first click brings the checkboxes; while they are shown, the same button opens the menu
  // that choose picks from.
  await selection.click();
  await page.getByRole('checkbox', { name: 'A auswählen' }).check();
  await page.getByRole('checkbox', { name: 'B auswählen' }).check();
  await expect(tile(page, 'B')).toHaveClass(/selected/);

  await choose('Untermenüs löschen');
  const boards = page.getByRole('dialog', { name: 'Untermenü löschen' });
  await expect(boards).toContainText('B (1 Taste)');
  await expect(boards).toContainText(/finden dann diese Lernpfade nicht mehr:\s1. Frühstück machen/);
  // 'Nein' must leave the selection as it was, because the next entry is chosen without checking A
  // and B again.
  await boards.getByRole('button', { name: 'Nein' }).click();
  await choose('Tasten löschen');
  const question = page.getByRole('dialog', { name: 'Tasten löschen' });
  // The way is written with the names of the tiles: B leads to the board with 'Obst', and 'Obst'
  // to the one with 'Apfel' and 'Birne', hence two.
  await expect(question).toContainText('B >> Obst (2 Tasten)');
  await question.getByRole('button', { name: 'Ja' }).click();
  // A and B leave free places behind, and C stays in the third column instead of moving up.
  await expect.poll(() => layout(page)).toEqual([['', '', 'C']]);
  await expect(page.getByRole('checkbox')).toHaveCount(0);
});

test('a whole board goes only after a question, also when another tile is dragged onto its own', async ({ page, logIn, backend }) => {
  const second = makeBoard(backend.store, { tiles: [['Obst']] });
  const settings = { columns: 1, editingColumns: 1 };
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['A', 'B']], leadsTo: { A: second }, settings });
  await logIn('Bearbeiter');
  await tile(page, 'A').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Untermenü löschen' }).click();
  const deletion = page.getByRole('dialog', { name: 'Untermenü löschen' });
  await expect(deletion).toContainText('A (1 Taste)');
  await deletion.getByRole('button', { name: 'Nein' }).click();

  await page.getByRole('button', { name: 'Bearbeitungsraum' }).click();
  // Can be named before the dialog exists, as a locator is looked up only when it is used. It
  // serves both drags.
  const replacement = page.getByRole('dialog', { name: 'Taste ersetzen' });
  await tile(page, 'B').dragTo(tile(page, 'A'), { steps: 5 });
  await replacement.getByRole('button', { name: 'Nein' }).click();
  // After 'Nein' neither the tile nor its place may have changed.
  await expect.poll(() => layout(page)).toEqual([['A', 'B']]);
  await tile(page, 'B').dragTo(tile(page, 'A'), { steps: 5 });
  await expect(replacement).toContainText('A (1 Taste)');
  await replacement.getByRole('button', { name: 'Ja' }).click();
  // The drag replaces A and leaves the dragged tile where it was, so B is there twice, unlike the
  // exchange in the drag test above.
  await expect.poll(() => layout(page)).toEqual([['B', 'B']]);
});

test('a task panel goes to the place that was chosen for it, also on another board', async ({ page, logIn, backend }) => {
  const second = makeBoard(backend.store, { tiles: [['Apfel', '']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Essen', 'Trinken']], leadsTo: { Essen: second } });
  await logIn('Bearbeiter');

  // The first menu may come before the answer whether there is an AI.
  await expect(async () => {
    // toPass repeats the whole block until it succeeds. The limit of three seconds ends the wait
    // for a missing entry, so that the menu is opened afresh.
    await tile(page, 'Trinken').click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'Aufgabentaste erstellen' }).click({ timeout: 3000 });
  }).toPass();
  const dialog = page.getByRole('dialog', { name: 'Position für Aufgabentaste bestimmen' });
  await expect(dialog.getByRole('button', { name: 'Auswählen' }).first()).toBeDisabled();
  // Here the tile itself is disabled; it only shows what is behind it.
  await dialog.locator('frontend-panel[aria-label="Essen"]').click({ force: true });
  await dialog.getByRole('button', { name: 'Zeile hinzufügen' }).click();
  // One place was free beside 'Apfel', and the new row adds two.
  await expect(dialog.locator('.free')).toHaveCount(3);
  expect(new Boards(backend.store).grids.get(second)?.rows).toBe(1); // everybody's board stays as it is until a place is chosen
  // The last free place is the right one in the new row, which is where the task must be found at
  // the end.
  await dialog.locator('.free').last().getByRole('button').click();
  await dialog.locator('footer').getByRole('button', { name: 'Auswählen' }).click();
  await expect(page.locator('frontend-grid').locator(tile(page, 'Apfel'))).toBeVisible();
  await expect
    .poll(() => layout(page))
    .toEqual([
      ['Apfel', ''],
      ['', 'Aufgabe: Trinken'],
    ]);
});

test('a place that is filled while the AI is at work belongs to whoever was first', async ({ page, logIn, backend }) => {
  const { panels } = new Boards(backend.store);
  const board = makeBoard(backend.store, { tiles: [['Brot', '', '']] });
  await logIn('Bearbeiter', `/menu/${board}`);
  // Runs when the page asks for the task, so after the place was chosen but before the service
  // hears of it. 'Käse' is put into column 1 first, and only then does the request go on.
  await page.route('**/panels/*/tasks', (route) => {
    const [bread] = panels.where('parentGridId', board);
    // A copy of the bread tile with its own id; everything but name and column is taken over.
    panels.put({ ...bread, id: panels.nextId(), name: 'Käse', column: 1 });
    return route.continue();
  });
  await expect(async () => {
    await tile(page, 'Brot').click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'Aufgabentaste erstellen' }).click({ timeout: 3000 });
  }).toPass();
  const dialog = page.getByRole('dialog', { name: 'Position für Aufgabentaste bestimmen' });
  await dialog.locator('.free').first().getByRole('button').click();
  await dialog.locator('footer').getByRole('button', { name: 'Auswählen' }).click();
  // The message counts from one: column 1 is taken by now, so the task goes to column 2, which
  // people read as 'Spalte 3'.
  await expect(page.getByText('Die Aufgabentaste liegt jetzt in Zeile 1, Spalte 3.')).toBeVisible();
  await expect.poll(() => layout(page)).toEqual([['Brot', 'Käse', 'Aufgabe: Brot']]);
});
