import { type UserFields, userDetails } from '../users/user-details';
import { toUserCreateRequest, toUserUpdateRequest } from './user.mapper';

const stored: UserFields = {
  id: 'a1',
  username: 'anna',
  firstName: 'Anna',
  lastName: 'Berg',
  picturePath: 'pic',
  timeOut: 600,
  rootGridRedirectTimeOut: 120,
  externalId: null,
  enabled: true,
  eMail: 'anna@example.org',
  rights: [{ id: 'r' }],
  roles: [
    { id: '1', name: 'Betrachter', path: '/viewer' },
    { id: '2', name: 'Bearbeiter', path: '/editor' },
  ],
  groups: [{ id: 'g' }],
  rootGridId: 7,
  acousticFeedback: false,
  ttsSpeed: 1.2,
  ttsVoice: 'de-DE-KatjaNeural',
  studentTemplateId: 4,
  assignedStudentIds: ['s1', 's2'],
  assignedGroupIds: ['g1'],
  jumpToActivePage: false,
  enableDynamicMode: true,
};

describe('user requests', () => {
  it('carry everything a user had before his first name was changed', () => {
    const { email, ...request } = toUserUpdateRequest({ ...userDetails(stored), firstName: 'Anne' });
    const readAgain = userDetails({ ...stored, ...request, eMail: email });
    expect(readAgain).toEqual(userDetails({ ...stored, firstName: 'Anne' }));
    for (const field of ['password', 'roles', 'rights', 'groups']) expect(request).not.toHaveProperty(field);
  });

  it('create a user with roles by path and the dynamic mode under its other name', () => {
    const request = toUserCreateRequest({ ...userDetails(stored), password: 'secret', isPasswordTemporary: true });
    expect(request).toMatchObject({
      roles: ['/viewer', '/editor'],
      rights: ['r'],
      groups: ['g'],
      email: 'anna@example.org',
      password: 'secret',
      isPasswordTemporary: true,
      telephoneNumber: null,
      birthday: null,
      dynamicViewMode: true,
    });
    for (const field of ['enableDynamicMode', 'assignedStudentIds', 'id']) expect(request).not.toHaveProperty(field);
  });
});
