/*
 * Fills two lists with entries: attendance in the workshop and sign-ups for a trip. The lists have
 * fixed ids, built on the exported attendanceList, while the group and the entries take the next
 * id from the store. All entry times are counted back from a single moment, so their distances
 * stay exact.
 */
import type { ListEntryRecord, ListRecord } from '../../app/model/mappers/records/list.record';
import type { Store } from '../store/store';

/** Number of the list on the board "Arbeit". */
export const attendanceList = 1;

/** Who came today, who went home again, and who wants to come along to the zoo. */
export function fillLists(store: Store): void {
  const lists = store.records<Omit<ListRecord, 'entries'> & { emptiedAt: number }>('lists');
  const entries = store.records<ListEntryRecord & { createdAt: string }>('list entries');
  const groups = store.records<{ id: number; name: string; description: string }>('list groups');
  const { id: groupId } = groups.put({ id: groups.nextId(), name: 'Werkstatt', description: 'Listen, die in der Werkstatt hängen' });
  const now = Date.now();
  const common = { enabled: true, logOutAllowed: true, groupIds: [groupId], emptiedAt: now };
  // The schedule has six fields, seconds first: 3:00:00 from Monday to Friday.
  lists.put({
    ...common,
    id: attendanceList,
    name: 'Wer ist da?',
    description: 'Anwesenheit in der Werkstatt',
    cronExpression: '0 0 3 * * 1,2,3,4,5',
  });
  // The empty groupIds overrides the one in common, so this list is in no group.
  lists.put({ ...common, id: attendanceList + 1, name: 'Ausflug in den Zoo', description: 'Wer kommt mit?', groupIds: [] });

  const book = (listId: number, firstname: string, lastname: string, status: ListEntryRecord['status'], minutesAgo: number) =>
    entries.put({
      id: entries.nextId(),
      listId,
      firstname,
      lastname,
      status,
      createdAt: new Date(now - minutesAgo * 60_000).toISOString(),
    });
  book(attendanceList, 'Tom', 'Krause', 'angemeldet', 95);
  book(attendanceList, 'Aylin', 'Demir', 'angemeldet', 80);
  book(attendanceList, 'Jonas', 'Frey', 'angemeldet', 75);
  // Signing out adds a second entry and leaves the first in place, so Jonas has two here, made 75
  // and 20 minutes ago.
  book(attendanceList, 'Jonas', 'Frey', 'abgemeldet', 20);
  for (const [firstname, lastname] of [
    ['Frieda', 'Lang'],
    ['Oskar', 'Lindner'],
    ['Tom', 'Krause'],
  ] as const)
    book(attendanceList + 1, firstname, lastname, 'angemeldet', 60 * 30);
}
