/*
 * Follows the same quiz from the answers of several people to the figures that are told about it:
 * on the result page, in the learning path, in the survey evaluation, in the protocol table and in
 * its CSV and PDF. `fillQuiz` writes the quiz, a path of two units and their allocations straight
 * into the store, so it has to run before anybody logs in. The second test takes the network away
 * at the last question and expects the same figures later.
 */
import { readFile } from 'node:fs/promises';
import type { Download, Page } from '@playwright/test';
import type { LearningPathRequest } from '../app/model/mappers/records/learning-path.record';
import { knownGrids } from '../backend/boards/boards';
import { createdBy } from '../backend/boards/history';
import { LearningPaths } from '../backend/learning/learning-paths';
import type { Backend } from '../backend/server';
import { personId } from '../backend/world/people';
import { surveyIds } from '../backend/world/surveys';
import { choose } from '../backend/world/task-pages';
import { BoardFiller, maker } from '../backend/world/tiles';
import { readPdf } from './support/documents';
import { turnPage } from './support/hands';
import { protocols } from './support/protocols';
import { expect, test } from './support/test';

/** A survey, two questions and an end, between pages that aren't shown today. It opens the next unit of a learning path. */
function fillQuiz({ store }: Backend): { quiz: number; path: number } {
  // The first option is the right one, and each question is worth a point, so the quiz has 2
  // points in all.
  const question = (text: string) => choose({ text }, [{ text: 'Stimmt', correct: true }, { text: 'Falsch' }]);
  // The ids of the panels come in the order of the tiles. The defaults of 0 only satisfy the type
  // checker, for which an array may be shorter.
  const [quiz = 0, after = 0] = new BoardFiller(store).fill(knownGrids.learning, [
    {
      name: 'Wochenquiz',
      place: [5, 0],
      settings: () => ({ logActivity: true }),
      pages: [
        { ...question('Was war gestern?'), displayTime: 'UNTIL:2020-01-01' },
        { content: () => ({ surveyContent: { surveyId: surveyIds.meal, name: 'Quiz' } }) },
        question('Wasser ist nass.'),
        question('Feuer ist heiß.'),
        { text: 'Morgen geht es weiter.', displayTime: 'AFTER:2099-01-01' },
        { text: 'Danke!' },
      ],
    },
    { name: 'Danach', place: [5, 1], pages: [{ text: 'Weiter' }] },
  ]);
  const learningPaths = new LearningPaths(store);
  // The ids are negative placeholders that tie the request together: the event of unit -1 names -2
  // as its target, so both must match the list below. The condition asks for at least 100 percent,
  // which 2 of 2 points reach and 1 of 2 don't.
  const unit = (id: number, name: string, panelId: number): LearningPathRequest['units'][number] => ({
    ...{ id, name, referenceId: String(panelId), referenceType: 'panel', displayMeta: { x: 0, y: 0 } },
    events: id === -1 ? [{ eventType: 'unit-unlock', targetId: -2, conditions: [{ conditionType: 'test-pass', comparator: 'gte', percentage: 100 }] }] : [], // prettier-ignore
  });
  const units = [unit(-1, 'Wochenquiz', quiz), unit(-2, 'Danach', after)];
  const request = { name: 'Woche', description: '', categories: [], completion: { x: 0, y: 0 }, actions: [], units };
  // The meta data are borrowed from path 1, which must be in the store already. `id: 7` stands
  // after the spread and so wins over whatever id the request brought.
  const { meta } = learningPaths.paths.get(1)!;
  const { id: path } = learningPaths.paths.put({ ...learningPaths.fromRequest(request), id: 7, isDeleted: false, meta });
  // Persons 101 and 102 get the path as allocations 70 and 71. Both point at row 5, column 0,
  // where the quiz has its tile.
  for (const [index, studentGuid] of [101, 102].map(personId).entries())
    learningPaths.allocations.put({ ...{ id: 70 + index, gridId: 1, row: 5, column: 0, learningPathId: path, studentGuid }, meta: createdBy(maker) }); // prettier-ignore
  return { quiz, path };
}

const option = (page: Page, name: string) => page.getByRole('checkbox', { name, exact: true });

test('what three people answered is told the same on every screen, in the spreadsheet and in the protocol', async ({
  backend,
  logInElsewhere,
  page: teacher,
  logIn,
}) => {
  // Three people go through the quiz one after another, so the test gets three times the usual
  // time.
  test.slow();
  const { path } = fillQuiz(backend);
  // Walks through a whole quiz: the meal of the survey, the two questions, the page of thanks and
  // one turn beyond it. The pages for 2020 and 2099 aren't shown, so the first question follows
  // right after the survey. `answers` must hold one name per question, in their order.
  const answerAll = async (page: Page, meal: string, ...answers: string[]) => {
    await page.locator('learningpath-board').getByRole('button', { name: /^Wochenquiz/ }).click(); // prettier-ignore
    await option(page, meal).click();
    await turnPage(page);
    for (const [place, text] of ['Wasser ist nass.', 'Feuer ist heiß.'].entries()) {
      await expect(page.getByText(text)).toBeVisible();
      await option(page, answers[place]!).click();
      // Place 0 is the first question, so the reload happens once, right after it has been
      // answered.
      if (!place) await page.reload(); // the visit goes on
      // After the reload the quiz may stand at the question or at its start. `isVisible` doesn't
      // wait, so this line first waits until one of the two is there. From the start, one turn
      // leads back to the question.
      await expect(page.getByText(text).or(option(page, meal))).toBeVisible();
      if (await option(page, meal).isVisible()) await turnPage(page);
      // The answer must have outlived the reload before the page is turned.
      await expect(option(page, answers[place]!)).toBeChecked();
      await turnPage(page);
    }
    await expect(page.getByText('Danke!')).toBeVisible();
    await turnPage(page);
  };

  const tom = await logInElsewhere('Tom Krause', `/learning-path/show/${path}`);
  await answerAll(tom, 'Pizza', 'Stimmt', 'Stimmt');
  await expect(tom.getByText('Du hast 2 von 2 Punkten erreicht')).toBeVisible();
  // He looks back at what he has answered.
  for (let steps = 0; steps < 4; steps++) {
    // The pause sets the presses apart so that each of them counts. Four steps lead from the
    // result over the thanks and both questions to the survey, and `turnPage(tom, 4)` goes the
    // same way forward.
    await tom.waitForTimeout(350);
    await tom.getByRole('button', { name: 'Vorherige Seite' }).click();
  }
  await expect(option(tom, 'Pizza')).toBeChecked();
  await turnPage(tom, 4);
  await expect(tom.getByText('Du hast 2 von 2 Punkten erreicht')).toBeVisible();
  await tom.getByRole('button', { name: 'Wiedergabe beenden' }).click();
  // With 100 percent the condition is met, so nothing covers the second unit any more.
  await expect(tom.locator('learningpath-learning-unit-condition-overlay')).toHaveCount(0);
  await expect(tom.getByText('100%')).toBeVisible();

  const mia = await logInElsewhere('Mia Wolf', `/learning-path/show/${path}`);
  await answerAll(mia, 'Suppe', 'Stimmt', 'Falsch');
  await expect(mia.getByText('Du hast 1 von 2 Punkten erreicht')).toBeVisible();
  await mia.getByRole('button', { name: 'Wiedergabe beenden' }).click();
  // 1 of 2 points are 50 percent, less than the 100 asked for, so the second unit stays covered.
  await expect(mia.locator('learningpath-learning-unit-condition-overlay')).toHaveCount(1);

  // Aylin reads "Danke!" and leaves.
  const aylin = await logInElsewhere('Aylin Demir', '/menu/1');
  // She has no allocation of the path and answers the same survey from a tile on the boards. Hers
  // is the third answer.
  for (const name of ['Lernen', 'Aufgaben', 'Was essen wir am Freitag?']) await aylin.getByRole('button', { name }).first().click();
  await option(aylin, 'Pizza').click();
  await turnPage(aylin);
  await expect(aylin.getByText('Danke!')).toBeVisible();
  await aylin.getByRole('button', { name: 'Wiedergabe beenden' }).click();

  // Only the visits to the quiz are logged: 2 of 2 points give 100, 1 of 2 give 50. The visit to
  // the survey tile adds no row.
  await expect
    .poll(() => protocols(backend).map(({ status, result, totalPoints }) => [status, result, totalPoints]))
    .toEqual([
      ['ended', 100, 2],
      ['ended', 50, 2],
    ]);

  await logIn('Bildungsbegleiter', `/survey-evaluation/${surveyIds.meal}`);
  // One answer per person. The reloads and the look back must not have added more.
  await expect(teacher.getByRole('heading', { name: /\(3 Antworten\)/ })).toBeVisible();
  await teacher.goto('/user-management');
  await teacher.getByRole('tab', { name: 'Teilnehmerprotokolle' }).click();
  const row = (name: string) => teacher.getByRole('row').filter({ hasText: 'Wochenquiz' }).filter({ hasText: name });
  await expect(row('Tom Krause')).toHaveCount(1);
  await expect(row('Tom Krause')).toContainText('100%');
  await expect(row('Mia Wolf')).toContainText('50%');
  const take = async (entry: string): Promise<Download> => {
    // The wait for the download is started, but not awaited, before the clicks. Awaiting it here
    // would block for ever, and starting it after them could come too late.
    const download = teacher.waitForEvent('download');
    await row('Mia Wolf').click({ button: 'right' });
    await teacher.getByRole('menuitem', { name: entry }).click();
    return download;
  };
  // `path` resolves when the download is complete. The dot doesn't match a line break, so name,
  // state and result must stand in the same line of the table.
  expect(await readFile(await (await take('Übersicht (CSV)')).path(), 'utf8')).toMatch(/Wochenquiz;.*;Beendet;Wolf_Mia;50%/);
  // The text taken from a PDF can break between a label and its value, hence the loose white
  // space.
  expect((await readPdf(await take('Teilnehmerprotokoll (PDF)'))).text).toMatch(/Ergebnis\s+50%\s+Punktzahl\s+1\/2/);
});

test('who passes the last page without a network has passed everywhere, though the application is loaded anew meanwhile', async ({
  backend,
  page,
  logIn,
}) => {
  const { path } = fillQuiz(backend);
  await logIn('Tom Krause', `/learning-path/show/${path}`);
  await page.locator('learningpath-board').getByRole('button', { name: /^Wochenquiz/ }).click(); // prettier-ignore
  await option(page, 'Pizza').click();
  await turnPage(page);
  await option(page, 'Stimmt').click();
  await turnPage(page);
  await expect(page.getByText('Feuer ist heiß.')).toBeVisible();
  await option(page, 'Stimmt').click();

  let isAway = true;
  // A flag decides for each request whether it fails, so the network can return at an exact moment
  // without the route being removed.
  await page.route(/guesses|progress\/page/, (route) => (isAway ? route.abort() : route.fallback()));
  await turnPage(page);
  // The pages go on without the network; only the result has to wait.
  await expect(page.getByText('Danke!')).toBeVisible();
  await turnPage(page);
  await expect(page.getByText('Das Ergebnis kommt später.').first()).toBeVisible();
  // The event comes when the reloaded page takes over. What the old page still sends on its way
  // out therefore fails, and what the new one sends gets through.
  page.on('framenavigated', () => (isAway = false));
  await page.reload();
  await expect(option(page, 'Pizza')).toBeVisible();
  await page.getByRole('button', { name: 'Wiedergabe beenden' }).click();
  // The last answer could not be sent when it was given. 100 percent means that it was kept over
  // the reload and delivered afterwards.
  await expect.poll(() => protocols(backend).map(({ status, result }) => [status, result])).toEqual([['ended', 100]]);
  await expect(page.locator('learningpath-learning-unit-condition-overlay')).toHaveCount(0);
  await expect(page.getByText('100%')).toBeVisible();
});
