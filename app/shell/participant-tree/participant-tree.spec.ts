import type { TreeNode } from 'primeng/api';
import type { Group } from '../../model/users/group';
import { userDetails } from '../../model/users/user-details';
import { participantTree } from './participant-tree';

const group = (id: string, ...subGroups: Group[]) => ({ id, name: `Gruppe ${id}`, description: '', subGroups });
const user = (firstName: string, ...groups: string[]) =>
  userDetails({ id: firstName, firstName, lastName: 'X', groups: groups.map((id) => ({ id })) });

function written({ label, children, expanded }: TreeNode): string {
  return `${label}${expanded ? '!' : ''}${children?.length ? ` (${children.map(written).join(', ')})` : ''}`;
}

it('lists sub-groups before members by name, people in each of their groups, and those without any at the end', () => {
  const groups = [group('A', group('B')), group('C')];
  const users = [user('Tom', 'A'), user('Mia', 'A', 'B'), user('Jonas'), user('Eva', 'gone')];
  expect(participantTree({ groups, users }).map(written)).toEqual(['Gruppe A! (Gruppe B (Mia X), Mia X, Tom X)', 'Gruppe C!', 'Jonas X']);
});
