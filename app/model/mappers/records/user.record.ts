import type { GroupReference, RightRecord, RoleRecord } from '../../users/user-details';

/** A user or participant. Requests differ in names: they say "email". */
export interface UserRecord {
  id: string;
  username: string;
  firstName: string;
  lastName: string;
  /** File id. */
  picturePath: string | null;
  timeOut: number;
  rootGridRedirectTimeOut: number;
  externalId?: string | null;
  enabled: boolean;
  eMail: string | null;
  birthday: string | null;
  telephoneNumber: string | null;
  rights: RightRecord[];
  roles: RoleRecord[];
  groups: GroupReference[];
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

/** What both requests send of a user. */
interface UserRequest {
  enabled: boolean;
  username: string;
  firstName: string;
  lastName: string;
  email?: string | null;
  picturePath?: string | null;
  timeOut: number;
  rootGridRedirectTimeOut: number;
  acousticFeedback: boolean;
  rootGridId: number;
  ttsVoice: string;
  ttsSpeed: number;
  studentTemplateId?: number | null;
  externalId?: string | null;
  jumpToActivePage?: boolean | null;
}

export interface UserCreateRequest extends UserRequest {
  /** Paths. */
  roles: string[];
  /** Ids. */
  rights: string[];
  /** Ids. */
  groups: string[];
  password: string;
  isPasswordTemporary: boolean;
  telephoneNumber: null;
  birthday: null;
  /** Called `enableDynamicMode` everywhere else. */
  dynamicViewMode?: boolean | null;
}

/** Roles, rights, groups and password have requests of their own. */
export interface UserUpdateRequest extends UserRequest {
  assignedStudentIds: string[];
  assignedGroupIds: string[];
  enableDynamicMode?: boolean | null;
}
