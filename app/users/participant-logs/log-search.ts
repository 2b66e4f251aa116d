import type { Group } from '../../model/users/group';
import type { LogSearch } from '../../page/panel-log.service';

/** Whose protocols are looked for: those of the chosen participants, else of the group, else of all. */
export function logsOf(participants: readonly string[], group: Pick<Group, 'id'> | undefined): LogSearch {
  return { userType: 'student', ...(participants.length ? { users: participants } : group && { groups: [group.id] }) };
}

/** Who has chosen everybody needs no names; hundreds of them would be too many for an address. */
export function unlessAll(chosen: readonly string[], choice: readonly unknown[]): readonly string[] {
  return chosen.length === choice.length ? [] : chosen;
}
