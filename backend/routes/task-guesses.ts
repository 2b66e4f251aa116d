import type { FastifyInstance } from 'fastify';
import type { Services } from '../server';
import { fields } from '../store/schema';
import { Protocols } from '../tasks/protocols';
import type { Answer } from '../tasks/task-rule';
import { taskRules } from '../tasks/task-rules';

/** Judges answers to tasks, with or without a protocol to keep them in. */
export function taskGuessRoutes(core: FastifyInstance, { store }: Services): void {
  const protocols = new Protocols(store);

  for (const rule of taskRules) {
    const answer = fields({ contentId: 'integer', panelLogId: 'integer', ...rule.fields });
    core.post<{ Body: Answer }>(`/${rule.path}/guesses`, { schema: { body: answer } }, async ({ body, asker }) =>
      protocols.judge(rule, body, asker),
    );
    const guesses = { type: 'array', items: answer };
    core.post<{ Body: { guesses: Answer[] } }>(
      `/${rule.path}/guesses/multiple`,
      { schema: { body: { type: 'object', required: ['guesses'], properties: { guesses } } } },
      async ({ body, asker }) => store.transaction(() => body.guesses.map((each) => protocols.judge(rule, each, asker))),
    );
  }
}
