import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { LearningPaths } from '../learning/learning-paths';
import { LearningProgress } from '../learning/learning-progress';
import { personWhoAsks } from '../people/people';
import { found } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/** Lasts while somebody has the pages of a learning unit open. */
interface Session {
  /** The key that requests carry. */
  id: string;
  personId: string;
  unitIds: number[];
  shownPanelId: number;
}

interface UnitQuery {
  Querystring: { unitIds?: string | string[]; learningPathId?: string };
}

/** How participants get on with learning units. */
export function learningProgressRoutes(core: FastifyInstance, { store }: Services): void {
  const progress = new LearningProgress(store);
  const { paths } = new LearningPaths(store);
  const sessions = store.records<Session>('learning sessions');
  const sessionKey = (headers: Record<string, string | string[] | undefined>) => String(headers['x-learning-session'] ?? '');

  // Without a key nothing is counted: the panel is no learning unit.
  core.post<Numbered & { Querystring: { sourcePanelId?: string } }>(
    '/learningpath/progress/session/:id',
    { schema: numbered },
    async ({ params, query, asker }) => {
      const units = progress.unitsOf(Number(query.sourcePanelId ?? params.id));
      if (!units.length) return '';
      return sessions.put({ id: randomUUID(), personId: asker.id, unitIds: units.map(({ id }) => id), shownPanelId: params.id }).id;
    },
  );
  core.delete('/learningpath/progress/session', async ({ headers }) => {
    sessions.remove(sessionKey(headers));
  });
  core.post<Numbered>('/learningpath/progress/page/:id', { schema: numbered }, async ({ params, headers, asker }) => {
    const session = sessions.get(sessionKey(headers));
    const { unitIds, shownPanelId } = found(session?.personId === asker.id ? session : undefined);
    for (const unitId of unitIds) progress.see(asker.id, unitId, shownPanelId, params.id);
    return '';
  });

  const unitIds = ({ unitIds = [] }: UnitQuery['Querystring']) => [unitIds].flat().map(Number);
  core.get<UnitQuery>('/learningpath/progress/units', async ({ query, asker }) => progress.ofUnits(asker.id, unitIds(query)));
  core.get<UnitQuery>('/learningpath/progress/units/counts', async ({ query }) => {
    const participants = progress.ofParticipants(found(paths.get(Number(query.learningPathId))));
    return Object.fromEntries(unitIds(query).map((id) => [id, participants.filter(({ currentUnitId }) => currentUnitId === id).length]));
  });
  core.get<{ Querystring: { learningPathId?: string; includeAll?: string } }>(
    '/learningpath/progress/participants',
    async ({ query, asker }) => {
      const { assignedStudentIds } = personWhoAsks(store, asker);
      return progress
        .ofParticipants(found(paths.get(Number(query.learningPathId))))
        .filter(({ studentGuid }) => query.includeAll === 'true' || assignedStudentIds.includes(studentGuid));
    },
  );

  const people = { ...numbered, body: { type: 'array', items: { type: 'string' } } };
  core.post<Numbered & { Body: string[] }>('/learningpath/progress/learning-unit/:id', { schema: people }, async ({ params, body }) => {
    for (const personId of body) progress.set(personId, params.id);
  });
  core.delete<Numbered & { Body: string[] }>('/learningpath/progress/learning-unit/:id', { schema: people }, async ({ params, body }) => {
    for (const personId of body) progress.reset(personId, params.id);
  });
}
