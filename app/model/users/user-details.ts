import { defaultTtsVoice } from '../options/tts-languages';
import { UserInfo } from './user-info';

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

/** Any record with the fields of a user; what is missing takes its default. */
export type UserFields = { [K in keyof Omit<UserDetails, 'formatNameAs' | 'clone'>]?: UserDetails[K] | null };

/** A user or participant as staff manage them. */
export class UserDetails extends UserInfo {
  constructor(
    public enabled: boolean,
    public eMail: string | null = null,
    public birthday: string | null = null,
    public telephoneNumber: string | null = null,
    public rights: RightRecord[] = [],
    public roles: RoleRecord[] = [],
    public groups: GroupReference[] = [],
    /** The person's own board; 0: none. */
    public rootGridId = 0,
    public cardVersion = 1,
    public acousticFeedback = true,
    public hasQrLogin = false,
    public ttsSpeed = 1,
    public ttsVoice = defaultTtsVoice,
    public studentTemplateId: number | null = null,
    public studentTemplateName = '',
    public assignedStudentIds: string[] = [],
    public assignedGroupIds: string[] = [],
    /** Null: the system's setting applies. */
    public jumpToActivePage: boolean | null = null,
    /** Null: the system's setting applies. */
    public enableDynamicMode: boolean | null = null,
  ) {
    super('', '', '', '', null, null, 0, 0);
  }

  /**
   * Carries every field: the whole record goes back to the service when one field is edited,
   * so whatever got lost here would be wiped there.
   */
  static from(record: UserFields): UserDetails {
    const user = new UserDetails(
      record.enabled ?? false,
      record.eMail ?? undefined,
      record.birthday ?? undefined,
      record.telephoneNumber ?? undefined,
      [...(record.rights ?? [])],
      [...(record.roles ?? [])],
      [...(record.groups ?? [])],
      record.rootGridId ?? undefined,
      record.cardVersion ?? undefined,
      record.acousticFeedback ?? undefined,
      record.hasQrLogin ?? undefined,
      record.ttsSpeed ?? undefined,
      record.ttsVoice ?? undefined,
      record.studentTemplateId ?? undefined,
      record.studentTemplateName ?? undefined,
      [...(record.assignedStudentIds ?? [])],
      [...(record.assignedGroupIds ?? [])],
      record.jumpToActivePage ?? undefined,
      record.enableDynamicMode ?? undefined,
    );
    user.id = record.id ?? '';
    user.username = record.username ?? '';
    user.firstName = record.firstName ?? '';
    user.lastName = record.lastName ?? '';
    user.picturePath = record.picturePath ?? null;
    user.pictureObjectUrl = record.pictureObjectUrl ?? null;
    user.timeOut = record.timeOut ?? 0;
    user.rootGridRedirectTimeOut = record.rootGridRedirectTimeOut ?? 0;
    user.externalId = record.externalId;
    return user;
  }

  clone(): UserDetails {
    return UserDetails.from(this);
  }
}
