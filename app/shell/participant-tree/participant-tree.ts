import type { TreeNode } from 'primeng/api';
import type { Group } from '../../model/users/group';
import { compareNames } from '../../model/texts/comparing';
import type { UserDetails } from '../../model/users/user-details';

export interface StudentTreeData {
  /** Those at the top, each with the tree below it. */
  groups: readonly Group[];
  users: readonly UserDetails[];
}

/** The groups with their members, then those who belong to none. Who belongs to several groups stands in each. */
export function participantTree({ groups, users: unsorted }: StudentTreeData): TreeNode<UserDetails>[] {
  const users = [...unsorted].sort((a, b) => compareNames(nameOf(a), nameOf(b)));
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

function nameOf({ firstName, lastName }: UserDetails): string {
  return `${firstName} ${lastName}`;
}

function userNode(user: UserDetails): TreeNode<UserDetails> {
  return { label: nameOf(user), key: user.id, icon: 'custom-icon-user', type: 'user', data: user };
}

/** Who belongs to several groups may have been chosen in each of them. */
export function uniqueById<Person extends Pick<UserDetails, 'id'>>(people: readonly Person[]): Person[] {
  return [...new Map(people.map((person) => [person.id, person])).values()];
}
