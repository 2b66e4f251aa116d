/*
 * Reads lists, their entries and groups of lists, and writes a list back as a request. Records are
 * spread into the model first and the checked fields follow, so unknown fields survive and gaps
 * get defaults. Times become `Date` objects in reading and ISO text in universal time in writing.
 */
import type { CollectionList, ListDraft, ListEntry } from '../lists/collection-list';
import type { ListGroup } from '../lists/list-group';
import { type Incomplete, readEach } from './reading';
import type { ListEntryRecord, ListGroupRecord, ListRecord, ListRequest } from './records/list.record';

/** Keeps whatever else the record says: the whole list goes back to the service when one field is edited. */
export function fromListDto(record: Incomplete<ListRecord>): CollectionList {
  const { id, name, description, enabled, logOutAllowed, groupIds, entries, executionTime, cronExpression } = record;
  // `== null` catches null and `undefined` but lets an id of 0 through.
  if (id == null) throw new Error('List without id');
  // The spread has to come first, or the raw values would overwrite the converted ones. Group ids
  // may arrive as text: '7' becomes 7.
  return {
    ...record,
    id,
    name: name ?? '',
    description: description ?? '',
    enabled: enabled ?? true,
    logOutAllowed: logOutAllowed ?? true,
    groupIds: (groupIds ?? []).map(Number),
    entries: readEach(entries ?? [], 'entries of a list', fromListEntryDto),
    executionTime: readUtc(executionTime),
    cronExpression: cronExpression ?? '',
  };
}

export function fromListEntryDto(record: Incomplete<ListEntryRecord>): ListEntry {
  const { id, firstname, lastname, status, createdAt, createInformation } = record;
  // The time in the creation details takes precedence over the entry's own `createdAt`, which is
  // used only when the former is missing.
  return {
    ...record,
    id: id ?? 0,
    firstname: firstname ?? '',
    lastname: lastname ?? '',
    status: status ?? 'angemeldet',
    createdAt: readUtc(createInformation?.createdAt ?? createdAt),
  };
}

export function fromListGroupDto(record: Incomplete<ListGroupRecord>): ListGroup {
  const { id, name, description, subGroups } = record;
  if (id == null) throw new Error('List group without id');
  // Subgroups go through this same function, at any depth, so an id such as '12' becomes the
  // number 12 on every level.
  return {
    ...record,
    id: Number(id),
    name: name ?? '',
    description: description ?? '',
    subGroups: readEach(subGroups ?? [], 'list groups', fromListGroupDto),
  };
}

export function toListRequest({ executionTime, ...list }: ListDraft): ListRequest {
  // The group ids are copied, so the request doesn't share the draft's array. `toISOString` ends
  // in Z, which `readUtc` recognises, so the time comes back unchanged.
  return { ...list, groupIds: [...list.groupIds], executionTime: executionTime?.toISOString() };
}

/** The service writes universal time, but doesn't say so. */
function readUtc(text: string | null | undefined): Date | undefined {
  if (!text) return undefined;
  // '2024-03-05T09:07:00' gets a Z and means 09:07 universal time; without it, the browser would
  // take it as local. A text ending in Z or an offset such as +01:00 is left as it is.
  const time = new Date(/(Z|[+-]\d\d:?\d\d)$/.test(text) ? text : `${text}Z`);
  // An unreadable text gives an invalid `Date`, on which `toISOString` would throw when the list
  // is saved, so it counts as no time.
  return Number.isNaN(time.getTime()) ? undefined : time;
}
