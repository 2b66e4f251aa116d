/*
 * Sends presses with exact times to the browser and counts how far each kind of hand gets. press()
 * plays one hand, and expectOutcomes() runs all of them in turn on the same button, taking the
 * count before and after. The tests differ in what they count: boards, pages, ticks, questions or
 * deleted records. The hands share one page, so each begins where the one before has stopped
 * unless begin() puts things back.
 */
import type { Locator, Page } from '@playwright/test';
import { knownGrids } from '../backend/boards/boards';
import { BoardFiller } from '../backend/world/tiles';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

/** When (milliseconds) a hand presses, and with what. */
const hands = {
  'a finger that trembles': { tool: 'finger', times: [0, 150] },
  'a finger that goes on trembling': { tool: 'finger', times: [0, 250, 500] },
  'a mouse that is clicked steadily': { tool: 'mouse', times: [0, 250, 500, 750, 1000, 1250] },
  'a mouse that always clicks twice, slowly': { tool: 'mouse', times: [0, 350] },
  'a switch that bounces': { tool: 'Enter', times: [0, 15, 60] },
  'a key that is pressed steadily': { tool: 'Enter', times: [0, 200, 400] },
} as const;

/** What each of them gets: how many boards, pages … further somebody is. */
type Outcomes = Record<keyof typeof hands, number>;

test.use({ hasTouch: true });

/** Real input, which says by itself when it took place: a busy machine may hear of it later. */
async function press(page: Page, thing: Locator, { tool, times }: { tool: 'finger' | 'mouse' | 'Enter'; times: readonly number[] }) {
  await page.waitForTimeout(500); // people look before they press
  // The place is measured once, before the first press. Later presses go to the same spot even if
  // something else has appeared there by then, just as a hand would.
  const { x, y, width, height } = (await thing.boundingBox())!;
  // Keys have no position, so the thing needs the focus. Whatever takes the focus after the first
  // press gets the next one.
  if (tool === 'Enter') await thing.focus();
  const device = await page.context().newCDPSession(page);
  // The 20 milliseconds leave time to set all timers before the first press is due.
  const start = Date.now() + 20;
  const sent = times.map(async (time, index) => {
    await new Promise((resolve) => setTimeout(resolve, start + time - Date.now()));
    // The protocol of the browser wants seconds. A press due at 150 with a delay of 10 is stamped
    // start plus 160 milliseconds, however late it is really sent.
    const at = (delay: number) => ({ timestamp: (start + time + delay) / 1000 });
    // Every second touch lies 7 pixels further right and higher, as with a finger that trembles.
    const place = { x: x + width / 2 + (index % 2) * 7, y: y + height / 2 - (index % 2) * 7 };
    if (tool === 'finger') {
      // The release is sent without waiting for an answer to the touch, so a slow page cannot
      // stretch the 10 milliseconds between them.
      const down = device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [place], ...at(0) });
      return Promise.all([down, device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], ...at(10) })]);
    }
    if (tool === 'mouse') {
      // The click count rises with each press, as it does when a real mouse clicks quickly in one
      // place, so the second press also makes a double click.
      const click = { x: x + width / 2, y: y + height / 2, button: 'left', clickCount: index + 1 } as const;
      const down = device.send('Input.dispatchMouseEvent', { ...click, type: 'mousePressed', ...at(0) });
      return Promise.all([down, device.send('Input.dispatchMouseEvent', { ...click, type: 'mouseReleased', ...at(10) })]);
    }
    const key = { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 13 };
    // Without the text the browser would send no keypress, and it is the keypress of Enter that
    // activates a button.
    const down = device.send('Input.dispatchKeyEvent', { ...key, type: 'keyDown', text: '\r', ...at(0) });
    return Promise.all([down, device.send('Input.dispatchKeyEvent', { ...key, type: 'keyUp', ...at(5) })]);
  });
  await Promise.all(sent);
  await device.detach();
  await page.waitForTimeout(500); // more might follow
}

/** @param begin brings people to where they press, and tells how far they are */
async function expectOutcomes(page: Page, outcomes: Outcomes, thing: Locator, begin: () => Promise<() => Promise<number>>) {
  // The gains are gathered and compared at the end, so a failure shows the result of every hand
  // and not only of the first that differs.
  const gained: Partial<Outcomes> = {};
  for (const [name, hand] of Object.entries(hands) as [keyof Outcomes, (typeof hands)[keyof Outcomes]][]) {
    // begin() has to run before the first count, as it may change what is counted.
    const count = await begin();
    const before = await count();
    await press(page, thing, hand);
    gained[name] = (await count()) - before;
  }
  expect(gained).toEqual(outcomes);
}

const once = Object.fromEntries(Object.keys(hands).map((name) => [name, 1])) as Outcomes;
/** Who means every press gets on, if not with each of them. */
const steps: Outcomes = {
  ...once,
  'a finger that goes on trembling': 2,
  'a mouse that is clicked steadily': 3,
  'a mouse that always clicks twice, slowly': 2,
  'a key that is pressed steadily': 2,
};

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('boards are opened and left one by one', async ({ page, logIn, backend }) => {
  const tile = page.locator('frontend-panel');
  // Ten levels are exactly what the way back uses up: 1, 2, 3, 2, 1 and 1 steps for the six hands.
  const depth = 10;
  const boards = [makeBoard(backend.store, { tiles: [[`Ebene ${depth}`]] })];
  for (let level = depth - 1; level >= 0; level--) {
    const name = `Ebene ${level}`;
    // The boards are made from the deepest upwards, because each needs the id of the one it leads
    // to, which is always the first in the list. Level 0 takes the id of the home board, where
    // people arrive.
    boards.unshift(makeBoard(backend.store, { id: level ? undefined : knownGrids.home, tiles: [[name]], leadsTo: { [name]: boards[0]! } }));
  }
  // The label "Ebene 3" gives 3. Each board has this one tile, so its label tells the level.
  const level = async () => Number((await tile.getAttribute('aria-label'))!.split(' ')[1]);

  await logIn('Betrachter');
  await expectOutcomes(page, once, tile, async () => level);
  // Starts on the deepest board, with all boards above it as the path that leads back.
  await page.goto(`/menu/${boards.at(-1)}?path=${boards.slice(0, -1).join()}`);
  // The next board takes the focus from the button.
  const stepsBack = { ...steps, 'a key that is pressed steadily': 1 };
  await expectOutcomes(page, stepsBack, button(page, 'Zurück navigieren'), async () => async () => depth - (await level()));
});

test('pages are turned one by one, and a tick stays', async ({ page, logIn, backend }) => {
  // The six hands turn 1, 2, 3, 2, 1 and 2 pages, eleven in all, which leads from page 0 to page
  // 11, the last of the twelve.
  const pages = Array.from({ length: 12 }, (_, index) => ({ text: `Seite ${index}.` }));
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Viele Seiten', place: [5, 5], pages }]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  const shown = async () => Number((await page.getByText(/^Seite \d+\.$/).textContent())!.match(/\d+/)![0]);
  // Of six clicks 250 milliseconds apart three get on, which fits those at 0, 500 and 1000. Two
  // clicks 350 apart both count.
  await expectOutcomes(page, steps, button(page, 'Nächste Seite'), async () => shown);

  const { id, parentGridId } = backend.store
    .records<{ id: number; parentGridId: number; name: string }>('panels')
    .where('name', 'Mein Arbeitstag')[0]!;
  await page.goto(`/menu/${parentGridId}/${id}`);
  const box = page.getByRole('checkbox').first();
  // The slow second click counts as meant and takes the tick away again, hence 0. After every
  // other hand the box has to end up ticked.
  await expectOutcomes(page, { ...once, 'a mouse that always clicks twice, slowly': 0 }, box, async () => {
    // Takes away the tick that the hand before has left, since each count must begin at 0.
    if (await box.isChecked()) await box.click();
    await expect(box).not.toBeChecked();
    return async () => Number(await box.isChecked());
  });
});

test('nothing is deleted that nobody was asked about', async ({ page, logIn, backend }) => {
  const surveys = backend.store.records<{ id: number; name: string }>('surveys');
  // One survey goes for each of the six hands further down, and the five copies with the one they
  // are made from are enough for that.
  for (let copy = 0; copy < 5; copy++) surveys.put({ ...surveys.all()[0]!, id: surveys.nextId(), name: `Umfrage ${copy}` });
  await logIn('Administrator', '/survey-management');
  const question = page.getByRole('dialog');
  const bin = button(page, 'Löschen').first();
  await expectOutcomes(page, once, bin, async () => {
    // The question from the hand before is still open and would cover the bin.
    if (await question.count()) await button(page, 'Nein').click();
    await expect(question).toHaveCount(0);
    return () => question.count();
  });
  // The last hand has left its question open, and the next round begins by expecting none.
  await button(page, 'Nein').click();
  const count = surveys.all().length;
  await expectOutcomes(page, once, button(page, 'Ja'), async () => {
    await expect(question).toHaveCount(0);
    await page.waitForTimeout(500);
    await bin.click();
    // Counts from the number before the first deletion, so it grows from hand to hand;
    // expectOutcomes() takes the difference.
    return async () => count - surveys.all().length;
  });
});

test('staff press one button as quickly as they like', async ({ page, logIn }) => {
  await logIn('Administrator', '/calendar-event-management/1');
  const days = page.locator('h2').first();
  const before = (await days.textContent())!;
  await press(page, button(page, 'Weiter'), { tool: 'mouse', times: [0, 120, 240, 360] });
  await expect(days).not.toHaveText(before);
  // Four steps back lead to the same days only if all four quick clicks forward have counted.
  for (let steps = 0; steps < 4; steps++) await button(page, 'Zurück').first().click();
  await expect(days).toHaveText(before);
});
