import type { FastifyInstance } from 'fastify';
import type { PageInteractionRequest } from '../../app/core/tasks/guess-data';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { isStaff } from '../access';
import { Boards } from '../boards';
import { found, Refusal } from '../refusal';
import { fields, type Numbered, numbered } from '../schema';
import type { Services } from '../server';

/** What participants do on the pages of panels that keep a protocol. */
export function panelLogRoutes(core: FastifyInstance, { store }: Services): void {
  const logs = store.records<PanelLogRecord>('panel logs');
  const { panels } = new Boards(store);

  core.post<{ Body: { panelId: number } }>('/panel-logs', { schema: { body: fields({ panelId: 'integer' }) } }, ({ body, asker }) => {
    const { id: panelId } = found(panels.get(body.panelId));
    return logs.put({
      id: logs.nextId(),
      status: 'started',
      startedAt: new Date().toISOString(),
      participantId: asker.id,
      panelId,
      result: 0,
      totalPoints: 0,
      gainedPoints: 0,
      multipleChoiceGuesses: [],
      orderingTaskGuesses: [],
      categoryAssignmentTaskGuesses: [],
      spotTheErrorsTaskGuesses: [],
      labelingTaskGuesses: [],
      h5pTaskGuesses: [],
      pageInteractions: [],
      openEndedQuestionTextAnswers: [],
    });
  });

  /** People add to their own protocols; staff look at all. */
  const logOf = (id: number, asker: { id: string }, reads = false) => {
    const log = found(logs.get(id));
    if (log.participantId !== asker.id && !reads) throw new Refusal(403, 'Das ist das Protokoll von jemand anderem.');
    return log;
  };

  core.get<Numbered>('/panel-logs/:id', { schema: numbered }, ({ params, asker }) => logOf(params.id, asker, isStaff(asker)));

  core.put<Numbered & { Body: { status: string } }>(
    '/panel-logs/:id/status',
    { schema: { ...numbered, body: fields({ status: 'string' }) } },
    async ({ params, body, asker }) => {
      const { id } = logOf(params.id, asker);
      logs.change(id, { status: body.status, endedAt: body.status === 'started' ? null : new Date().toISOString() });
    },
  );

  core.post<{ Body: { panelLogId: number; interactions: PageInteractionRequest[] } }>(
    '/page-interactions/multiple',
    { schema: { body: fields({ panelLogId: 'integer', interactions: 'array' }) } },
    async ({ body, asker }) => {
      const { id, pageInteractions } = logOf(body.panelLogId, asker);
      const added = body.interactions.map(({ contentId, ...interaction }) => ({ contentReferenceId: contentId, ...interaction }));
      logs.change(id, { pageInteractions: [...pageInteractions, ...added] });
    },
  );
}
