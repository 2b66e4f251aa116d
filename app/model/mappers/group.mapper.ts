import type { Group } from '../users/group';
import { type Incomplete, readEach } from './reading';
import type { GroupRecord } from './records/group.record';

/** Keeps whatever else the record says: the whole group goes back to the service when one field is edited. */
export function fromGroupDto(record: Incomplete<GroupRecord>): Group {
  const { id, name, description, subGroups } = record;
  return {
    ...record,
    id: id ?? '',
    name: name ?? '',
    description: description ?? '',
    subGroups: subGroups ? readEach(subGroups, 'groups', fromGroupDto) : [],
  };
}
