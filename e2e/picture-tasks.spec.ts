/*
 * Plays a participant who solves tasks on pictures in a real browser and compares what the page
 * shows with what the backend has stored. Each test logs in, walks to a tile with open(), answers
 * through word(), field() or touch(), and turns the page, which is when labels are judged. The
 * screen is checked first and the stored points after it, because the screen assertions wait and
 * the reads from the backend do not. The later tests repeat this with a finger, on small screens,
 * without pictures and without a network.
 */
import type { Page } from '@playwright/test';
import type { Backend } from '../backend/server';
import { logIn as logInAs } from '../backend/testing/person';
import { expectAccessible } from './support/accessibility';
import { protocols } from './support/protocols';
import { look, pressByKeys, slide, turnPage } from './support/hands';
import { expect, test } from './support/test';

/**
 * Gives one pair for each stored protocol, so comparing the whole list with [[2, 4]] also proves
 * that a visit has left exactly one protocol.
 */
const points = (backend: Backend) => protocols(backend).map(({ gainedPoints, totalPoints }) => [gainedPoints, totalPoints]);

async function open(page: Page, tile: string): Promise<void> {
  // The clicks must follow one another, since each button appears only on the board that the click
  // before has opened.
  for (const name of ['Lernen', 'Aufgaben', tile]) await page.getByRole('button', { name, exact: true }).click();
}

/**
 * The search stays within the list of suggestions, because the same word can also stand in a field
 * once it has been placed.
 */
const word = (page: Page, name: string) => page.getByRole('list', { name: 'Vorschläge' }).getByRole('button', { name, exact: true });
/** The fields of the street are those for the house, the tree, the sun and the car. */
const field = (page: Page, index: number) => page.locator('.field').nth(index);

/** @param x and `y` in percent of the picture */
async function touch(page: Page, x: number, y: number): Promise<void> {
  const picture = page.getByRole('button', { name: /^Bild: Fehler/ });
  const { width, height } = (await picture.boundingBox())!;
  // The click position counts in pixels from the corner of the picture, so the percentages are
  // scaled by its present size: 66 percent of a picture 500 pixels wide is 330. The same spot is
  // therefore hit in every viewport.
  await picture.click({ position: { x: (x / 100) * width, y: (y / 100) * height } });
}

test('labels are filled by two touches, by dragging and by typing, and judged before the next page comes', async ({
  page,
  logIn,
  backend,
}) => {
  await logIn('Teilnehmer');
  await open(page, 'Beschriften');
  await word(page, 'Fahrrad').click();
  await field(page, 0).click();
  // A word that has been placed leaves the suggestions, even when it is the wrong one for that
  // field.
  await expect(word(page, 'Fahrrad')).toHaveCount(0);

  // Both places are measured before the mouse goes down, as the drag itself works with bare
  // coordinates and waits for no element.
  const from = (await word(page, 'Baum').boundingBox())!;
  const to = (await field(page, 1).boundingBox())!;
  await page.mouse.move(from.x + 20, from.y + 20);
  await page.mouse.down();
  // The way first leads off to the left and then to the field, in small steps, so that the page
  // sees a movement and not a jump. The drop lands 30 pixels beside the middle of the field and
  // still has to count.
  await page.mouse.move(from.x - 100, from.y, { steps: 5 });
  await page.mouse.move(to.x + to.width / 2 + 30, to.y + to.height / 2 + 30, { steps: 10 });
  await page.mouse.up();
  await expect(field(page, 1)).toHaveText('Baum');

  await field(page, 3).click();
  // The blanks around the word are gone once it is taken over, and the small first letter is still
  // judged as right after the page is turned.
  await page.getByRole('textbox').fill(' wagen ');
  await page.getByRole('button', { name: 'Übernehmen' }).click();
  await expect(field(page, 3)).toHaveText('wagen');

  await turnPage(page);
  const solution = page.getByRole('group', { name: 'So ist es richtig' });
  // The solution has fields of the same class, so these indexes hold only while the answered
  // picture stands before the solution in the document.
  await expect(field(page, 0)).toHaveText('Falsch:Fahrrad');
  await expect(field(page, 1)).toHaveText('Richtig:Baum');
  await expect(field(page, 3)).toHaveText('Richtig:Wagen');
  await expect(solution.locator('.field')).toHaveText(['Haus', 'Baum', 'Sonne', 'Wagen']);
  await expectAccessible(page);
  // Two of four: the tree and the car are right, the house is wrong, and the field of the sun was
  // left empty.
  expect(points(backend)).toEqual([[2, 4]]);
});

test('labels are filled by keys alone', async ({ page, logIn, backend }) => {
  const press = (name: string) => pressByKeys(page, name);
  await logIn('Teilnehmer');
  await open(page, 'Beschriften');
  await expect(word(page, 'Haus')).toBeVisible();
  // The focus goes to the first field that is still empty, and back to the suggestions.
  for (const name of ['Haus', 'Baum', 'Sonne']) {
    await press(name);
    // Enter goes to whatever has the focus, so the test has to see it inside a field before the
    // key is pressed.
    await expect(page.locator('.field :focus')).toBeVisible();
    await look(page);
    await page.keyboard.press('Enter');
    await expect(page.getByRole('list', { name: 'Vorschläge' }).locator(':focus')).toBeVisible();
  }
  await press('Leeres Feld.*');
  await expect(page.getByRole('textbox')).toBeFocused();
  // The field for the car takes this word for a full point too, although the solution in the test
  // above names it "Wagen".
  await page.keyboard.type('Auto');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.locator('.field')).toHaveText(['Haus', 'Baum', 'Sonne', 'Auto']);
  await press('Nächste Seite');
  await expect(page.locator('.right')).toHaveCount(8);
  expect(points(backend)).toEqual([[4, 4]]);
});

test('errors on a picture are judged touch by touch', async ({ page, logIn, backend }) => {
  await logIn('Teilnehmer');
  await open(page, 'Fehler finden');
  await touch(page, 66, 36);
  await expect(page.getByRole('button', { name: 'Gefundener Fehler' })).toHaveCount(1);
  await touch(page, 10, 10);
  await expect(page.getByRole('button', { name: 'Falsch' })).toHaveCount(1);
  // The miss leaves its own mark but does not move the count of errors found.
  await expect(page.getByText('[1 / 3]')).toBeVisible();

  // By keys: up and to the left from the middle of the picture, to the cow.
  await page.getByRole('button', { name: /^Bild: Fehler/ }).focus();
  // Two steps left, seven up and Enter make ten presses, sent one after the other to the picture
  // that was focused just before.
  for (const key of ['ArrowLeft', 'ArrowLeft', ...Array<string>(7).fill('ArrowUp'), 'Enter']) await page.keyboard.press(key);
  await expect(page.getByText('[2 / 3]')).toBeVisible();

  await turnPage(page);
  await expect(page.getByRole('button', { name: 'Übersehener Fehler' })).toHaveCount(1);
  // A picture that has been judged takes no more touches, so the number of misses stays at one.
  // The click is forced because Playwright would otherwise wait for the picture to become ready
  // for it. This position is in pixels, not in percent.
  await page.getByRole('button', { name: /^Bild: Fehler/ }).click({ position: { x: 20, y: 20 }, force: true });
  await expect(page.getByRole('button', { name: 'Falsch' })).toHaveCount(1);
  await expectAccessible(page);
  // Two errors were found and one was overlooked; the miss takes no point away.
  expect(points(backend)).toEqual([[2, 3]]);
});

test.describe('upright, with a finger', () => {
  test.use({ viewport: { width: 1080, height: 1920 }, hasTouch: true });

  test('tasks on pictures are judged after the last page', async ({ page, logIn, backend }) => {
    await logIn('Teilnehmer');
    await open(page, 'Bilderquiz');
    await word(page, 'Haus').tap();
    await field(page, 0).dblclick(); // a hand that trembles
    // The second press of the double click meets a field that is already filled and must not take
    // the word out again.
    await expect(field(page, 0)).toHaveText('Haus');
    await word(page, 'Auto').tap();
    // Index 2 is the field of the sun, so this answer is kept but earns nothing at the end.
    await field(page, 2).tap();
    // The reload comes right after the tap, so the answer must have been kept without a page being
    // turned.
    await page.reload();
    await expect(field(page, 2)).toHaveText('Auto');
    await turnPage(page);

    await touch(page, 66, 36);
    await touch(page, 10, 10);
    const pins = page.getByRole('button', { name: 'Markierung entfernen' });
    await expect(pins).toHaveCount(2);
    await expect(page.getByText('/ 3]')).toBeHidden(); // it would tell how many were right
    await page.waitForTimeout(350); // touches at once count as one
    await pins.last().tap();
    await expect(pins).toHaveCount(1);
    await touch(page, 48, 75);
    await turnPage(page);
    await expect(page.getByText('3 von 7 Punkten')).toBeVisible();
    // The four labels and three errors make seven. The house gives one point, the car in the field
    // of the sun none, and the two errors that stay marked give two.
    expect(points(backend).at(-1)).toEqual([3, 7]);
  });
});

test.describe('on a phone held sideways', () => {
  test.use({ viewport: { width: 844, height: 390 }, hasTouch: true });

  test('a finger scrolls to the words that find no room, or rests on one and takes it along', async ({ page, logIn }) => {
    await logIn('Teilnehmer');
    await open(page, 'Beschriften');
    await expect(word(page, 'Sonne')).not.toBeInViewport();
    await slide(page, word(page, 'Haus'), word(page, 'Auto'));
    // A ratio of 1 asks for the whole word to be in view, not just an edge of it.
    await expect(word(page, 'Sonne')).toBeInViewport({ ratio: 1 });
    // This differs from the slide above by its rest of 400 milliseconds before moving, which turns
    // scrolling into carrying.
    await slide(page, word(page, 'Sonne'), field(page, 2), { rest: 400 });
    await expect(field(page, 2)).toHaveText('Sonne');
  });
});

test('a missing picture holds nobody', async ({ page, logIn }) => {
  // The route is set before anybody logs in, so no picture can arrive ahead of it.
  await page.route(/files\/pictures\//, (route) => route.abort());
  await logIn('Teilnehmer');
  await open(page, 'Bilderquiz');
  await expect(page.getByText('Das Bild konnte nicht geladen werden.')).toBeVisible();
  await word(page, 'Haus').click();
  await field(page, 0).click();
  await expect(field(page, 0)).toHaveText('Haus');
  await turnPage(page);
  await expect(page.getByText('Was stimmt hier nicht?')).toBeVisible();
  await expect(page.getByRole('button', { name: /^Bild: Fehler/ })).toHaveCount(0);
  await turnPage(page);
  // The one label gives the point. The three errors nobody could look for still count in the total
  // of seven.
  await expect(page.getByText('1 von 7 Punkten')).toBeVisible();
});

test('answers in own words outlast a reload and a lost connection, and reach the teacher once', async ({
  page,
  logIn,
  backend,
  context,
}) => {
  await logIn('Teilnehmer');
  await open(page, 'Erzählen');
  // Locators search anew on each use, so these two also find the fields after the reload and after
  // coming back from the results.
  const [what, who] = [page.getByRole('textbox').first(), page.getByRole('textbox').last()];
  await what.fill('Fußball spielen');
  await who.fill('mein Bruder');

  await page.reload();
  await expect(what).toHaveValue('Fußball spielen');
  await expect(who).toHaveValue('mein Bruder');
  expect(protocols(backend)).toHaveLength(1); // the same visit

  await page.waitForTimeout(1500); // somebody looks at his answers, and what shows the results is fetched
  await context.setOffline(true);
  await turnPage(page);
  await expect(page.getByRole('heading', { name: 'Ergebnisse' })).toBeVisible();
  await context.setOffline(false);
  const answers = () => protocols(backend).flatMap((log) => log.openEndedQuestionTextAnswers);
  // The answers given offline arrive some time after the connection is back, hence the polling.
  // Points of null mean that nobody has graded them yet.
  await expect
    .poll(() => answers().map(({ text, points }) => [text, points]), { timeout: 30_000 })
    .toEqual([
      ['Fußball spielen', null],
      ['mein Bruder', null],
    ]);
  await page.getByRole('button', { name: 'Vorherige Seite' }).click();
  await expect(what).toBeDisabled();
  await turnPage(page);
  // Passing the last page a second time must not hand the answers in again, and the list spans all
  // protocols, so a copy in another one would show up too.
  expect(answers()).toHaveLength(2);

  const teacher = await logInAs(backend, 'Anna Berg');
  // The grades go straight to the backend as the teacher, one point for each of the two answers,
  // which makes two of two.
  for (const { id } of answers()) await teacher.ask('PATCH', `core/open-ended-question/evaluate/${id}`, { points: 1 });
  expect(points(backend).at(-1)).toEqual([2, 2]);
});
