import type { RoleName } from './access';

export interface RoleRecord {
  id: string;
  /** As the person administration names it; access tokens say "Bildungsbegleitung" instead of "Bildungsbegleiter". */
  name: string;
  path: string;
}

/** A user or a participant, with the fields that both administrations show. */
export interface Person {
  id: string;
  kind: 'user' | 'student';
  username: string;
  firstName: string;
  lastName: string;
  picturePath: string | null;
  /** Seconds without a touch until the person is logged out, and until the home board returns; 0 means never. */
  timeOut: number;
  rootGridRedirectTimeOut: number;
  externalId?: string;
  enabled: boolean;
  eMail: string | null;
  birthday: string | null;
  telephoneNumber: string | null;
  rights: { id: string }[];
  roles: RoleRecord[];
  groups: { id: string; name?: string }[];
  rootGridId: number;
  cardVersion: number;
  acousticFeedback: boolean;
  hasQrLogin: boolean;
  ttsSpeed: number;
  ttsVoice: string;
  studentTemplateId: number | null;
  studentTemplateName: string;
  assignedStudentIds: string[];
  assignedGroupIds: string[];
  jumpToActivePage: boolean | null;
  enableDynamicMode: boolean | null;
}

export function fullName({ firstName, lastName }: Person): string {
  return `${firstName} ${lastName}`.trim();
}

/** The role names that the access token carries. */
export function tokenRoles(person: Person): RoleName[] {
  const names: Record<string, RoleName> = {
    Administrator: 'Administrator',
    Koordinator: 'Koordinator',
    Bearbeiter: 'Bearbeiter',
    'Restriktierter Bearbeiter': 'Bearbeiter',
    Betrachter: 'Betrachter',
    Bildungsbegleiter: 'Bildungsbegleitung',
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
