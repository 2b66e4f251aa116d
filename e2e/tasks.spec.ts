/*
 * Solves tasks as a participant, by mouse, touch and keys, and checks what the page shows and
 * announces. In single tasks turning the page first has the answers judged, and only the next turn
 * goes on; the tile Quiz judges everything after its last page. Points are read from the back
 * end's protocols as pairs of gained and total, so the tests compare what was stored with what
 * people see.
 */
import type { Page } from '@playwright/test';
import type { Backend } from '../backend/server';
import { expectAccessible } from './support/accessibility';
import { pressByKeys, slide, turnPage } from './support/hands';
import { protocols } from './support/protocols';
import { expect, test } from './support/test';

/**
 * Gives one pair for each protocol. Expecting [[3, 5]] therefore also says that there is just one
 * protocol.
 */
const result = (backend: Backend) => protocols(backend).map(({ gainedPoints, totalPoints }) => [gainedPoints, totalPoints]);

async function open(page: Page, tile: string): Promise<void> {
  // Each click waits until its button is there, so the levels need no waits in between. The order
  // is the path through the menu.
  for (const name of ['Lernen', 'Aufgaben', tile]) await page.getByRole('button', { name, exact: true }).click();
}

const answer = (page: Page, name: string) => page.getByRole('checkbox', { name, exact: true });
/**
 * Finds the box with this name and in it the verdict. The pattern minds upper and lower case, so
 * Das wäre richtig is found by wäre and not by Richtig.
 */
const marked = (page: Page, name: string) => page.locator('.answer, .tile', { hasText: name }).getByText(/Richtig|Falsch|wäre/);

test('answers are judged before the next page comes, and screen readers hear it', async ({ page, logIn, backend }) => {
  const news = page.locator('p[role=status]');
  await logIn('Teilnehmer');
  await open(page, 'Auswählen');
  await expect(news).toHaveText('Seite 1 von 3');
  await turnPage(page);
  await expect(news).toHaveText('Wähle zuerst eine Antwort.');
  await expect(page.getByText('Wer bellt?')).toBeVisible(); // nothing was chosen
  await answer(page, 'Hund').click();
  // Both clicks choose Katze, and the second must not take the choice back. One answer is allowed
  // here, so Hund loses its mark.
  await answer(page, 'Katze').dblclick(); // a hand that trembles
  await expect(answer(page, 'Hund')).not.toBeChecked();
  let judge = () => {};
  // Holds the first request for a verdict until judge is called. The promise runs its function at
  // once, so judge is already the real resolve when the page is turned.
  const thinking = new Promise<void>((resolve) => (judge = resolve));
  await page.route(/multiple-choice\/guesses$/, (route) => thinking.then(() => route.continue()), { times: 1 });
  // Listens before the page is turned, or the request could be gone already. Once it is sent, the
  // click on Hund falls between the question and its verdict.
  const isSent = page.waitForRequest(/multiple-choice\/guesses$/);
  await turnPage(page);
  await isSent;
  await answer(page, 'Hund').click(); // too late
  judge();
  await expect(marked(page, 'Katze')).toHaveText('Falsch');
  await expect(marked(page, 'Hund')).toHaveText('Das wäre richtig');
  await expect(news).toHaveText('Falsch. Richtig wäre: Hund');
  // force skips the checks that the box can be used, since a normal click could wait for that in
  // vain. The judged answer must stay as it is.
  await answer(page, 'Hund').click({ force: true });
  await expect(answer(page, 'Hund')).not.toBeChecked();
  await expectAccessible(page);

  await turnPage(page);
  await expect(news).toHaveText('Seite 2 von 3');
  for (const fruit of ['Birne', 'Apfel', 'Kirschen']) await answer(page, fruit).click();
  await turnPage(page);
  await expect(marked(page, 'Apfel')).toHaveText('Richtig');
  await expect(news).toHaveText('Richtig.');
  await expect(page.getByRole('button', { name: 'Nächste Seite' })).toBeFocused(); // for those who go on by Enter
  // The first page was wrong and gave nothing, so the 3 points come from the three fruits. The
  // total of 5 stands although the third page is still to come.
  expect(result(backend)).toEqual([[3, 5]]);
  await turnPage(page);
  await expect(news).toHaveText('Seite 3 von 3');
  await page.getByRole('checkbox').nth(1).click();
  await turnPage(page);
  await expect(news).toHaveText('Richtig.');
  await turnPage(page);
  await expect(news).toHaveText('Ergebnisse');
});

test.describe('upright, with a finger', () => {
  test.use({ viewport: { width: 1080, height: 1920 }, hasTouch: true });

  test('things are dragged into their order, or moved by two touches', async ({ page, logIn, backend }) => {
    await logIn('Teilnehmer');
    await open(page, 'Ordnen');
    // Counts from zero, while the buttons count from one: place(3) is what Auf Platz 4 legen
    // fills.
    const place = (index: number) => page.locator('.ordered > .slot').nth(index);
    await slide(page, page.getByRole('button', { name: 'Frühstücken', exact: true }), place(0)); // fixed from the start
    await expect(place(0)).toContainText('Aufstehen');
    const take = (name: string) => page.getByRole('button', { name: `${name} nehmen` }).tap();
    // Waschen is first taken by a touch and then dragged as well. The drag has to empty the hand,
    // or the next touch would lay it down a second time.
    await take('Waschen');
    await slide(page, page.getByRole('button', { name: 'Waschen', exact: true }), place(2));
    await expect(place(2)).toContainText('Waschen');
    await expect(page.getByRole('button', { name: /legen$/ })).toHaveCount(0); // the hand is empty
    await slide(page, page.getByRole('button', { name: 'Frühstücken', exact: true }), place(2)); // they change places
    await expect(place(2)).toContainText('Frühstücken');

    const putOn = (number: number) => page.getByRole('button', { name: `Auf Platz ${number} legen` }).tap();
    await slide(page, page.getByRole('button', { name: 'Waschen nehmen' }), { x: 20, y: 25 }); // an unsteady touch
    // The spot is measured before the first touch, because the button goes away once Waschen lies
    // there. The second touch then meets Waschen itself.
    const { x, y } = (await page.getByRole('button', { name: 'Auf Platz 4 legen' }).boundingBox())!;
    for (let touches = 0; touches < 2; touches++) await page.touchscreen.tap(x + 60, y + 60);
    await expect(place(3)).toContainText('Waschen');
    await expect(page.getByRole('dialog')).toBeHidden(); // the second touch doesn't enlarge what lies there now
    await turnPage(page);
    await expect(page.getByText('Was kommt zuerst?')).toBeVisible(); // a place is still free
    await take('Zur Arbeit fahren');
    await putOn(2);
    await turnPage(page);
    await expect(marked(page, 'Frühstücken')).toHaveText('Richtig');
    // The order is now Aufstehen, Zur Arbeit fahren, Frühstücken, Waschen. Only Frühstücken was
    // put right, which gives 1 point, and the list names the other two in their right order.
    await expect(page.getByRole('list', { name: 'So wäre es richtig' }).getByRole('button')).toHaveText(['Waschen', 'Zur Arbeit fahren']);
    // After the verdict a drag must change nothing.
    await slide(page, page.getByRole('button', { name: 'Frühstücken', exact: true }), place(3));
    await expect(place(2)).toContainText('Frühstücken');
    expect(result(backend)).toEqual([[1, 6]]);
  });

  test('things are sorted into groups, and back', async ({ page, logIn, backend }) => {
    await logIn('Teilnehmer');
    await open(page, 'Sortieren');
    const group = (name: string) => page.getByRole('list', { name, exact: true });
    const animal = (name: string) => page.getByRole('button', { name, exact: true });
    await page.getByRole('button', { name: 'Wal nehmen' }).tap();
    for (const name of ['Wal', 'Pferd', 'Fisch']) await slide(page, animal(name), group('Im Wasser'));
    await expect(page.getByRole('button', { name: /legen$/ })).toHaveCount(0); // the hand is empty
    // Pferd goes back to the unsorted ones, which leaves Wal and Fisch in the water.
    await slide(page, animal('Pferd'), group('Noch zu sortieren'));
    await expect(group('Im Wasser').getByRole('listitem')).toHaveCount(2);
    await page.getByRole('button', { name: 'Adler nehmen' }).tap();
    await page.getByRole('button', { name: 'Zu „Auf dem Land“ legen' }).tap();
    await page.getByRole('button', { name: 'Biene nehmen' }).tap();
    // Unlike a free place in an order, things left unsorted don't hold up the verdict. Pferd isn't
    // sorted and Biene is still in the hand, so Wal and Fisch give 2 of 5 points.
    await turnPage(page);
    await expect(marked(page, 'Wal')).toHaveText('Richtig');
    await expect(page.getByRole('button', { name: /legen$/ })).toHaveCount(0); // what was still held comes too late
    // Adler stays marked where it was put and is also shown in the group where it belongs.
    await expect(group('Auf dem Land').locator(marked(page, 'Adler'))).toHaveText('Falsch');
    await expect(group('In der Luft')).toContainText('Adler');
    expect(result(backend)).toEqual([[2, 5]]);
  });
});

test.describe('on a small screen that is zoomed', () => {
  test.use({ viewport: { width: 640, height: 400 }, hasTouch: true });

  test('things can be read before and after they are sorted', async ({ page, logIn }) => {
    await logIn('Teilnehmer');
    await open(page, 'Sortieren');
    // The computed size is a text such as 16px, and parseFloat keeps the 16. It is polled because
    // the size may still change while the page is laid out.
    const sizeOf = (name: string) =>
      page.getByText(name, { exact: true }).evaluate((element) => parseFloat(getComputedStyle(element).fontSize));
    await expect.poll(() => sizeOf('Adler')).toBeGreaterThanOrEqual(12);
    await page.getByRole('button', { name: 'Adler nehmen' }).tap();
    await page.getByRole('button', { name: 'Zu „In der Luft“ legen' }).tap();
    await expect(page.getByRole('list', { name: 'In der Luft' })).toContainText('Adler');
    for (const name of ['Adler', 'Pferd', 'Auf dem Land']) await expect.poll(() => sizeOf(name)).toBeGreaterThanOrEqual(12);
  });
});

test('answers by keys alone outlast a reload and a lost connection, and are judged after the last page', async ({
  page,
  logIn,
  backend,
  context,
}) => {
  const press = (name: string, key?: string) => pressByKeys(page, name, key);
  await logIn('Teilnehmer');
  await open(page, 'Quiz');
  await press('Hund', 'Space');
  await expect(answer(page, 'Hund')).toBeChecked();

  await page.reload();
  await expect(answer(page, 'Hund')).toBeChecked();
  await press('Nächste Seite');
  // Places count from one and are filled out of sequence, but the result is the right order, worth
  // 3 points.
  for (const [name, place] of [
    ['Frühstücken', 3],
    ['Waschen', 2],
    ['Zur Arbeit fahren', 4],
  ]) {
    await press(`${name} nehmen`);
    await press(`Auf Platz ${place} legen`);
  }
  await press('Nächste Seite');
  await press('Biene nehmen');
  await press('Zu „In der Luft“ legen');
  // Makes sure that the last answer has arrived on the page before the connection is cut.
  await expect(page.getByRole('list', { name: 'In der Luft' })).toContainText('Biene');

  await context.setOffline(true);
  await press('Nächste Seite');
  await expect(page.getByRole('paragraph').filter({ hasText: 'Das Ergebnis kommt später.' }).first()).toBeVisible();
  // A function, so that each poll reads the protocols anew and takes the last one.
  const latest = () => result(backend).at(-1);
  expect(latest()).toEqual([0, 9]);
  await context.setOffline(false);
  // One point for Hund, three for the order and one for Biene. The answers given before must reach
  // the back end by themselves once the connection is back, so the wait is long.
  await expect.poll(latest, { timeout: 30_000 }).toEqual([1 + 3 + 1, 9]);
  await expect(page.getByText('Du hast 5 von 9 Punkten erreicht')).toBeVisible();
});
