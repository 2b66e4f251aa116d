/*
 * Serves the protocols that participants leave on panels: starting, reading, listing, ending them
 * and adding page interactions. A protocol is started for an existing panel and belongs to its
 * participant, who alone may change it, while staff may read it as well. Lists are filtered and
 * ordered on small digests, and the whole record is fetched by id only for the answer. Page
 * interactions arrive by a separate route, which asks the record routes for a protocol that the
 * asker may change and then merges into it.
 */
import type { FastifyInstance } from 'fastify';
import type { PageInteractionRequest } from '../../app/core/resources/tasks/guess-data';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { type Asker, isStaff } from '../people/access';
import { Boards } from '../boards/boards';
import { wallClockOf } from '../calendars/wall-clock';
import type { Person } from '../people/people';
import { pagedList } from '../store/paged-list';
import { recordRoutes } from '../store/record-routes';
import { found } from '../store/refusal';
import { fields } from '../store/schema';
import type { Services } from '../server';
import { Protocols } from '../tasks/protocols';
import { terminalViewer } from '../people/terminal';

/** What protocols are looked for and ordered by. */
type LogDigest = Pick<PanelLogRecord, 'id' | 'participantId' | 'panelId' | 'startedAt' | 'endedAt' | 'result' | 'status'>;

/** What participants do on the pages of panels that keep a protocol. */
export function panelLogRoutes(core: FastifyInstance, { store }: Services): void {
  const logs = store.records<PanelLogRecord>('panel logs');
  const { panels, panelDigests } = new Boards(store);
  // Filters and orders touch only these fields. A new filter on another field needs that field in
  // LogDigest and in digestOf as well.
  const digests = store.digest('panel logs', digestOf);
  const people = store.digest('people', ({ id, kind, groups }: Person) => ({ id, kind, groups: groups.map((group) => group.id) }));
  const protocols = new Protocols(store);

  // People add to their own protocols; staff look at all.
  const isOwn = ({ participantId }: LogDigest, asker: Asker) => participantId === asker.id;
  const mayRead = (log: LogDigest, asker: Asker) => isOwn(log, asker) || isStaff(asker);
  // The panel is looked up before the protocol starts, so an unknown panel is refused and leaves
  // no record. Setting the status back to 'started' clears endedAt; any other status stamps the
  // current time, even if the protocol had ended before.
  const routes = recordRoutes(core, '/panel-logs', logs, { mayRead, mayChange: isOwn })
    .create({ panelId: 'integer' }, ({ panelId }: { panelId: number }, asker) => protocols.start(found(panels.get(panelId)).id, asker))
    .read()
    .change('PUT /status', { status: 'string' }, ({ status }: { status: PanelLogRecord['status'] }) => ({
      status,
      endedAt: status === 'started' ? null : new Date().toISOString(),
    }));

  // The rule for reading is applied to the digests before the filters, so no query can widen what
  // somebody gets to see.
  pagedList(
    core,
    '/panel-logs',
    (asker) => digests.all().filter((log) => mayRead(log, asker)),
    ({ id }) => logs.get(id),
    {
      filters: {
        users: ({ participantId }, ids) => ids.includes(participantId),
        // Staff and visitors of terminals have protocols, too. Participants who are gone keep theirs.
        userType: ({ participantId }, [type]) =>
          participantId !== terminalViewer.id && [undefined, type].includes(people.get(participantId)?.kind),
        // One common group is enough. Participants who are gone have no groups to compare and
        // match none.
        groups: ({ participantId }, ids) => !!people.get(participantId)?.groups.some((id) => ids.includes(id)),
        // Both are wall-clock times.
        startTime: ({ startedAt }, [time = '']) => wallClockOf(startedAt).getTime() >= Date.parse(`${time}Z`),
        // This limit, too, is held against the start: a protocol begun before it and ended after
        // it is still listed. The added Z keeps the server's time zone from shifting the text when
        // it is parsed.
        endTime: ({ startedAt }, [time = '']) => wallClockOf(startedAt).getTime() <= Date.parse(`${time}Z`),
      },
      orders: {
        panelName: ({ panelId }) => panelDigests.get(panelId)?.name ?? '',
        result: ({ result }) => result,
        status: ({ status }) => status,
        startedAt: ({ startedAt }) => startedAt,
        creationTime: ({ startedAt }) => startedAt,
        // A running protocol has no end yet and is ordered by the empty text, which comes before
        // every date.
        endedAt: ({ endedAt }) => endedAt ?? '',
      },
    },
  );

  core.post<{ Body: { panelLogId: number; interactions: PageInteractionRequest[] } }>(
    '/page-interactions/multiple',
    { schema: { body: fields({ panelLogId: 'integer', interactions: 'array' }) } },
    async ({ body, asker }) => {
      const { id, pageInteractions } = routes.changeable(body.panelLogId, asker);
      const added = body.interactions.map(({ contentId, ...interaction }) => ({ contentReferenceId: contentId, ...interaction }));
      // Sent once more, since nobody knew whether it had arrived, it counts once.
      const others = pageInteractions.filter((known) => added.every((each) => each.contentReferenceId !== known.contentReferenceId));
      // Whatever was known about a content that is sent again gives way to the new entries. With 3
      // and 5 known and 5 and 8 sent, 3 stays and the new 5 and 8 follow it.
      logs.change(id, { pageInteractions: [...others, ...added] });
    },
  );
}

function digestOf({ id, participantId, panelId, startedAt, endedAt, result, status }: PanelLogRecord): LogDigest {
  return { id, participantId, panelId, startedAt, endedAt, result, status };
}
