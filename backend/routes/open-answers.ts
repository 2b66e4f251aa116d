/*
 * Takes in written answers, lists them for those who evaluate and stores the points given. Sending
 * and evaluating both end in the same check: once a panel log has no answer without points, it
 * counts for learning progress and the participant's actions are carried out.
 */
import type { FastifyInstance } from 'fastify';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { carryOutActions } from '../learning/learning-actions';
import { LearningProgress } from '../learning/learning-progress';
import type { Services } from '../server';
import { type Numbered, fields, numbered } from '../store/schema';
import { OpenAnswers, type SentAnswer } from '../tasks/open-answers';

/** Answers in people's own words, which teachers evaluate. */
export function openAnswerRoutes(core: FastifyInstance, { store }: Services): void {
  const answers = new OpenAnswers(store);
  const countForPaths = (log: PanelLogRecord) => {
    // Looks for null and undefined alike, while 0 is a valid result. A single answer without
    // points holds back the whole log.
    if (log.openEndedQuestionTextAnswers.some(({ points }) => points == null)) return;
    new LearningProgress(store).evaluate(log);
    carryOutActions(store, log.participantId);
  };
  const sent = fields({ questionGuid: 'string', panelLogId: 'integer', contentId: 'integer', text: 'string' });

  core.post<{ Body: SentAnswer[] }>(
    '/open-ended-question/guesses/multiple',
    { schema: { body: { type: 'array', items: sent } } },
    async ({ body, asker }, reply) => {
      // Keyed by log, so that each is counted once, in the state after its last answer: two
      // answers for log 5 and one for log 6 give two logs. Counting starts only when all answers
      // are stored.
      const logs = store.transaction(() => new Map(body.map((answer) => [answer.panelLogId, answers.add(answer, asker)])));
      for (const log of logs.values()) countForPaths(log); // nobody needs to read empty answers
      return reply.code(204).send();
    },
  );
  core.get('/open-ended-question/guesses', async ({ asker }) => answers.of(asker).map((data) => ({ data })));
  core.patch<Numbered & { Body: { points: number } }>(
    '/open-ended-question/evaluate/:id',
    { schema: { ...numbered, body: fields({ points: 'number' }) } },
    async ({ params, body }, reply) => {
      countForPaths(answers.evaluate(params.id, body.points));
      return reply.code(204).send();
    },
  );
}
