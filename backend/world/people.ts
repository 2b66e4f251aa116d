import type { GroupReference, RoleRecord } from '../../app/model/users/user-details';
import { newPerson, type Person } from '../people';
import type { Store } from '../store';
import { picture } from './pictures';

export const roles = {
  administrator: role('Administrator'),
  coordinator: role('Koordinator'),
  editor: role('Bearbeiter'),
  restrictedEditor: role('Restriktierter Bearbeiter'),
  viewer: role('Betrachter'),
  teacher: role('Bildungsbegleiter'),
} as const;

function role(name: string): RoleRecord {
  return { id: `role-${name.toLowerCase().replaceAll(' ', '-')}`, name, path: `/${name}` };
}

/** The number at its end tells example people apart; the rest is any GUID. */
export function personId(number: number): string {
  return `5f0c2a4e-8d1b-4c3e-9a7f-${String(number).padStart(12, '0')}`;
}

function user(number: number, firstName: string, lastName: string, ...hasRoles: RoleRecord[]): Person {
  const username = `${firstName}-${lastName}`.toLowerCase();
  return newPerson({ id: personId(number), username, firstName, lastName, roles: hasRoles, eMail: `${username}@example.org` });
}

function participant(number: number, firstName: string, lastName: string, ...groups: GroupReference[]): Person {
  return { ...user(number, firstName, lastName), kind: 'student', eMail: null, groups };
}

const workshop = { id: 'group-workshop', name: 'Werkstatt', studentGridTemplateId: null };
const kitchen = { id: 'group-kitchen', name: 'Küche', studentGridTemplateId: null };

/** Each with the name of a portrait. */
const people: [Person, string][] = [
  [user(1, 'Anna', 'Berg', roles.administrator, roles.coordinator, roles.editor), 'woman-office-worker'],
  [user(2, 'Karim', 'Yilmaz', roles.coordinator), 'man-beard'],
  [user(3, 'Lena', 'Vogt', roles.editor), 'woman-artist'],
  [user(4, 'Oskar', 'Lindner', roles.viewer), 'older-person'],
  [user(5, 'Miriam', 'Sommer', roles.teacher), 'woman-teacher'],
  [participant(101, 'Tom', 'Krause', workshop), 'man-student'],
  [participant(102, 'Mia', 'Wolf', workshop, kitchen), 'woman-student'],
  [participant(103, 'Jonas', 'Frey'), 'man-cook'],
];

export function fillPeople(store: Store): void {
  const storedRoles = store.records<RoleRecord & { kind: Person['kind'] }>('roles');
  for (const known of Object.values(roles)) storedRoles.put({ ...known, kind: 'user' });
  storedRoles.put({ ...role('Teilnehmer'), kind: 'student' });
  const newGroup = { kind: 'student', description: '' };
  const groups = store.records<GroupReference & typeof newGroup & { parentGroupId?: string }>('groups');
  groups.put({ ...workshop, ...newGroup });
  groups.put({ ...kitchen, ...newGroup, parentGroupId: workshop.id });
  for (const [person, portrait] of people) store.records<Person>('people').put({ ...person, picturePath: picture(store, portrait) });
}
