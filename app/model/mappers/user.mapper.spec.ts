/*
 * Checks that no user field gets lost or renamed by accident on its way into the create and update
 * requests. One set of stored fields feeds both tests: it is spread into a full user, mapped, and
 * compared with the result.
 */
import { type StoredUserFields, userDetails } from '../users/user-details';
import { toUserCreateRequest, toUserUpdateRequest } from './user.mapper';

/** No field has its default, so that a lost one is noticed. */
const stored: StoredUserFields = {
  username: 'anna',
  firstName: 'Anna',
  lastName: 'Berg',
  picturePath: 'pic',
  timeOut: 600,
  rootGridRedirectTimeOut: 120,
  externalId: 'e1',
  enabled: true,
  eMail: 'anna@example.org',
  rootGridId: 7,
  acousticFeedback: false,
  ttsSpeed: 1.2,
  ttsVoice: 'de-DE-AmalaNeural',
  studentTemplateId: 4,
  assignedStudentIds: ['s1', 's2'],
  assignedGroupIds: ['g1'],
  jumpToActivePage: false,
  enableDynamicMode: true,
};
/**
 * Rights, roles and groups come on top of the stored fields, so the update test also notices if
 * one of them slips into that request.
 */
const person = userDetails({
  ...stored,
  id: 'a1',
  rights: [{ id: 'r' }],
  roles: [
    { id: '1', name: 'Betrachter', path: '/viewer' },
    { id: '2', name: 'Bearbeiter', path: '/editor' },
  ],
  groups: [{ id: 'g' }],
});

describe('user requests', () => {
  it('carry everything that is stored of a user, and nothing else', () => {
    const { email, ...request } = toUserUpdateRequest(person);
    // Only the mail address is named differently in the request. It is put back as `eMail`, after
    // which the rest must match `stored` field by field.
    expect({ ...request, eMail: email }).toEqual(stored);
  });

  it('create a user with roles by path and the dynamic mode under its other name', () => {
    const request = toUserCreateRequest({ ...person, password: 'secret', isPasswordTemporary: true });
    // The renamed fields and the two lists of assigned ids are taken out, since a create request
    // doesn't carry them under these names or at all.
    const { eMail, enableDynamicMode, assignedStudentIds: _, assignedGroupIds: __, ...others } = stored;
    expect(request).toEqual({
      ...others,
      email: eMail,
      dynamicViewMode: enableDynamicMode,
      roles: ['/viewer', '/editor'],
      rights: ['r'],
      groups: ['g'],
      password: 'secret',
      isPasswordTemporary: true,
      telephoneNumber: null,
      birthday: null,
    });
  });
});
