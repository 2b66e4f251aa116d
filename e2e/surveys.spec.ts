/*
 * Answers surveys the way participants do, by touch, double click and keyboard, and compares what
 * the page shows with what the back end has stored. `open` leads from the menu to a survey,
 * `turnPage` moves through it, and a record is expected after the page with "Danke!" has been
 * turned as well. Answers are therefore counted by polling, except where none may have arrived
 * yet.
 */
import type { Page } from '@playwright/test';
import type { SurveyAnswerRecord, SurveyRecord } from '../app/model/mappers/records/survey.record';
import { surveyIds } from '../backend/world/surveys';
import { turnPage } from './support/hands';
import { expect, test } from './support/test';
import type { Backend } from '../backend/server';

/**
 * The example world brings answers to one survey along. Leaving them out makes the count start at
 * 0.
 */
const storedAnswers = (backend: Backend) =>
  backend.store
    .records<SurveyAnswerRecord & { surveyId: number }>('survey answers')
    .all()
    .filter(({ surveyId }) => surveyId !== surveyIds.feast);
const next = (page: Page) => page.getByRole('button', { name: 'Nächste Seite' });

async function open(page: Page, tile: string): Promise<void> {
  for (const name of ['Lernen', 'Aufgaben', tile]) await page.getByRole('button', { name }).first().click();
}

test.describe('a survey on a page', () => {
  test.use({ hasTouch: true });

  test('asks on according to the answers, survives a reload, and keeps one record', async ({ page, logIn, backend }) => {
    const surveys = backend.store.records<Pick<SurveyRecord, 'id' | 'questions'>>('surveys');
    const { questions } = surveys.get(surveyIds.day)!;
    // Takes the sound from the answers of the fourth question before anybody logs in, so that the
    // page loads them without it. The tap on the text "Ja" further down depends on this.
    for (const { content } of questions[3]!.answerOptions) content.audioContent = undefined;
    surveys.change(surveyIds.day, { questions });
    await logIn('Teilnehmer');
    await open(page, 'Wie war dein Tag?');
    const option = (name: string) => page.getByRole('checkbox', { name, exact: true });

    await expect(option('Schlecht')).toBeVisible(); // the arrow says nothing before its question is there
    await expect(next(page)).toBeDisabled();
    // An ordinary tap would wait for the button to become enabled. `force` skips that wait, so the
    // touch lands on the disabled arrow and brings up the hint.
    await next(page).tap({ force: true });
    await expect(page.getByText('Wähle zuerst eine Antwort.')).toBeAttached();
    await option('Schlecht').tap();
    await turnPage(page);
    await option('Es war laut').tap();

    await page.reload();
    await expect(option('Schlecht')).toBeChecked();
    await turnPage(page);
    await expect(option('Es war laut')).toBeChecked();
    // Words of one's own count as an answer and push out the one chosen before. They are stored
    // under index 3 together with the text.
    await page.getByRole('textbox', { name: 'Etwas anderes:' }).fill('Der Bagger');
    await expect(option('Es war laut')).not.toBeChecked();
    await turnPage(page);
    await page.getByText('Ja', { exact: true }).tap(); // has nothing to say, so it is chosen
    await expect(option('Ja')).toBeChecked();

    await turnPage(page);
    await expect(page.getByText('Danke!')).toBeVisible();
    await turnPage(page);
    await expect.poll(() => storedAnswers(backend).length).toBe(1);
    // "Schlecht" is answer 2 of question 0 and leads past question 1, which leaves no entry. The
    // indices count from 0.
    expect(storedAnswers(backend)[0]).toMatchObject({
      surveyId: surveyIds.day,
      answerInformation: [
        { questionIndex: 0, answerIndices: [2] },
        { questionIndex: 2, answerIndices: [3], texts: [{ text: 'Der Bagger', index: 3 }] },
        { questionIndex: 3, answerIndices: [0] },
      ],
    });
  });
});

test.describe('a survey on a phone held sideways', () => {
  test.use({ viewport: { width: 844, height: 390 }, hasTouch: true });

  test('shows every answer large enough, and takes two quick touches for one', async ({ page, logIn }) => {
    await logIn('Teilnehmer');
    await open(page, 'Was essen wir am Freitag?');
    const option = (name: string) => page.getByRole('checkbox', { name, exact: true });
    await expect(option('Pizza')).toBeInViewport({ ratio: 1 });
    await expect(option('Fisch')).toBeInViewport({ ratio: 1 });
    expect((await page.getByText('Fisch', { exact: true }).boundingBox())!.height).toBeGreaterThan(20);
    // If every touch switched the answer over, the second would take back the first and leave the
    // box empty.
    await option('Fisch').dblclick();
    await expect(option('Fisch')).toBeChecked();
  });
});

test('a survey can be answered by keys, once, and reaches the service when the network is back', async ({
  page,
  logIn,
  backend,
  context,
}) => {
  await logIn('Teilnehmer');
  await open(page, 'Was essen wir am Freitag?');
  const pizza = page.getByRole('checkbox', { name: 'Pizza' });
  await expect(pizza).toBeVisible();
  await page.keyboard.press('ArrowRight'); // the question waits for its answer
  await pizza.focus();
  await page.keyboard.press('Space');
  await expect(pizza).toBeChecked();
  await context.setOffline(true);
  await turnPage(page);
  await expect(page.getByText('Danke!')).toBeVisible();
  await turnPage(page);
  // The survey has been left without a network, so the participant isn't held up. Nothing may have
  // reached the store by now.
  await expect(page.getByText('Danke!')).toBeHidden();
  expect(storedAnswers(backend)).toHaveLength(0);
  await context.setOffline(false);
  // No step on the page sets off the sending, so it gets more time than usual.
  await expect.poll(() => storedAnswers(backend).length, { timeout: 30_000 }).toBe(1);

  // Loads the app afresh. The answer is still shown but can't be changed, and the pages can still
  // be turned.
  await page.goto('/menu');
  await open(page, 'Was essen wir am Freitag?');
  await expect(pizza).toBeChecked();
  await expect(pizza).toHaveAttribute('aria-disabled', 'true');
  await turnPage(page);
  await expect(page.getByText('Danke!')).toBeVisible();
});
