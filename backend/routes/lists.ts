/*
 * Keeps sign-in lists, their entries and a tree of groups. No timer empties a list: reading or
 * changing it first works out the last due moment and removes the entries from before it. Cron
 * expressions are shifted by the local offset when they come in and shifted back when they go out,
 * and `lastDue` reads the stored local form. `emptiedAt` ties this together, since it tells which
 * due moments are already dealt with.
 */
import type { FastifyInstance } from 'fastify';
import type {
  ListEntryRecord,
  ListEntryRequest,
  ListGroupRecord,
  ListGroupRequest,
  ListRecord,
  ListRequest,
} from '../../app/model/mappers/records/list.record';
import { localOffset } from '../calendars/recurrence';
import { recordRoutes } from '../store/record-routes';
import { found, Refusal } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/** Its `cronExpression` is in local time, so that a list empties itself at seven in summer and in winter. */
type StoredList = Omit<ListRecord, 'entries'> & {
  /** Milliseconds since 1970; when it last emptied itself, or was made. */
  emptiedAt: number;
};
type StoredEntry = ListEntryRecord & { listId: number; createdAt: string };
/**
 * Groups are stored flat, with the id of their parent; the tree is built only for the answer.
 */
type StoredGroup = Omit<ListGroupRecord, 'subGroups' | 'members'> & { parentGroupId?: number };

/** Lists in which people sign in and out. */
export function listRoutes(core: FastifyInstance, { store }: Services): void {
  const lists = store.records<StoredList>('lists');
  const entries = store.records<StoredEntry>('list entries');
  const groups = store.records<StoredGroup>('list groups');

  /** @param before Only entries from earlier; milliseconds since 1970. */
  const empty = (id: number, before = Infinity) =>
    store.transaction(() => {
      // The negated comparison also removes entries whose `createdAt` can't be parsed, because NaN
      // >= x is false. With the default of Infinity no date is late enough to stay, so the whole
      // list is emptied.
      for (const entry of entries.where('listId', id)) if (!(Date.parse(entry.createdAt) >= before)) entries.remove(entry.id);
    });
  /** Lists that were due to empty themselves do so when they are next looked at. */
  const current = (list: StoredList): StoredList => {
    const due = lastDue(list, Date.now());
    // Runs a reset once for each due moment. A list made at ten with a daily reset at seven keeps
    // its entries, as seven lies before its `emptiedAt`.
    if (!due || due <= list.emptiedAt) return list;
    // The limit is the due moment and not the present, so whoever signed in between the two stays.
    empty(list.id, due);
    return lists.put({ ...list, emptiedAt: due });
  };
  const answer = (list: StoredList): ListRecord => {
    // `current` has to run before the entries are fetched below, or the answer would still hold
    // those that are due to go.
    const { emptiedAt: _, executionTime, cronExpression, ...record } = current(list);
    return {
      ...record,
      executionTime: executionTime?.replace(/Z$/, ''),
      cronExpression: hoursLater(cronExpression, -localOffset(Date.now())),
      entries: entries.where('listId', list.id),
    };
  };
  // Serves creating and changing alike. `ownId` leaves the list itself out of the name check, so
  // that it can be changed without a new name.
  const values = ({ name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression }: ListRequest, ownId?: number) => {
    if (lists.all().some((list) => list.id !== ownId && list.name === name))
      throw new Refusal(409, 'Eine Liste mit diesem Namen gibt es schon.');
    // Stored as `emptiedAt` too, so a due moment that already lies in the past doesn't empty the
    // list after this change.
    const now = Date.now();
    // With an offset of 2, "0 0 5 * * *" is stored as "0 0 7 * * *".
    const localExpression = hoursLater(cronExpression, localOffset(now));
    return { name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression: localExpression, emptiedAt: now };
  };

  const list = { name: 'string', enabled: 'boolean', logOutAllowed: 'boolean', groupIds: 'array' } as const;
  recordRoutes(core, '/dadez-list/lists', lists, { answer })
    .list()
    .read()
    .create(list, (body: ListRequest) => values(body))
    // What was due before the change still happens.
    .change('PUT', list, (body: ListRequest, _asker, known) => values(body, known && current(known).id))
    .remove(({ id }) => empty(id));

  core.get<Numbered>('/dadez-list/lists/:id/entries', { schema: numbered }, ({ params }) => {
    // Called for its effect: a reset that is due happens before the entries are read.
    current(found(lists.get(params.id)));
    return entries.where('listId', params.id).map(({ createdAt, ...entry }) => ({ ...entry, createInformation: { createdAt } }));
  });
  core.delete<Numbered>('/dadez-list/lists/:id/entries', { schema: numbered }, async ({ params }) => empty(params.id));
  recordRoutes(core, '/dadez-list/entries', entries).create(
    { firstname: 'string', lastname: 'string', listId: 'integer', status: 'string' },
    ({ firstname, lastname, listId, status }: ListEntryRequest) => {
      // Only the list's existence matters here. A due reset may wait, as it goes by the
      // `createdAt` of the entry and spares later ones.
      found(lists.get(listId));
      return { firstname, lastname, listId, status, createdAt: new Date().toISOString() };
    },
  );

  // Calls itself for the children of each group; `undefined` stands for the top level. `members`
  // is always empty.
  const subGroups = (parentId: number | undefined): ListGroupRecord[] =>
    groups
      .all()
      .filter((group) => group.parentGroupId === parentId)
      .map(({ parentGroupId: _, ...group }) => ({ ...group, members: [], subGroups: subGroups(group.id) }));
  core.get('/dadez-list/groups', () => subGroups(undefined));
  recordRoutes(core, '/dadez-list/groups', groups)
    .create({ name: 'string' }, ({ name, description, parentGroupId }: ListGroupRequest) => {
      if (parentGroupId) found(groups.get(parentGroupId));
      // A parent of 0 becomes `undefined`, since `subGroups(undefined)` would otherwise not find
      // the group at the top level.
      return { name, description, parentGroupId: parentGroupId || undefined };
    })
    .change('PUT', { name: 'string', description: 'string?' })
    .remove(({ id, parentGroupId }) => {
      // Children move up to the parent of the removed group, or to the top level if it had none;
      // otherwise the tree would no longer reach them. Lists then forget the group's id.
      for (const child of groups.all()) if (child.parentGroupId === id) groups.put({ ...child, parentGroupId });
      for (const list of lists.all()) lists.put({ ...list, groupIds: list.groupIds.filter((groupId) => groupId !== id) });
    });
}

/** Expressions are "second minute hour * * weekdays"; where it is another day then, the weekdays follow. */
export function hoursLater(expression: string | undefined, hours: number): string | undefined {
  if (!expression) return expression;
  const [second, minute, hour, day, month, weekdays] = expression.split(' ');
  const later = Number(hour) + hours;
  // Rounds down, so earlier hours work too: hour 23 plus 2 is 25, which gives one day later and
  // hour 1; hour 1 minus 2 is -1, which gives one day earlier and hour 23.
  const daysLater = Math.floor(later / 24);
  // Adding 7 keeps the remainder from being negative: Sunday, 0, a day earlier is (0 - 1 + 7) % 7
  // = 6, Saturday.
  const shifted = weekdays === '*' ? '*' : weekdays.split(',').map((weekday) => (Number(weekday) + daysLater + 7) % 7);
  // `shifted` may be an array; `join` turns it into text with commas, such as "1,3".
  return [second, minute, later - daysLater * 24, day, month, shifted].join(' ');
}

/** The last moment up to now at which a list was to empty itself. Its expression is in local time. */
export function lastDue(
  { executionTime, cronExpression }: Pick<ListRequest, 'executionTime' | 'cronExpression'>,
  now: number,
): number | undefined {
  // A single date goes before the cron expression. One that can't be parsed is NaN, fails the
  // comparison and is never due.
  if (executionTime) {
    const due = Date.parse(executionTime);
    return due <= now ? due : undefined;
  }
  // The seconds are ignored. Without an expression there are no weekdays, so nothing is due.
  const [, minute, hour, , , weekdays] = cronExpression?.split(' ') ?? [];
  if (!weekdays) return undefined;
  // Sunday may be written as 7, but `getUTCDay` calls it 0. "*" becomes NaN here and is therefore
  // asked for separately below.
  const wantedDays = weekdays.split(',').map((day) => Number(day) % 7);
  // Goes back eight days including today. If only today's weekday is wanted and its hour is still
  // to come, the last due moment was seven days ago.
  for (let daysAgo = 0; daysAgo <= 7; daysAgo++) {
    // Holds local time in the UTC fields of a date, so that the UTC methods set and read the local
    // clock.
    const wallClock = new Date(now + localOffset(now) * 3_600_000 - daysAgo * 86_400_000);
    wallClock.setUTCHours(Number(hour), Number(minute), 0, 0);
    // Back to real time, with the offset of that day, which may differ from today's after a clock
    // change: seven o'clock at offset 2 is 05:00 UTC.
    const due = wallClock.getTime() - localOffset(wallClock.getTime()) * 3_600_000;
    if (due <= now && (weekdays === '*' || wantedDays.includes(wallClock.getUTCDay()))) return due;
  }
  return undefined;
}
