/*
 * Keeps a log of changes to panels and lets a lost sub-board be put back. Two hooks watch the
 * panel routes: the first remembers the panel before the handler runs, the second compares it with
 * the stored one once the answer is ready and writes an entry. The read route lists a panel's
 * entries, and the undo route takes the old board id out of one of them.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { StoredPanel } from '../boards/boards';
import { createdBy } from '../boards/history';
import { Rights } from '../people/rights';
import { found, Refusal } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

interface HistoryEntry {
  id: number;
  timestamp: string;
  user: { firstName: string; lastName: string };
  panelId: number;
  httpMethod: string;
  /** The last part of the changed resource's address, without hyphens. */
  action: string;
  changes: { id: number; field: string; oldValue: string | null; newValue: string | null }[];
}

/** What was done to each panel, noted for every request that changes one. */
export function historyRoutes(core: FastifyInstance, { store }: Services): void {
  const entries = store.records<HistoryEntry>('panel history');
  const panels = store.records<StoredPanel>('panels');
  // Keyed by the request itself, so a remembered panel goes when its request does, even if that
  // fails.
  const before = new WeakMap<FastifyRequest, StoredPanel>();

  /** Absent in the address of a panel that is just being made. */
  const askedPanel = ({ params }: FastifyRequest) => Number((params as { id?: string }).id);
  // Matches the route's pattern, with a literal ":id", not the address called. The group holds the
  // part after the id, if there is one.
  const changedResource = ({ method, routeOptions }: FastifyRequest) =>
    method === 'GET' ? undefined : /\/core\/panels(?:\/:id(?:\/([a-z-]+))?)?$/.exec(routeOptions.url ?? '');

  core.addHook('preHandler', async (request) => {
    // When a panel is being made, the id is NaN and there is nothing to remember.
    const panel = changedResource(request) && panels.get(askedPanel(request));
    if (panel) before.set(request, panel);
  });
  core.addHook('onSend', async (request, reply, payload) => {
    const resource = changedResource(request);
    // Refused and failed requests leave no entry. The payload must be returned on every way out,
    // as it is what gets sent.
    if (!resource || reply.statusCode >= 300) return payload;
    const old = before.get(request);
    // A new panel's id is known from the answer alone, so the creating route has to answer with
    // data.id.
    const panelId = askedPanel(request) || (JSON.parse(String(payload)) as { data: { id: number } }).data.id;
    const { editor: user, editedAt: timestamp } = createdBy(request.asker).lastEditInformation;
    // A new panel has no old state and gets an empty list; for a removed one the new values are
    // null.
    const changes = old ? differences(old, panels.get(panelId)) : [];
    const action = (resource[1] ?? 'panels').replaceAll('-', '');
    entries.put({ id: entries.nextId(), timestamp, user, panelId, httpMethod: request.method, action, changes });
    return payload;
  });

  core.get<Numbered>('/history/panel/:id', { schema: numbered }, ({ params }) => entries.where('panelId', params.id).reverse());

  /** Only a deleted sub-board can come back. */
  core.post<Numbered>('/history/:id', { schema: numbered }, async ({ params, asker }) => {
    const { panelId, changes } = found(entries.get(params.id));
    new Rights(store, asker).demand('DeleteSubgrid', found(panels.get(panelId)));
    // The field name has the capital letter that differences() gives it. Without such a change
    // this becomes NaN and is refused below, as is a panel that leads to a board again.
    const gridId = Number(changes.find(({ field, newValue }) => field === 'NavigationGridId' && !newValue)?.oldValue);
    if (!gridId || found(panels.get(panelId)).navigationGridId) throw new Refusal(409, 'Diese Änderung lässt sich nicht zurücknehmen.');
    panels.change(panelId, { navigationGridId: gridId });
  });
}

/** The plain fields in which a panel differs, with a capital letter in front. */
function differences(old: StoredPanel, now: StoredPanel | undefined): HistoryEntry['changes'] {
  // Null and undefined both become null, so a field going from one to the other is no change. A
  // row moved from 2 to 3 gives field 'Row', '2' and '3'.
  const text = (value: unknown) => (value === null || value === undefined ? null : String(value));
  return (Object.keys({ ...old, ...now }) as (keyof StoredPanel)[])
    .filter((key) => typeof (old[key] ?? now?.[key]) !== 'object')
    .map((key) => ({ field: key[0].toUpperCase() + key.slice(1), oldValue: text(old[key]), newValue: text(now?.[key]) }))
    .filter(({ oldValue, newValue }) => oldValue !== newValue)
    .map((change, index) => ({ id: index + 1, ...change }));
}
