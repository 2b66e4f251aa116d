/*
 * Checks that `userDetails` fills a partial user record up with defaults and that `formatNameAs`
 * builds a person's name from the name of a format.
 */
import { type UserFields, userDetails } from './user-details';
import { formatNameAs } from './user-info';

/**
 * `Required` makes the compiler ask for a value for any field added to `UserFields`, so the round
 * trip below stays complete. Several values differ from the defaults (`enabled`, `ttsVoice`,
 * `acousticFeedback`), so that a field lost on the way shows up.
 */
const anna: Required<UserFields> = {
  id: 'a1',
  username: 'anna',
  firstName: 'Anna',
  lastName: 'Berg',
  picturePath: 'pic',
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

describe('people', () => {
  it('keep every field of their record', () => {
    expect(userDetails(anna)).toEqual(anna);
  });

  it('have the values of somebody new where a record says nothing', () => {
    // Null counts like a missing field: both take the default.
    expect(userDetails({ roles: null, ttsVoice: null })).toEqual(userDetails());
    expect(userDetails()).toMatchObject({ id: '', enabled: false, roles: [], ttsVoice: 'de-DE-ConradNeural', acousticFeedback: true });
  });

  it.each([
    ['firstName lastName', 'Anna Berg'],
    ['lastName, firstName', 'Berg, Anna'],
    ['firstName lastNameLetter', 'Anna B.'],
    ['firstNameLetter lastName', 'A. Berg'],
    ['custom', 'Mama'],
    ['toString', undefined],
  ])('have their name written as %s', (format, name) => {
    // `toString` stands for an unknown format that every object inherits: a careless lookup would
    // find a function where undefined is due.
    expect(formatNameAs(userDetails(anna), format, 'Mama')).toBe(name);
  });
});
