/*
 * Lets somebody look for the errors on a picture one touch at a time and then finish. Each touch
 * is added to the positions already kept in the protocol, so the state between requests lies there
 * and not here. Both routes read the known positions before they keep the answer.
 */
import type { FastifyInstance } from 'fastify';
import type { Asker } from '../people/access';
import type { Services } from '../server';
import { fields } from '../store/schema';
import { Protocols } from '../tasks/protocols';
import { type Position, type Positions, isSpotted, spotTheErrorsRule } from '../tasks/spot-the-errors';
import type { Answer } from '../tasks/task-rule';

/** Errors on a picture can be judged touch by touch, too. */
export function spottedErrorRoutes(core: FastifyInstance, { store }: Services): void {
  const protocols = new Protocols(store);
  const keep = (answer: Positions, asker: Asker) => protocols.keep(spotTheErrorsRule, answer, asker);
  const task = { contentId: 'integer', panelLogId: 'integer' } as const;

  core.post<{ Body: Answer & { errorPosition: Position } }>(
    '/spot-the-errors-task/guesses/continuous',
    { schema: { body: fields({ ...task, errorPosition: 'object' }) } },
    async ({ body: { errorPosition, ...answer }, asker }) => {
      const { errors } = protocols.taskOf(spotTheErrorsRule, answer.contentId);
      // Before the first touch there is no guess, so the list starts empty.
      const known = protocols.guessTo(spotTheErrorsRule, answer, asker)?.answers ?? [];
      // Touches that miss are kept as well.
      keep({ ...answer, errorPositions: [...known, errorPosition] }, asker);
      // Only errors that this touch hits and no earlier one did; touching the same error again
      // gives an empty list.
      return errors.filter((error) => isSpotted(error, [errorPosition]) && !isSpotted(error, known));
    },
  );
  core.put<{ Body: Answer }>('/spot-the-errors-task/guesses/finish', { schema: { body: fields(task) } }, async ({ body, asker }) => {
    const { errors } = protocols.taskOf(spotTheErrorsRule, body.contentId);
    const known = protocols.guessTo(spotTheErrorsRule, body, asker)?.answers ?? [];
    // Keeps the positions as they are, and the answer then shows all errors, found or not.
    keep({ ...body, errorPositions: known }, asker);
    return errors;
  });
}
