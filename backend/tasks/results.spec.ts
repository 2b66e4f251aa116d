/*
 * Checks over HTTP that the points a protocol stores equal those that the application works out
 * from the same answers. One person takes the quiz; another reads the protocol through the
 * application's services, grades the open answers and reads again. The steps build on each other:
 * grading needs the answer ids of the first reading, the refused grading needs an accepted one
 * before it, and the content is removed last. The import of servicesOf stands first because it
 * loads the Angular compiler for the imports after it.
 */
import { servicesOf } from '../testing/app-services';
import { firstValueFrom } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { OpenEndedQuestionAnswerService } from '../../app/core/resources/tasks/open-ended-question-answer.service';
import type { CompositionContentRecord } from '../../app/model/mappers/records/composition-content.record';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import type { PanelRecord } from '../../app/model/mappers/records/panel.record';
import { fromTaskResultDto } from '../../app/model/mappers/task-result.mapper';
import { resultsOf } from '../../app/tasks/results/results';
import { ResultsLoader } from '../../app/users/participant-logs/results-loader';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';

/**
 * Started once for the whole file. The test changes its store, so a further test here would meet
 * the answers, the grades and the gap left by the removed content.
 */
const backend = await startTestBackend();
const oskar = await logIn(backend, 'Oskar Lindner');

/** Answers each task of the example world's large quiz, some rightly. */
async function takeQuiz(): Promise<number> {
  // Stops at the first refused request, so that a lost answer shows here and not only later as a
  // wrong sum.
  const post = async (path: string, body: object) => {
    const answer = await oskar.ask('POST', `core/${path}`, body);
    expect(answer.status).toBeLessThan(300);
    return answer.body;
  };
  const panelId = backend.store
    .records<PanelRecord>('panels')
    .all()
    .find(({ name }) => name === 'Großes Quiz')!.id;
  const pages = (await oskar.ask('GET', `core/panels/${panelId}/pagecontents`)).body as {
    layoutContent: { cells: { content: CompositionContentRecord }[] };
  }[];
  // The protocol has to exist before the first answer, since each answer names it by panelLogId.
  const { id: panelLogId } = (await post('panel-logs', { panelId })) as PanelLogRecord;
  for (const { layoutContent } of pages) {
    // Protocols counts attainable points from the first cell only, so the tasks are taken from
    // there too.
    const content = layoutContent.cells[0]!.content;
    const answer = { contentId: content.id, panelLogId };
    const { orderingTaskContent, categoryAssignmentTaskContent, labelingTaskContent, h5pTaskContent, openEndedQuestionContent } = content;
    if (content.multipleChoiceContent) await post('multiple-choice/guesses', { ...answer, answers: [1] });
    if (orderingTaskContent) {
      const order = orderingTaskContent.entriesToOrder.map(({ id }) => id);
      // Places 0, 1 and 3 change, while the entry at place 2 stays where it was. This needs four
      // entries; with fewer, an undefined id would get into the order.
      await post('ordering-task/guesses', { ...answer, order: [order[1], order[3], order[2], order[0]] });
    }
    if (categoryAssignmentTaskContent) {
      const assignments = categoryAssignmentTaskContent.items.map(({ id: taskItemId }) => ({ taskItemId, categoryIndex: 1 }));
      await post('category-assignment-task/guesses', { ...answer, assignments });
    }
    if (labelingTaskContent) {
      // A fourth label and those after it get an empty text.
      const answers = labelingTaskContent.labels.map(({ id: labelId }, index) => ({
        labelId,
        text: ['HAUS', 'Baum', 'Mond'][index] ?? '',
      }));
      await post('labeling-task/guesses', { ...answer, answers });
    }
    if (content.spotTheErrorsTaskContent) {
      const errorPositions = [
        { posX: 65, posY: 30 },
        { posX: 5, posY: 5 },
      ];
      await post('spot-the-errors-task/guesses/multiple', { guesses: [{ ...answer, errorPositions }] });
    }
    if (h5pTaskContent) {
      const { h5pContentId, library } = h5pTaskContent;
      await post('h5p-task/guesses', { ...answer, h5pContentId, library, score: 1, maxScore: 1, taskId: 'any' });
    }
    if (openEndedQuestionContent) {
      const answers = openEndedQuestionContent.questions.map(({ id: questionGuid }) => ({ ...answer, questionGuid, text: 'Fußball' }));
      await post('open-ended-question/guesses/multiple', answers);
    }
  }
  return panelLogId;
}

it('staff see the same points as the protocol holds, before and after open answers are graded', async () => {
  // Answers that are being written survive a reload; here nobody writes.
  vi.stubGlobal('sessionStorage', { getItem: () => null, removeItem: () => undefined });
  const id = await takeQuiz();
  const karim = await logIn(backend, 'Karim Yilmaz');
  const services = await servicesOf(backend, karim);
  const readResults = async () => {
    const log = fromTaskResultDto((await karim.ask('GET', `core/panel-logs/${id}`)).body as PanelLogRecord);
    const { tasks, missing } = await firstValueFrom(services.get(ResultsLoader).load(log));
    // Both lists keep the order of the tasks, so records[n] belongs to contents[n].
    const [contents, records] = [tasks.map(({ content }) => content), tasks.map((task) => task.records)];
    const results = resultsOf(contents, records, log.openEndedQuestionTextAnswers, log.totalPoints);
    // Runs at each reading, so both sums are compared before and after grading, beside the fixed
    // numbers expected below.
    expect(results).toMatchObject({ gainedPoints: log.gainedPoints, totalPoints: log.totalPoints });
    return { log, missing, points: results.gainedPoints, classes: results.tasks.map(({ result }) => result) };
  };

  const { log, ...results } = await readResults();
  const judged = ['correct', 'wrong', 'wrong', 'wrong', 'wrong', 'correct'];
  // The seventh class is undefined as long as the open answers have no grade.
  expect(results).toEqual({ missing: 0, points: 8, classes: [...judged, undefined] });

  // The index serves as the grade: two answers get 0 and 1, which lifts the 8 points to 9.
  const evaluations = log.openEndedQuestionTextAnswers.map((answer, index) => ({ id: answer.id, points: index }));
  await firstValueFrom(services.get(OpenEndedQuestionAnswerService).evaluateMultiple(evaluations));
  expect(await readResults()).toMatchObject({ missing: 0, points: 9, classes: [...judged, 'half-correct'] });
  // A colleague who has opened the answers before.
  const late = evaluations.map(({ id }) => ({ id, points: 0 }));
  // The first answer already has 0, so sending 0 again is no conflict. The second has 1, and once
  // a task is fully graded a different number is refused with 409.
  await expect(firstValueFrom(services.get(OpenEndedQuestionAnswerService).evaluateMultiple(late))).rejects.toMatchObject({ status: 409 });

  // Somebody has removed a page since.
  backend.store.records('contents').remove(log.multipleChoiceGuesses[0]!.contentReferenceId);
  // The log from the first reading still names the removed content, and the loader has to count it
  // as missing instead of failing.
  const { missing } = await firstValueFrom(services.get(ResultsLoader).load(log));
  expect(missing).toBe(1);
});
