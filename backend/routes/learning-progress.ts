/*
 * Records how people get through learning units and reports it to them and to those who look after
 * them. Each handler makes its own LearningProgress over the shared store. Where progress is made,
 * by closing an attempt, seeing a page or setting a unit, carryOutActions follows for the person
 * concerned. It has to come second, so that it finds the new progress in the store.
 */
import type { FastifyInstance } from 'fastify';
import { carryOutActions } from '../learning/learning-actions';
import { LearningPaths } from '../learning/learning-paths';
import { LearningProgress } from '../learning/learning-progress';
import { personWhoAsks } from '../people/people';
import { found } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

interface UnitQuery {
  Querystring: { unitIds?: string | string[]; learningPathId?: string };
}

/** Of the open attempt, to which a request belongs. Without one nothing counts. */
export function sessionKey(headers: Record<string, string | string[] | undefined>): string {
  return String(headers['x-learning-session'] ?? '');
}

/** How participants get on with learning units. */
export function learningProgressRoutes(core: FastifyInstance, { store }: Services): void {
  const { paths } = new LearningPaths(store);

  // Without a sourcePanelId the opened id also stands for the panel it was opened from.
  core.post<Numbered & { Querystring: { sourcePanelId?: string } }>(
    '/learningpath/progress/session/:id',
    { schema: numbered },
    async ({ params, query, asker }) => new LearningProgress(store).open(asker.id, Number(query.sourcePanelId ?? params.id), params.id),
  );
  core.delete('/learningpath/progress/session', async ({ headers, asker }) => {
    new LearningProgress(store).close(sessionKey(headers), asker.id);
    carryOutActions(store, asker.id);
  });
  core.post<Numbered>('/learningpath/progress/page/:id', { schema: numbered }, async ({ params, headers, asker }) => {
    new LearningProgress(store).see(sessionKey(headers), asker.id, params.id);
    carryOutActions(store, asker.id);
    return '';
  });

  // The query holds a text for one id, an array for several and nothing for none: '5' gives [5],
  // '5' and '7' give [5, 7], and a missing one gives an empty list.
  const unitIds = ({ unitIds = [] }: UnitQuery['Querystring']) => [unitIds].flat().map(Number);
  core.get<UnitQuery>('/learningpath/progress/units', async ({ query, asker }) =>
    new LearningProgress(store).ofUnits(asker.id, unitIds(query)),
  );
  core.get<UnitQuery>('/learningpath/progress/units/counts', async ({ query }) => {
    // Worked out once and then counted for each id. A unit where nobody is at present still
    // appears, with 0.
    const participants = new LearningProgress(store).ofParticipants(found(paths.get(Number(query.learningPathId))));
    return Object.fromEntries(unitIds(query).map((id) => [id, participants.filter(({ currentUnitId }) => currentUnitId === id).length]));
  });
  core.get<{ Querystring: { learningPathId?: string; includeAll?: string } }>(
    '/learningpath/progress/participants',
    async ({ query, asker }) => {
      // Unless includeAll is exactly 'true', the answer is narrowed to the students assigned to
      // the asker.
      const { assignedStudentIds } = personWhoAsks(store, asker);
      return new LearningProgress(store)
        .ofParticipants(found(paths.get(Number(query.learningPathId))))
        .filter(({ studentGuid }) => query.includeAll === 'true' || assignedStudentIds.includes(studentGuid));
    },
  );

  const people = { ...numbered, body: { type: 'array', items: { type: 'string' } } };
  core.post<Numbered & { Body: string[] }>('/learningpath/progress/learning-unit/:id', { schema: people }, async ({ params, body }) => {
    const progress = new LearningProgress(store);
    // Progress is set for everybody in the list before the first person's actions run.
    for (const personId of body) progress.set(personId, params.id);
    for (const personId of body) carryOutActions(store, personId);
  });
  core.delete<Numbered & { Body: string[] }>('/learningpath/progress/learning-unit/:id', { schema: people }, async ({ params, body }) => {
    const progress = new LearningProgress(store);
    // Resetting triggers no actions, unlike setting.
    for (const personId of body) progress.reset(personId, params.id);
  });
}
