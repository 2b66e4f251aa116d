import type { FastifyInstance } from 'fastify';
import type {
  ListEntryRecord,
  ListEntryRequest,
  ListGroupRecord,
  ListGroupRequest,
  ListRecord,
  ListRequest,
} from '../../app/model/mappers/records/list.record';
import { found, Refusal } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

type StoredList = Omit<ListRecord, 'entries'> & {
  /** Milliseconds since 1970; when it last emptied itself, or was made. */
  emptiedAt: number;
};
type StoredEntry = ListEntryRecord & { listId: number; createdAt: string };
type StoredGroup = Omit<ListGroupRecord, 'subGroups' | 'members'> & { parentGroupId?: number };

/** Lists in which people sign in and out. */
export function listRoutes(core: FastifyInstance, { store }: Services): void {
  const lists = store.records<StoredList>('lists');
  const entries = store.records<StoredEntry>('list entries');
  const groups = store.records<StoredGroup>('list groups');

  const empty = (id: number) => {
    for (const entry of entries.where('listId', id)) entries.remove(entry.id);
  };
  /** Lists that were due to empty themselves do so when they are next looked at. */
  const current = (list: StoredList): StoredList => {
    const due = lastDue(list, Date.now());
    if (!due || due <= list.emptiedAt) return list;
    for (const entry of entries.where('listId', list.id)) if (Date.parse(entry.createdAt) < due) entries.remove(entry.id);
    return lists.put({ ...list, emptiedAt: due });
  };
  const answer = (list: StoredList): ListRecord => {
    const { emptiedAt: _, executionTime, ...record } = current(list);
    return { ...record, executionTime: executionTime?.replace(/Z$/, ''), entries: entries.where('listId', list.id) };
  };
  const values = ({ name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression }: ListRequest, ownId?: number) => {
    if (lists.all().some((list) => list.id !== ownId && list.name === name))
      throw new Refusal(409, 'Eine Liste mit diesem Namen gibt es schon.');
    return { name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression, emptiedAt: Date.now() };
  };

  const listBody = fields({ name: 'string', enabled: 'boolean', logOutAllowed: 'boolean', groupIds: 'array' });
  core.get('/dadez-list/lists', () => lists.all().map(answer));
  core.get<Numbered>('/dadez-list/lists/:id', { schema: numbered }, ({ params }) => answer(found(lists.get(params.id))));
  core.post<{ Body: ListRequest }>('/dadez-list/lists', { schema: { body: listBody } }, async ({ body }) => {
    lists.put({ ...values(body), id: lists.nextId() });
  });
  core.put<Numbered & { Body: ListRequest }>(
    '/dadez-list/lists/:id',
    { schema: { ...numbered, body: listBody } },
    async ({ params, body }) => {
      lists.put({ ...found(lists.get(params.id)), ...values(body, params.id) });
    },
  );
  core.delete<Numbered>('/dadez-list/lists/:id', { schema: numbered }, async ({ params }) => {
    empty(params.id);
    lists.remove(params.id);
  });

  core.get<Numbered>('/dadez-list/lists/:id/entries', { schema: numbered }, ({ params }) => {
    current(found(lists.get(params.id)));
    return entries.where('listId', params.id).map(({ createdAt, ...entry }) => ({ ...entry, createInformation: { createdAt } }));
  });
  core.delete<Numbered>('/dadez-list/lists/:id/entries', { schema: numbered }, async ({ params }) => empty(params.id));
  const entryBody = fields({ firstname: 'string', lastname: 'string', listId: 'integer', status: 'string' });
  core.post<{ Body: ListEntryRequest }>('/dadez-list/entries', { schema: { body: entryBody } }, async ({ body }) => {
    const { firstname, lastname, listId, status } = body;
    found(lists.get(listId));
    entries.put({ id: entries.nextId(), firstname, lastname, listId, status, createdAt: new Date().toISOString() });
  });

  const subGroups = (parentId: number | undefined): ListGroupRecord[] =>
    groups
      .all()
      .filter((group) => group.parentGroupId === parentId)
      .map(({ parentGroupId: _, ...group }) => ({ ...group, members: [], subGroups: subGroups(group.id) }));
  core.get('/dadez-list/groups', () => subGroups(undefined));
  core.post<{ Body: ListGroupRequest }>('/dadez-list/groups', { schema: { body: fields({ name: 'string' }) } }, async ({ body }) => {
    if (body.parentGroupId) found(groups.get(body.parentGroupId));
    groups.put({ id: groups.nextId(), name: body.name, description: body.description, parentGroupId: body.parentGroupId || undefined });
  });
  core.put<Numbered & { Body: ListGroupRequest }>(
    '/dadez-list/groups/:id',
    { schema: { ...numbered, body: fields({ name: 'string' }) } },
    async ({ params, body }) => {
      found(groups.change(params.id, { name: body.name, description: body.description }));
    },
  );
  core.delete<Numbered>('/dadez-list/groups/:id', { schema: numbered }, async ({ params }) => {
    const group = found(groups.get(params.id));
    for (const child of groups.all()) if (child.parentGroupId === group.id) groups.put({ ...child, parentGroupId: group.parentGroupId });
    for (const list of lists.all()) lists.put({ ...list, groupIds: list.groupIds.filter((id) => id !== group.id) });
    groups.remove(group.id);
  });
}

/** The last moment up to now at which a list was to empty itself. Expressions are "second minute hour * * weekdays" in universal time. */
export function lastDue(
  { executionTime, cronExpression }: Pick<ListRequest, 'executionTime' | 'cronExpression'>,
  now: number,
): number | undefined {
  if (executionTime) {
    const due = Date.parse(executionTime);
    return due <= now ? due : undefined;
  }
  const [, minute, hour, , , weekdays] = cronExpression?.split(' ') ?? [];
  if (!weekdays) return undefined;
  for (let daysAgo = 0; daysAgo <= 7; daysAgo++) {
    const due = new Date(now - daysAgo * 86_400_000);
    due.setUTCHours(Number(hour), Number(minute), 0, 0);
    const isWanted =
      weekdays === '*' ||
      weekdays
        .split(',')
        .map((day) => Number(day) % 7)
        .includes(due.getUTCDay());
    if (isWanted && due.getTime() <= now) return due.getTime();
  }
  return undefined;
}
