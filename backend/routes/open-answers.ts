import type { FastifyInstance } from 'fastify';
import type { Services } from '../server';
import { type Numbered, fields, numbered } from '../store/schema';
import { OpenAnswers, type SentAnswer } from '../tasks/open-answers';

/** Answers in people's own words, which teachers evaluate. */
export function openAnswerRoutes(core: FastifyInstance, { store }: Services): void {
  const answers = new OpenAnswers(store);
  const sent = fields({ questionGuid: 'string', panelLogId: 'integer', contentId: 'integer', text: 'string' });

  core.post<{ Body: SentAnswer[] }>(
    '/open-ended-question/guesses/multiple',
    { schema: { body: { type: 'array', items: sent } } },
    async ({ body, asker }, reply) => {
      store.transaction(() => body.forEach((answer) => answers.add(answer, asker)));
      return reply.code(204).send();
    },
  );
  core.get('/open-ended-question/guesses', async ({ asker }) => answers.of(asker).map((data) => ({ data })));
  core.patch<Numbered & { Body: { points: number } }>(
    '/open-ended-question/evaluate/:id',
    { schema: { ...numbered, body: fields({ points: 'number' }) } },
    async ({ params, body }, reply) => {
      answers.evaluate(params.id, body.points);
      return reply.code(204).send();
    },
  );
}
