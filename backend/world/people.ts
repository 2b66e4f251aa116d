/*
 * Stores the roles, groups and people of the example world. The people and groups are lists in
 * code that refer to each other by small numbers, which personId turns into full ids; other parts
 * of the example world use the same numbers to reach the same people. fillPeople works out the
 * groups of each person from the member lists, so membership is written down in one place.
 */
import type { RoleRecord } from '../../app/model/users/user-details';
import { newPerson, type Person } from '../people/people';
import type { Store } from '../store/store';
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
  // "Restriktierter Bearbeiter" gets the id "role-restriktierter-bearbeiter", while the path keeps
  // capitals and the space. Renaming a role thus changes its id.
  return { id: `role-${name.toLowerCase().replaceAll(' ', '-')}`, name, path: `/${name}` };
}

/** The number at its end tells example people apart; the rest is any GUID. */
export function personId(number: number): string {
  // The last block of a GUID has twelve digits, so 103 becomes "000000000103".
  return `5f0c2a4e-8d1b-4c3e-9a7f-${String(number).padStart(12, '0')}`;
}

function user(number: number, firstName: string, lastName: string, ...hasRoles: RoleRecord[]): Person {
  const username = `${firstName}-${lastName}`.toLowerCase();
  return newPerson({ id: personId(number), username, firstName, lastName, roles: hasRoles, eMail: `${username}@example.org` });
}

function participant(number: number, firstName: string, lastName: string): Person {
  // The later fields replace those from user: a participant has no roles and no mail address, and
  // is told apart by the kind "student".
  return { ...user(number, firstName, lastName), kind: 'student', eMail: null };
}

/** Each with the name of a portrait. */
const people: [Person, string][] = [
  [user(1, 'Anna', 'Berg', roles.administrator, roles.coordinator, roles.editor), 'woman-office-worker'],
  [user(2, 'Karim', 'Yilmaz', roles.coordinator), 'man-beard'],
  [user(3, 'Lena', 'Vogt', roles.editor), 'woman-artist'],
  [user(4, 'Oskar', 'Lindner', roles.viewer), 'older-person'],
  [user(5, 'Miriam', 'Sommer', roles.teacher), 'woman-teacher'],
  [user(6, 'Emil', 'Kraft', roles.restrictedEditor), 'man-cook'],
  [user(7, 'Nadja', 'Kurz', roles.restrictedEditor), 'woman-farmer'],
  [participant(101, 'Tom', 'Krause'), 'man-student'],
  [participant(102, 'Mia', 'Wolf'), 'woman-student'],
  [participant(103, 'Jonas', 'Frey'), 'man-red-hair'],
  [participant(104, 'Aylin', 'Demir'), 'woman-with-headscarf'],
  [participant(105, 'Frieda', 'Lang'), 'woman-white-hair'],
];

interface ExampleGroup {
  id: string;
  kind: Person['kind'];
  name: string;
  description: string;
  parentGroupId?: string;
}

/** Each with the numbers of its members. */
const groups: [ExampleGroup, number[]][] = [
  [{ id: 'group-management', kind: 'user', name: 'Hausleitung', description: 'Wer das Haus leitet' }, [1, 2]],
  [{ id: 'group-cooks', kind: 'user', name: 'Küchenteam', description: 'Pflegt den Speiseplan' }, [6]],
  [{ id: 'group-workshop', kind: 'student', name: 'Werkstatt', description: 'Alle, die in der Werkstatt arbeiten' }, [101, 102]],
  [
    { id: 'group-kitchen', kind: 'student', name: 'Küche', description: 'Kochen, backen, abwaschen', parentGroupId: 'group-workshop' },
    [102, 104],
  ],
  [{ id: 'group-garden', kind: 'student', name: 'Garten', description: 'Säen, gießen, ernten', parentGroupId: 'group-workshop' }, [105]],
];

export function fillPeople(store: Store): void {
  const storedRoles = store.records<RoleRecord & { kind: Person['kind'] }>('roles');
  for (const known of Object.values(roles)) storedRoles.put({ ...known, kind: 'user' });
  // This role is stored for participants but is not part of roles, and no example person carries
  // it.
  storedRoles.put({ ...role('Teilnehmer'), kind: 'student' });
  for (const [group] of groups) store.records<ExampleGroup>('groups').put(group);

  const storedPeople = store.records<Person>('people');
  for (const [person, portrait] of people) {
    // Only direct membership counts. Mia (102) is listed in Werkstatt and Küche and gets both;
    // Aylin (104) is listed in Küche alone and does not get its parent group Werkstatt.
    const own = groups.filter(([, members]) => members.some((number) => personId(number) === person.id));
    storedPeople.put({
      ...person,
      picturePath: picture(store, portrait),
      groups: own.map(([{ id, name }]) => ({ id, name, studentGridTemplateId: null })),
    });
  }
  // Comes after the loop, because the teacher's record has to be stored before it can be changed.
  // map also passes an index to personId, which ignores it; a second parameter there would receive
  // it.
  storedPeople.change(personId(5), { assignedStudentIds: [101, 102, 103].map(personId), assignedGroupIds: ['group-workshop'] });
}
