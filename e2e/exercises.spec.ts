/*
 * Solves H5P exercises through the browser, by touch, by keys and with failing requests, and
 * compares what the screen says with the points that reached the protocol. `results` flattens the
 * guesses of the protocols into rows of content id, score and maximum, so a result that arrived
 * twice would show up as a second row. A login has to come first, then `open` walks from tile to
 * tile to the exercise. From there on, turning the page is what hands an answer in.
 */
import type { Page } from '@playwright/test';
import type { Backend } from '../backend/server';
import { expectAccessible } from './support/accessibility';
import { protocols } from './support/protocols';
import { turnPage } from './support/hands';
import { expect, test } from './support/test';

const results = (backend: Backend) =>
  protocols(backend).flatMap(({ h5pTaskGuesses }) =>
    h5pTaskGuesses.map(({ h5pContentId, score, maxScore }) => [h5pContentId, score, maxScore]),
  );
/** At the question before, whose result is still shown. */
async function lookBack(page: Page): Promise<void> {
  // The result is looked for among visible texts only, since other questions may keep theirs in
  // the page unseen. The turn at the end brings the caller back to the question it came from.
  await page.getByRole('button', { name: 'Vorherige Seite' }).tap();
  await expect(page.getByText('Richtig!').filter({ visible: true })).toBeVisible();
  await turnPage(page);
}
const answer = (page: Page, name: string) => page.getByRole('checkbox', { name });

async function open(page: Page, tile: string): Promise<void> {
  // The exact match matters: "Rätsel" is also a part of "Rätsel mit Lösung", and without it the
  // wrong tile could be opened.
  for (const name of ['Lernen', 'Aufgaben', tile]) await page.getByRole('button', { name, exact: true }).first().click();
}

test.describe('by touch', () => {
  // Playwright's `tap` throws in a context without touch, so the tests that tap are grouped under
  // this setting.
  test.use({ hasTouch: true });

  test('an exercise shows its result before the next page, which reaches the protocol once', async ({ page, logIn, backend }) => {
    await logIn('Teilnehmer');
    await open(page, 'Übung');
    // Two clicks would check the box and uncheck it again. The 1 of 1 points below come out only
    // if the answer survives the second click.
    await answer(page, 'Kuh').dblclick(); // a hand that trembles
    await turnPage(page);
    await expect(page.getByText('Richtig!')).toBeVisible();
    // The result travels to the back end on its own, so it is polled for rather than expected at
    // once.
    await expect.poll(() => results(backend)).toEqual([['milk', 1, 1]]);

    await turnPage(page);
    await expect(page.getByRole('heading', { name: 'Ergebnisse' })).toBeVisible();
    await page.getByRole('button', { name: 'Vorherige Seite' }).tap();
    await expect(page.getByText('Richtig!')).toBeVisible();
    // The question has been answered by now. `force` skips Playwright's wait for a target that can
    // be used, so the tap really goes out, and the first answer must stand.
    await answer(page, 'Hund').tap({ force: true });
    await expect(answer(page, 'Kuh')).toBeChecked();
    await turnPage(page);
    await expect(page.getByRole('heading', { name: 'Ergebnisse' })).toBeVisible();
    await turnPage(page);
    await expect(page.getByRole('button', { name: 'Übung', exact: true })).toBeVisible();
    // Going back and turning the page again must not have reported the exercise a second time:
    // there is still one row.
    expect(results(backend)).toEqual([['milk', 1, 1]]);
  });

  test('an exercise of several questions shows each result, and the points at its end', async ({ page, logIn, backend }) => {
    await logIn('Teilnehmer');
    await open(page, 'Rätsel mit Lösung');
    for (const [name, result] of [
      ['Handschuhe', 'Richtig!'],
      ['Im Sommer', 'Leider nicht ganz.'],
      ['Tulpe', 'Richtig!'],
    ]) {
      // Only here does the question before end with "Richtig!", which `lookBack` expects. Before
      // "Tulpe" it would find "Leider nicht ganz." and fail.
      if (name === 'Im Sommer') await lookBack(page);
      await answer(page, name).tap();
      // Each question takes two turns: this one shows the result, the one after the accessibility
      // check moves on.
      await turnPage(page);
      await expect(page.getByText(result).filter({ visible: true })).toBeVisible();
      await expectAccessible(page);
      await turnPage(page);
    }
    await expect(page.getByText('2 von 3 Punkten')).toBeVisible();
    await turnPage(page);
    // Two right answers and a wrong one make 2 of 3, reported as a single row for the whole
    // exercise.
    await expect.poll(() => results(backend)).toEqual([['seasons', 2, 3]]);
  });
});

test('exercises are done by keys, and their answers are there again after steps back and a reload', async ({ page, logIn, backend }) => {
  await logIn('Teilnehmer');
  await open(page, 'Rätsel');
  // Of the same key at once, only the first counts: that is how switches bounce.
  const turn = async (key: string) => {
    // The wait stands before the press, so a turn is also set apart from whatever key came before
    // it.
    await page.waitForTimeout(350);
    await page.keyboard.press(key);
  };
  const choose = async (name: string) => {
    await answer(page, name).focus();
    await page.keyboard.press('Space');
    // Waiting for the check mark keeps the next turn of the page from overtaking the answer.
    await expect(answer(page, name)).toBeChecked();
  };
  await choose('Handschuhe');
  await turn('ArrowRight');
  await choose('Im Sommer');
  await turn('ArrowLeft');
  await expect(answer(page, 'Handschuhe')).toBeChecked();

  // The wait is set up before the steps that cause the saving, because a response that comes
  // earlier would go unnoticed. Reading the saved answers uses the same address, hence the check
  // for POST.
  const saved = page.waitForResponse((response) => response.url().includes('contentUserData') && response.request().method() === 'POST');
  await turn('ArrowRight');
  // This takes the place of "Im Sommer", which is wrong; otherwise the 3 of 3 points below could
  // not come out.
  await choose('Im Herbst');
  await saved;
  // Reloading before the answer is stored could cut the request off, so `saved` is awaited first.
  await page.reload();
  await expect(answer(page, 'Handschuhe')).toBeChecked();
  await turn('ArrowRight');
  await expect(answer(page, 'Im Herbst')).toBeChecked();
  // One turn per question is enough here, as this exercise shows no results in between.
  await turn('ArrowRight');
  await choose('Tulpe');
  await turn('ArrowRight');

  await choose('Apfel');
  await turn('ArrowRight');
  await expect(page.getByRole('heading', { name: 'Ergebnisse' })).toBeVisible();
  // The tile holds two exercises, and each gets its own row, in the order in which they were done.
  // "Apfel" alone earns 1 of 2.
  expect(results(backend)).toEqual([
    ['seasons', 3, 3],
    ['fruits', 1, 2],
  ]);
});

test('an exercise whose service stumbles says so, can be tried again, loses no result and holds nobody', async ({
  page,
  logIn,
  backend,
}) => {
  await logIn('Teilnehmer');
  // Without this script the exercise can't start. The block is lifted before the second try, which
  // would fail like the first otherwise.
  await page.route('**/frame.bundle.js', (route) => route.abort());
  await open(page, 'Übung');
  await expect(page.getByText('Die Übung kann gerade nicht gezeigt werden.')).toBeVisible();
  await page.unroute('**/frame.bundle.js');
  await page.getByRole('button', { name: 'Nochmal versuchen' }).click();
  // The request that reports the end of an exercise fails from here on, and the points must reach
  // the protocol all the same.
  await page.route('**/finishedData**', (route) => route.abort());
  await answer(page, 'Kuh').click();
  await turnPage(page);
  await expect.poll(() => results(backend)).toEqual([['milk', 1, 1]]);

  await page.goto('/menu');
  await page.route('**/h5p/**', (route) => route.abort());
  await open(page, 'Übung');
  await expect(page.getByText('Die Übung kann gerade nicht gezeigt werden.')).toBeVisible();
  // A turn of the page leads past the broken exercise to the results, and the visit adds no row to
  // the one from before.
  await turnPage(page);
  await expect(page.getByRole('heading', { name: 'Ergebnisse' })).toBeVisible();
  expect(results(backend)).toHaveLength(1);
});
