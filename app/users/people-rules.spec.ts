/*
 * Checks rules for editing people on plain values, without setting up Angular's test bed: what
 * late suggestions may fill in, which groups remain, what passes as an e-mail address and how
 * names are joined.
 */
import { userDetails } from '../model/users/user-details';
import { groupsThatExist } from './groups/group-choice.component';
import { PersonForm, isEmailAddress } from './person-form';
import { joinWithLastSeperator } from './template-runs';

// A suggestion alone is no change. Once timeOut is set to 30 by hand, the suggested 600 is
// dropped, while 120 still fills the field nobody touched.
it('suggestions that arrive late replace nothing that was entered', () => {
  const form = new PersonForm(userDetails());
  form.suggest({ enabled: true });
  expect(form.hasChanges()).toBe(false);
  form.change({ timeOut: 30 });
  form.suggest({ timeOut: 600, rootGridRedirectTimeOut: 120 });
  expect(form.user()).toMatchObject({ enabled: true, timeOut: 30, rootGridRedirectTimeOut: 120 });
});

// "kitchen" is found one level down in the tree and "hidden" in the third argument. "gone" is in
// neither and drops out.
it('somebody keeps his groups that are hidden here, and joins none that has gone', () => {
  const tree = [{ id: 'house', name: '', description: '', subGroups: [{ id: 'kitchen', name: '', description: '', subGroups: [] }] }];
  const groups = ['kitchen', 'hidden', 'gone'].map((id) => ({ id }));
  expect(groupsThatExist(groups, tree, [{ id: 'hidden' }]).map(({ id }) => id)).toEqual(['kitchen', 'hidden']);
});

// The refused ones lack a point after the at sign, contain a blank, or have a second at sign.
it.each([
  ['anna@example.org', true],
  ['anna@example', false],
  ['anna berg@example.org', false],
  ['a@b@example.org', false],
])('%s can be an e-mail address: %s', (text, isAddress) => expect(isEmailAddress(text)).toBe(isAddress));

// A single name gets no separator. Among three, "und" stands only before the last.
it.each([
  [['tn01'], 'tn01'],
  [['tn01', 'tn02', 'tn03'], 'tn01, tn02 und tn03'],
])('names %s are written one after the other', (names, text) => expect(joinWithLastSeperator(names)).toBe(text));
