/*
 * Gives each task rule a route for one answer and one for several, both of which use the same
 * judge function. An answer goes to the protocols first, which yield the solution to send, and its
 * points then go to the learning progress of the session.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { LearningProgress } from '../learning/learning-progress';
import type { Services } from '../server';
import { fields } from '../store/schema';
import { Protocols } from '../tasks/protocols';
import type { Answer } from '../tasks/task-rule';
import { taskRules } from '../tasks/task-rules';
import { sessionKey } from './learning-progress';

/** Judges answers to tasks, with or without a protocol to keep them in. */
export function taskGuessRoutes(core: FastifyInstance, { store }: Services): void {
  const protocols = new Protocols(store);

  for (const rule of taskRules) {
    const answer = fields({ contentId: 'integer', panelLogId: 'integer', ...rule.fields });
    const judge = (body: Answer, { asker, headers }: FastifyRequest) => {
      const solution = protocols.judge(rule, body, asker);
      // Reached only if judging didn't throw, so a refused answer brings no progress.
      new LearningProgress(store).answer(sessionKey(headers), asker.id, body.contentId, protocols.pointsOf(rule, body));
      return solution;
    };
    core.post<{ Body: Answer }>(`/${rule.path}/guesses`, { schema: { body: answer } }, async (request) => judge(request.body, request));
    const guesses = { type: 'array', items: answer };
    // Answers are judged in the order sent, within one transaction: if the third throws, the first
    // two are not kept either.
    core.post<{ Body: { guesses: Answer[] } }>(
      `/${rule.path}/guesses/multiple`,
      { schema: { body: { type: 'object', required: ['guesses'], properties: { guesses } } } },
      async (request) => store.transaction(() => request.body.guesses.map((each) => judge(each, request))),
    );
  }
}
