/*
 * Records which pages a participant sees during one learning session. Opening a session stores a
 * record and answers with its bare id as text; page reports and the closing call find that record
 * again through the `x-learning-session` header. If the header leads to no session, both do
 * nothing.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { type Numbered, numbered } from '../schema';
import type { Services } from '../server';

interface LearningSession {
  id: string;
  participantId: string;
  panelId: number;
  /** Numbers of the pages seen, counted from 1. */
  pages: number[];
}

/** Which pages somebody sees while a learning unit is open. */
export function learningSessionRoutes(core: FastifyInstance, { store }: Services): void {
  const sessions = store.records<LearningSession>('learning sessions');
  // A missing header becomes the text "undefined", which equals no random UUID, so the lookup
  // finds nothing.
  const sessionOf = ({ headers }: FastifyRequest) => sessions.get(String(headers['x-learning-session']));

  core.post<Numbered>('/learningpath/progress/session/:id', { schema: numbered }, ({ params, asker }, reply) =>
    reply.type('text/plain').send(sessions.put({ id: randomUUID(), participantId: asker.id, panelId: params.id, pages: [] }).id),
  );
  core.post<Numbered>('/learningpath/progress/page/:id', { schema: numbered }, async (request) => {
    const session = sessionOf(request);
    // The Set drops repeats and keeps the order of first sight: [1, 3] and another 1 stay [1, 3].
    if (session) sessions.change(session.id, { pages: [...new Set([...session.pages, request.params.id])] });
  });
  core.delete('/learningpath/progress/session', async (request) => {
    const session = sessionOf(request);
    if (session) sessions.remove(session.id);
  });
}
