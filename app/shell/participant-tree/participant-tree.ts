import type { TreeNode } from 'primeng/api';
import type { Group } from '../../model/users/group';
import type { UserDetails } from '../../model/users/user-details';

export interface StudentTreeData {
  /** Those at the top, each with the tree below it. */
  groups: readonly Group[];
  users: readonly UserDetails[];
}

/** The groups with their members, then those who belong to none. Who belongs to several groups stands in each. */
export function participantTree({ groups, users }: StudentTreeData): TreeNode<UserDetails>[] {
  const groupless = users.filter((user) => !user.groups.length);
  return [...groups.map((group) => groupNode(group, users, true)), ...groupless.map(userNode)];
}

function groupNode(group: Group, users: readonly UserDetails[], expanded = false): TreeNode<UserDetails> {
  const members = users.filter((user) => user.groups.some(({ id }) => id === group.id));
  return {
    label: group.name,
    key: group.id,
    type: 'group',
    expanded,
    children: [...group.subGroups.map((subGroup) => groupNode(subGroup, users)), ...members.map(userNode)],
  };
}

function userNode(user: UserDetails): TreeNode<UserDetails> {
  return { label: `${user.firstName} ${user.lastName}`, key: user.id, icon: 'custom-icon-user', type: 'user', data: user };
}

/** Who belongs to several groups may have been chosen in each of them. */
export function uniqueById<Person extends Pick<UserDetails, 'id'>>(people: readonly Person[]): Person[] {
  return [...new Map(people.map((person) => [person.id, person])).values()];
}
