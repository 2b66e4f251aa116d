import { newPerson, type Person, type RoleRecord } from '../people';
import type { Store } from '../store';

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
function personId(number: number): string {
  return `5f0c2a4e-8d1b-4c3e-9a7f-${String(number).padStart(12, '0')}`;
}

function user(number: number, firstName: string, lastName: string, ...hasRoles: RoleRecord[]): Person {
  const username = `${firstName}-${lastName}`.toLowerCase();
  return newPerson({ id: personId(number), username, firstName, lastName, roles: hasRoles, eMail: `${username}@example.org` });
}

export function fillPeople(store: Store): void {
  const people = [
    user(1, 'Anna', 'Berg', roles.administrator, roles.coordinator, roles.editor),
    user(2, 'Karim', 'Yilmaz', roles.coordinator),
    user(3, 'Lena', 'Vogt', roles.editor),
    user(4, 'Oskar', 'Lindner', roles.viewer),
    user(5, 'Miriam', 'Sommer', roles.teacher),
    { ...user(101, 'Tom', 'Krause'), kind: 'student' as const },
  ];
  for (const person of people) store.records<Person>('people').put(person);
}
