/*
 * Answers surveys, a quiz and an exercise as different people, lets them leave in different ways,
 * and reads the backend's store to see what was counted. The helpers find tiles, answers and
 * buttons by their German labels; the tests then compare stored choices, which are zero-based
 * positions in the list of answers. Browser and backend run side by side, so a check either polls
 * or comes after a visible sign that the saving is over.
 */
import type { Page } from '@playwright/test';
import type { SurveyAnswerRecord, SurveyRecord } from '../app/model/mappers/records/survey.record';
import { issueCard } from '../backend/people/login-cards';
import type { Person } from '../backend/people/people';
import type { Backend } from '../backend/server';
import { surveyIds } from '../backend/world/surveys';
import { turnPage } from './support/hands';
import { protocols } from './support/protocols';
import { expect, test } from './support/test';

const option = (page: Page, name: string) => page.getByRole('checkbox', { name, exact: true });

/**
 * Has to start where the button "Lernen" can be reached. Each click waits for its button, so the
 * steps need no pauses between them; first() picks one where several buttons bear the same name,
 * which Playwright would otherwise refuse.
 */
async function open(page: Page, tile: string): Promise<void> {
  for (const name of ['Lernen', 'Aufgaben', tile]) await page.getByRole('button', { name, exact: true }).first().click();
}

async function press(page: Page, name: string): Promise<void> {
  await page.waitForTimeout(350);
  // Without exact, part of the label is enough, unlike in open().
  await page.getByRole('button', { name }).click();
}

/**
 * Returns once the thanks are on screen, so a caller knows that the question lies one page back.
 */
async function answerSurvey(page: Page, answer: string): Promise<void> {
  await open(page, 'Was essen wir am Freitag?');
  await option(page, answer).click();
  await turnPage(page);
  await expect(page.getByText('Danke!')).toBeVisible();
}

/** The places of the chosen meals. */
const meals = (backend: Backend) =>
  backend.store
    .records<SurveyAnswerRecord & { surveyId: number }>('survey answers')
    .where('surveyId', surveyIds.meal)
    .map(({ answerInformation }) => answerInformation[0]?.answerIndices);

/**
 * The first name must exist among the people: the exclamation mark quiets the type checker and
 * checks nothing at run time. With several namesakes the first record wins.
 */
const cardOf = (backend: Backend, firstName: string) =>
  issueCard(backend, backend.store.records<Person>('people').where('firstName', firstName)[0]!);

test('an answered survey counts once, as it was corrected last, whoever looks back and leaves', async ({ page, logIn, backend }) => {
  await logIn('Teilnehmer');
  await answerSurvey(page, 'Pizza');
  // The outer list has one entry per stored answer, the inner one the chosen places: Pizza is
  // place 0. A second record would give [[0], [0]] and fail.
  await expect.poll(() => meals(backend)).toEqual([[0]]); // he may close the tab now
  await press(page, 'Vorherige Seite');
  await option(page, 'Fisch').click();
  await press(page, 'Wiedergabe beenden');
  // Fisch is place 3. It replaces the 0 in the same record, so the outer list still has one entry.
  await expect.poll(() => meals(backend)).toEqual([[3]]);

  backend.store.records<SurveyRecord>('surveys').change(surveyIds.meal, { canEditOldAnswers: true });
  // Loading the app anew drops what the page held in memory before the ticked Fisch is expected.
  await page.goto('/menu');
  await open(page, 'Was essen wir am Freitag?');
  await expect(option(page, 'Fisch')).toBeChecked();
  await option(page, 'Pizza').click();
  await press(page, 'Wiedergabe beenden');
  await expect.poll(() => meals(backend)).toEqual([[0]]);
});

test('what somebody has answered counts when the next one shows his card, and only that', async ({ page, context, backend }) => {
  await page.goto(cardOf(backend, 'Tom'));
  await open(page, 'Quiz');
  await option(page, 'Hund').click();
  await turnPage(page, 2);
  // Tom sees this later task but leaves it alone, so the check below can tell seen from answered.
  await expect(page.getByText('Im Wasser')).toBeVisible();
  // A tab in the same context shares cookies and local storage with Tom's, so Mia's login meets
  // his. A context of her own would keep the two apart.
  const nextTab = await context.newPage();
  await nextTab.goto(cardOf(backend, 'Mia'));
  await expect(page).toHaveURL(/\/login\//);
  // This reads the store once, without polling, so it has to follow the move to the login page.
  // The list must hold exactly one protocol, while fields not named here may have any value.
  expect(protocols(backend)).toMatchObject([
    { status: 'ended', multipleChoiceGuesses: [{ answers: [1] }], orderingTaskGuesses: [], categoryAssignmentTaskGuesses: [] },
  ]);
  await expect(nextTab.getByRole('button', { name: 'Lernen' })).toBeVisible();
});

test.describe('with logins that soon run out', () => {
  test.use({ backendSettings: { tokenLifetime: 8 } });

  test('without a network a participant keeps his page after his time; then his answers count, and he is logged out', async ({
    page,
    context,
    backend,
  }) => {
    const people = backend.store.records<Person>('people');
    people.change(people.where('firstName', 'Tom')[0]!.id, { timeOut: 5 });
    await page.goto(cardOf(backend, 'Tom'));
    await open(page, 'Was essen wir am Freitag?');
    await option(page, 'Fisch').click();
    // The network goes before the page is turned, so the thanks have to appear without the
    // server's help.
    await context.setOffline(true);
    await turnPage(page);
    await page.waitForTimeout(12_000);
    await expect(page.getByText('Danke!')).toBeVisible();
    const tokens = backend.store.records<{ id: string }>('identity RefreshToken');
    // With the refresh tokens gone, he can't renew his login when the network returns; his answers
    // have to arrive all the same.
    for (const { id } of tokens.all()) tokens.remove(id);
    await context.setOffline(false);
    await expect(page).toHaveURL(/\/login\//, { timeout: 60_000 });
    // No polling here: once he stands at the login page, the answer must already be stored.
    expect(meals(backend)).toEqual([[3]]);
  });
});

test('right answers in an exercise count without a last step forward', async ({ page, logIn, backend }) => {
  // One entry per protocol, and in it a pair of score and maximum per exercise: [[[3, 3]]] is one
  // protocol with one exercise, 3 of 3 points.
  const results = () => protocols(backend).map(({ h5pTaskGuesses }) => h5pTaskGuesses.map(({ score, maxScore }) => [score, maxScore]));
  await logIn('Teilnehmer');
  await open(page, 'Rätsel mit Lösung');
  for (const name of ['Handschuhe', 'Im Herbst', 'Tulpe']) {
    await option(page, name).click();
    await turnPage(page);
    await expect(page.getByText('Richtig!').filter({ visible: true })).toBeVisible();
    // The first turn shows the verdict, the second leads to the next question. After Tulpe the
    // second is left out, which is the case under test.
    if (name !== 'Tulpe') await turnPage(page);
  }
  await press(page, 'Wiedergabe beenden');
  await expect.poll(results).toEqual([[[3, 3]]]);

  await page.getByRole('button', { name: 'Übung', exact: true }).click();
  await expect(option(page, 'Kuh')).toBeVisible();
  await page.goBack(); // he has only looked
  await page.getByRole('button', { name: 'Übung', exact: true }).click();
  await option(page, 'Kuh').click();
  await page.goBack();
  // The visit without an answer leaves a protocol with no guesses, hence the empty list in the
  // middle; the last visit adds 1 of 1.
  await expect.poll(results).toEqual([[[3, 3]], [], [[1, 1]]]);
});
