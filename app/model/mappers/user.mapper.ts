/*
 * Builds the two requests that save a user, one for a new account and one for changes. Both copy
 * the profile and settings field by field and send `eMail` as `email`. They differ in the rest:
 * creation carries password, roles, rights and groups, an update the assigned students and groups.
 */
import type { UserDetails, UserDraft } from '../users/user-details';
import type { UserCreateRequest, UserUpdateRequest } from './records/user.record';

/**
 * Roles go by path but rights and groups by id, so a role "1" with path "/viewer" is sent as
 * "/viewer". The dynamic mode is called `dynamicViewMode` here and `enableDynamicMode` in the
 * update.
 */
export function toUserCreateRequest(user: UserDraft): UserCreateRequest {
  return {
    enabled: user.enabled,
    username: user.username,
    roles: user.roles.map((role) => role.path),
    rights: user.rights.map((right) => right.id),
    groups: user.groups.map((group) => group.id),
    firstName: user.firstName,
    lastName: user.lastName,
    password: user.password,
    isPasswordTemporary: user.isPasswordTemporary,
    email: user.eMail,
    telephoneNumber: null,
    birthday: null,
    picturePath: user.picturePath,
    timeOut: user.timeOut,
    rootGridRedirectTimeOut: user.rootGridRedirectTimeOut,
    acousticFeedback: user.acousticFeedback,
    rootGridId: user.rootGridId,
    ttsVoice: user.ttsVoice,
    ttsSpeed: user.ttsSpeed,
    studentTemplateId: user.studentTemplateId,
    externalId: user.externalId,
    jumpToActivePage: user.jumpToActivePage,
    dynamicViewMode: user.enableDynamicMode,
  };
}

/**
 * Changed roles, rights or groups aren't part of this request. The id lists are copied, so the
 * request doesn't share its arrays with the user.
 */
export function toUserUpdateRequest(user: UserDetails): UserUpdateRequest {
  return {
    enabled: user.enabled,
    username: user.username,
    firstName: user.firstName,
    lastName: user.lastName,
    email: user.eMail,
    picturePath: user.picturePath,
    timeOut: user.timeOut,
    rootGridRedirectTimeOut: user.rootGridRedirectTimeOut,
    acousticFeedback: user.acousticFeedback,
    ttsSpeed: user.ttsSpeed,
    ttsVoice: user.ttsVoice,
    rootGridId: user.rootGridId,
    studentTemplateId: user.studentTemplateId,
    externalId: user.externalId,
    assignedStudentIds: [...user.assignedStudentIds],
    assignedGroupIds: [...user.assignedGroupIds],
    jumpToActivePage: user.jumpToActivePage,
    enableDynamicMode: user.enableDynamicMode,
  };
}
