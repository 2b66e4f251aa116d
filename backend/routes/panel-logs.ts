import type { FastifyInstance } from 'fastify';
import type { PageInteractionRequest } from '../../app/core/resources/tasks/guess-data';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { type Asker, isStaff } from '../people/access';
import { Boards } from '../boards/boards';
import { pageOf } from '../store/page-of';
import type { Person } from '../people/people';
import { found, Refusal } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/** The names are those of the query; times are local. */
interface LogQuery {
  groups?: string | string[];
  users?: string | string[];
  startTime?: string;
  endTime?: string;
  page?: string;
  pageSize?: string;
  orderBy?: string;
  orderDirection?: string;
}

/** What participants do on the pages of panels that keep a protocol. */
export function panelLogRoutes(core: FastifyInstance, { store }: Services): void {
  const logs = store.records<PanelLogRecord>('panel logs');
  const people = store.records<Person>('people');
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

  /** The protocols that a query asks for, before they are cut into pages. */
  const matching = ({ groups, users, startTime, endTime }: LogQuery, asker: Asker) => {
    const [groupIds, userIds] = [[groups ?? []].flat(), [users ?? []].flat()];
    const isMember = (id: string) => people.get(id)?.groups.some((group) => groupIds.includes(group.id));
    return logs
      .all()
      .filter(
        ({ participantId, startedAt }) =>
          (participantId === asker.id || isStaff(asker)) &&
          (!userIds.length || userIds.includes(participantId)) &&
          (!groupIds.length || isMember(participantId)) &&
          (!startTime || new Date(startedAt) >= new Date(startTime)) &&
          (!endTime || new Date(startedAt) <= new Date(endTime)),
      );
  };
  const sortKey = (log: PanelLogRecord, orderBy?: string) => {
    if (orderBy === 'panelName') return panels.get(log.panelId)?.name ?? '';
    if (orderBy === 'result') return String(log.result).padStart(3, '0');
    return orderBy === 'status' || orderBy === 'endedAt' ? (log[orderBy] ?? '') : log.startedAt;
  };
  core.get<{ Querystring: LogQuery }>('/panel-logs', ({ query, asker }) => {
    const sorted = matching(query, asker).sort((a, b) => sortKey(a, query.orderBy).localeCompare(sortKey(b, query.orderBy), 'de'));
    return pageOf(query.orderDirection === 'desc' ? sorted.reverse() : sorted, query);
  });
  core.get<{ Querystring: LogQuery }>('/panel-logs/count', async ({ query, asker }) => matching(query, asker).length);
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
