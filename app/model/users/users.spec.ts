import { UserDetails, type UserFields } from './user-details';

const anna: Required<UserFields> = {
  id: 'a1',
  username: 'anna',
  firstName: 'Anna',
  lastName: 'Berg',
  picturePath: 'pic',
  pictureObjectUrl: 'blob:pic',
  timeOut: 600,
  rootGridRedirectTimeOut: 120,
  externalId: 'ext',
  enabled: true,
  eMail: 'anna@example.org',
  birthday: '1990-01-01',
  telephoneNumber: '123',
  rights: [{ id: 'r' }],
  roles: [{ id: 'o', name: 'Betrachter', path: '/viewer' }],
  groups: [{ id: 'g' }],
  rootGridId: 7,
  cardVersion: 3,
  acousticFeedback: false,
  hasQrLogin: true,
  ttsSpeed: 1.2,
  ttsVoice: 'de-DE-KatjaNeural',
  studentTemplateId: 4,
  studentTemplateName: 'Vorlage',
  assignedStudentIds: ['s1', 's2'],
  assignedGroupIds: ['g1'],
  jumpToActivePage: false,
  enableDynamicMode: true,
};

describe('UserDetails', () => {
  it('keeps every field of a record and of a copy, with lists of its own', () => {
    const copy = UserDetails.from(anna).clone();
    expect({ ...copy }).toEqual(anna);
    copy.assignedStudentIds.push('s3');
    copy.roles.pop();
    expect(anna.assignedStudentIds).toHaveLength(2);
    expect(anna.roles).toHaveLength(1);
  });

  it('reads an empty record with the values of a new user', () => {
    const { enabled, ...rest } = UserDetails.from({ roles: null, ttsVoice: null });
    expect(enabled).toBe(false);
    expect(rest).toEqual({ ...new UserDetails(true), enabled: undefined });
  });

  it.each([
    ['firstName lastName', 'Anna Berg'],
    ['lastName, firstName', 'Berg, Anna'],
    ['firstName lastNameLetter', 'Anna B.'],
    ['firstNameLetter lastName', 'A. Berg'],
    ['custom', 'Mama'],
    ['toString', undefined],
  ])('writes the name as %s', (format, name) => {
    expect(UserDetails.from(anna).formatNameAs(format, 'Mama')).toBe(name);
  });
});
