import type { UserRecord } from '../../app/model/mappers/records/user.record';
import { type Asker, isCarer, isManager, type RoleName } from './access';
import { found, Refusal } from '../store/refusal';
import type { Store } from '../store/store';
import type { Terminal } from './terminal';

/** A user or a participant. */
export interface Person extends UserRecord {
  kind: 'user' | 'student';
}

export function fullName({ firstName, lastName }: Pick<Person, 'firstName' | 'lastName'>): string {
  return `${firstName} ${lastName}`.trim();
}

/**
 * The role names that the access token carries. The administration gives people one role only, so that role
 * brings along those that its work needs: whoever coordinates a house also builds its boards, whoever teaches makes
 * what is learned.
 */
export function tokenRoles(person: Person): RoleName[] {
  const names: Record<string, RoleName[]> = {
    Administrator: ['Administrator', 'Koordinator', 'Bearbeiter'],
    Koordinator: ['Koordinator', 'Bearbeiter'],
    Bearbeiter: ['Bearbeiter'],
    'Restriktierter Bearbeiter': ['Bearbeiter'],
    Betrachter: ['Betrachter'],
    Bildungsbegleiter: ['Bildungsbegleitung', 'Bearbeiter'],
  };
  const roles = person.roles.flatMap(({ name }) => names[name] ?? []);
  return person.kind === 'student' && roles.length === 0 ? ['Betrachter'] : [...new Set(roles)];
}

export function tokenGroups(person: Person): string[] {
  const groups = person.roles.filter(({ name }) => name === 'Restriktierter Bearbeiter').map(({ name }) => name);
  return person.kind === 'student' ? [...groups, 'Teilnehmer'] : groups;
}

/** Somebody with the values that apply when nothing else is said. */
export function newPerson(known: Partial<Person> & { id: string }): Person {
  return {
    kind: 'user',
    username: '',
    firstName: '',
    lastName: '',
    picturePath: null,
    timeOut: 0,
    rootGridRedirectTimeOut: 0,
    enabled: true,
    eMail: null,
    birthday: null,
    telephoneNumber: null,
    rights: [],
    roles: [],
    groups: [],
    rootGridId: 1,
    cardVersion: 1,
    acousticFeedback: true,
    hasQrLogin: false,
    ttsSpeed: 1,
    ttsVoice: 'de-DE-ConradNeural',
    studentTemplateId: null,
    studentTemplateName: '',
    assignedStudentIds: [],
    assignedGroupIds: [],
    jumpToActivePage: null,
    enableDynamicMode: null,
    ...known,
  };
}

/** The board on which somebody starts: his own, else that of one of his groups. */
export function startBoard(store: Store, asker: Asker): number | undefined {
  const { rootGridId, groups } = personWhoAsks(store, asker);
  const ofGroups = () => groups.map(({ id }) => store.records<{ id: string; rootGridId?: number | null }>('groups').get(id)?.rootGridId);
  return rootGridId || ofGroups().find(Boolean) || undefined;
}

/** Whoever asks; the viewer of a terminal has what the administration has set for the terminal. */
export function personWhoAsks(store: Store, { id }: Asker): Person {
  const known = store.records<Person>('people').get(id);
  if (known) return known;
  const terminal = store.records<Terminal>('terminals').get(id);
  return newPerson({ id, rootGridId: terminal?.rootGridId ?? 0, rootGridRedirectTimeOut: terminal?.rootGridRedirectTimeOut ?? 0 });
}

/** Participants are looked after by more people than users are. */
function isEntrusted({ kind }: Person, asker: Asker): boolean {
  return kind === 'student' ? isCarer(asker) : isManager(asker);
}

/** Refuses whom the asker doesn't look after. */
export function entrustedPerson(store: Store, id: string, asker: Asker): Person {
  const person = found(store.records<Person>('people').get(id));
  if (!isEntrusted(person, asker)) throw new Refusal(403, 'Dafür reichen Ihre Rechte nicht aus.');
  return person;
}

/** Many of the staff need to know who is there, and few how to reach him or when he was born. */
export function personSeenBy(asker: Asker, person: Person): Person {
  return isEntrusted(person, asker) ? person : { ...person, eMail: null, birthday: null, telephoneNumber: null, externalId: null };
}

/** Nobody looks after participants and groups that are gone. */
export function forgetAssignments(store: Store): void {
  const people = store.records<Person>('people');
  const groups = store.records('groups');
  for (const carer of people.where('kind', 'user')) {
    const assignedStudentIds = carer.assignedStudentIds.filter((id) => people.get(id));
    const assignedGroupIds = carer.assignedGroupIds.filter((id) => groups.get(id));
    const haveGone = assignedStudentIds.length < carer.assignedStudentIds.length || assignedGroupIds.length < carer.assignedGroupIds.length;
    if (haveGone) people.put({ ...carer, assignedStudentIds, assignedGroupIds });
  }
}
