import { defaultTtsVoice } from '../options/defaults';
import type { UserInfo } from './user-info';

export interface RightRecord {
  id: string;
}

export interface RoleRecord {
  id: string;
  /** German name, such as "Koordinator". */
  name: string;
  path: string;
}

/** A group as it stands in the record of a member. */
export interface GroupReference {
  id: string;
  name?: string;
  studentGridTemplateId?: number | null;
}

/** A user or participant as staff manage them. A change is a copy: `{ ...user, firstName }`. */
export interface UserDetails extends UserInfo {
  readonly enabled: boolean;
  readonly eMail: string | null;
  readonly birthday: string | null;
  readonly telephoneNumber: string | null;
  readonly rights: readonly RightRecord[];
  readonly roles: readonly RoleRecord[];
  readonly groups: readonly GroupReference[];
  /** The person's own board; 0: none. */
  readonly rootGridId: number;
  readonly cardVersion: number;
  readonly acousticFeedback: boolean;
  readonly hasQrLogin: boolean;
  readonly ttsSpeed: number;
  readonly ttsVoice: string;
  readonly studentTemplateId: number | null;
  readonly studentTemplateName: string;
  readonly assignedStudentIds: readonly string[];
  readonly assignedGroupIds: readonly string[];
  /** Null: the system's setting applies. */
  readonly jumpToActivePage: boolean | null;
  /** Null: the system's setting applies. */
  readonly enableDynamicMode: boolean | null;
}

/** Somebody who is about to be stored for the first time. */
export interface UserDraft extends UserDetails {
  readonly password: string;
  /** The person chooses another one at the first login. */
  readonly isPasswordTemporary: boolean;
}

/** Any record with the fields of a user; what is missing takes its default. */
export type UserFields = { [Key in keyof UserDetails]?: UserDetails[Key] | null };

/** What is sent when somebody is stored. The rest is the service's own, or has requests of its own. */
export type StoredUserFields = Required<
  Omit<
    UserDetails,
    'id' | 'birthday' | 'telephoneNumber' | 'rights' | 'roles' | 'groups' | 'cardVersion' | 'hasQrLogin' | 'studentTemplateName'
  >
>;

/**
 * Carries every field: the whole record goes back to the service when one field is edited,
 * so whatever got lost here would be wiped there.
 */
export function userDetails(fields: UserFields = {}): UserDetails {
  return {
    id: fields.id ?? '',
    username: fields.username ?? '',
    firstName: fields.firstName ?? '',
    lastName: fields.lastName ?? '',
    picturePath: fields.picturePath ?? null,
    timeOut: fields.timeOut ?? 0,
    rootGridRedirectTimeOut: fields.rootGridRedirectTimeOut ?? 0,
    externalId: fields.externalId,
    enabled: fields.enabled ?? false,
    eMail: fields.eMail ?? null,
    birthday: fields.birthday ?? null,
    telephoneNumber: fields.telephoneNumber ?? null,
    rights: fields.rights ?? [],
    roles: fields.roles ?? [],
    groups: fields.groups ?? [],
    rootGridId: fields.rootGridId ?? 0,
    cardVersion: fields.cardVersion ?? 1,
    acousticFeedback: fields.acousticFeedback ?? true,
    hasQrLogin: fields.hasQrLogin ?? false,
    ttsSpeed: fields.ttsSpeed ?? 1,
    ttsVoice: fields.ttsVoice ?? defaultTtsVoice,
    studentTemplateId: fields.studentTemplateId ?? null,
    studentTemplateName: fields.studentTemplateName ?? '',
    assignedStudentIds: fields.assignedStudentIds ?? [],
    assignedGroupIds: fields.assignedGroupIds ?? [],
    jumpToActivePage: fields.jumpToActivePage ?? null,
    enableDynamicMode: fields.enableDynamicMode ?? null,
  };
}
