/*
 * Checks TargetRights and the table service behind it through what a user would see: the icon, the
 * colour and the flag of a right. Each test calls setup, which fills the signals by hand in place
 * of loading, and then compares marks before or after some choices. Services that would ask a
 * server are replaced by stubs, while the hierarchy and table services are the real ones. Rows and
 * marks are worked out anew after each choice, so the helpers read them at the moment of the call.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { UserService } from '../../core/session/current-user/user.service';
import { PolicyService } from '../../core/session/rights/policy.service';
import type { SubjectRow } from '../../core/session/rights/rights-table-row';
import { type PolicyRule, PolicyTarget, TargetType } from '../../model/users/policy-rule';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import { userDetails } from '../../model/users/user-details';
import { allow, deny } from '../../testing/a-policy-rule';
import { PolicyTableService } from './policy-table.service';
import { TargetRights } from './target-rights';

const role = (name: string) => ({ id: name, name, path: '' });
/**
 * The id serves as first name too, which keeps expected values readable. Groups are given by id
 * alone, as that is what rules are compared with.
 */
const person = (id: string, roleName: string, ...groups: string[]) =>
  userDetails({ id, firstName: id, lastName: '', roles: [role(roleName)], groups: groups.map((group) => ({ id: group })) });
const group = (id: string) => ({ id, name: id, description: '', subGroups: [] });

/** The rights on panel 7, or on what else is given, of an editor "me" and a restricted editor "cook"; both are cooks. */
function setup(policies: PolicyRule[], { type = TargetType.Panel, inherited = [] as PolicyRule[] } = {}) {
  // The stubs answer with nothing, so all rules that count come from the arguments of setup.
  TestBed.configureTestingModule({
    providers: [
      TargetRights,
      { provide: UserService, useValue: { getRoles: async () => [], getGroups: async () => [] } },
      { provide: PolicyService, useValue: { getRulesForCurrentUser: () => of([]) } },
      { provide: GridService, useValue: {} },
    ],
  });
  const rights = TestBed.inject(TargetRights);
  // The target's type counts as well as its number: rules are kept only if both fit.
  rights.target.set(new PolicyTarget(7, type, ''));
  rights.users.set([person('me', 'Bearbeiter', 'cooks'), person('cook', 'Restriktierter Bearbeiter', 'cooks')]);
  rights.groups.set([group('cooks')]);
  rights.policies.set(policies);
  rights.inheritedRules.set(inherited);
  // Finds people and top groups by key. Ask again after each change, since an earlier row still
  // has the old status.
  const rowOf = (id: string): SubjectRow => [...rights.userContent(), ...rights.groupContent()].find(({ key }) => key === id)!.data;
  // Gives "check allowed-green", for example. A right that comes from the role has no colour, and
  // trim takes away the space left over.
  const markOf = (id: string, action: PolicyActionValue) =>
    `${rights.icons()[id][action].replace('custom-icon-', '')} ${rights.colors()[id][action]}`.trim();
  // Tells whom the next save would be about, people before groups.
  const changed = () => rights.changedRows().map(({ key }) => key);
  return { rights, rowOf, markOf, changed };
}

it('tells of each right whether it is given and where that comes from', () => {
  const { rowOf, markOf } = setup(
    [
      deny('Delete', { group: 'cooks' }),
      allow('Delete'),
      deny('Read', { user: 'cook', type: TargetType.Calendar }), // another thing with the same number
    ],
    {
      inherited: [
        allow('Create', { on: 3, group: 'cooks', reach: 'ToChildren' }),
        deny('Create', { on: 2, user: 'me', reach: 'ToChildren' }),
      ],
    },
  );
  // Both a group rule and an own rule speak about "Delete". The own one wins, although it stands
  // second in the list.
  expect([markOf('me', 'Delete'), rowOf('me').ruleStatus.canDelete]).toEqual(['check allowed-green', true]);
  // The same group rule reaches "cook", who has no rule of his own, and is marked as coming from
  // the group.
  expect([markOf('cook', 'Delete'), rowOf('cook').ruleStatus.canDelete]).toEqual(['groups forbidden-red', false]);
  // For the group itself that rule is its own, hence "cancel" instead of "groups".
  expect([markOf('cooks', 'Delete'), rowOf('cooks').ruleStatus.canDelete]).toEqual(['cancel forbidden-red', false]);
  // The group's rule on panel 3 comes first in the list, yet the one about "me" on panel 2
  // decides: inherited rules about the person are searched before those about groups.
  expect([markOf('me', 'Create'), rowOf('me').ruleStatus.canCreate]).toEqual(['inherited-rule forbidden-red', false]);
  expect([markOf('cook', 'Create'), rowOf('cook').ruleStatus.canCreate]).toEqual(['inherited-group allowed-green', true]);
  // No rule speaks about the position, so the role decides: Bearbeiter may, Restriktierter
  // Bearbeiter may not.
  expect([markOf('me', 'UpdatePosition'), rowOf('me').ruleStatus.canChangePosition]).toEqual(['favorite-marked', true]);
  expect([markOf('cook', 'UpdatePosition'), rowOf('cook').ruleStatus.canChangePosition]).toEqual(['favorite-marked', false]);
  // The denying rule is about a calendar and is filtered out. Reading is then granted by default,
  // even to a role that grants nothing else.
  expect([markOf('cook', 'Read'), rowOf('cook').ruleStatus.canRead]).toEqual(['favorite-marked', true]);
});

it('says of the ways to edit a panel what a rule on "Update" decides, unless one names them', () => {
  const { rowOf, markOf } = setup([allow('Update', { user: 'cook' }), deny('UpdateSettings', { group: 'cooks' })], {
    inherited: [deny('Update', { on: 3, group: 'cooks', reach: 'ToChildren' })],
  });
  // The own rule names only "Update", but still goes before the group's rule that names the
  // settings exactly: whose rule it is counts more than how closely it fits.
  expect([markOf('cook', 'UpdateSettings'), rowOf('cook').ruleStatus.canEditSettings]).toEqual(['check allowed-green', true]);
  expect([markOf('me', 'UpdateSettings'), rowOf('me').ruleStatus.canEditSettings]).toEqual(['groups forbidden-red', false]);
  // On panel 7 nothing about "Update" or the page content reaches "me", so the inherited group
  // rule on "Update" answers.
  expect([markOf('me', 'UpdatePageContent'), rowOf('me').ruleStatus.canEditPageContent]).toEqual(['inherited-group forbidden-red', false]);
});

it('says what menus do where groups disagree: an allowing rule wins, but about the ways to edit a panel the first', () => {
  // Two rules about the same group contradict each other, the denying one first, so the order of
  // the list shows which way of deciding is used.
  const { rowOf, markOf } = setup([deny(['Delete', 'Update'], { group: 'cooks' }), allow(['Delete', 'Update'], { group: 'cooks' })]);
  expect([markOf('me', 'Delete'), rowOf('me').ruleStatus.canDelete]).toEqual(['groups allowed-green', true]);
  expect([markOf('me', 'UpdateSettings'), rowOf('me').ruleStatus.canEditSettings]).toEqual(['groups forbidden-red', false]);
});

it('shows what a group will get on its members, but saves the group only', () => {
  const { rights, rowOf, markOf, changed } = setup([deny('UpdateSettings')]);
  // The choice is not saved, and still the marks below change, since they are worked out from the
  // planned rules.
  rights.onRuleChanged(rowOf('cooks'), 'UpdateSettings', true);
  expect(markOf('cooks', 'UpdateSettings')).toBe('check allowed-green');
  expect([markOf('cook', 'UpdateSettings'), rowOf('cook').ruleStatus.canEditSettings]).toEqual(['groups allowed-green', true]);
  // The member with a rule of its own is not touched by the new one of the group.
  expect(markOf('me', 'UpdateSettings')).toBe('cancel forbidden-red');
  expect(changed()).toEqual(['cooks']);
});

it('keeps the other rules of whom it changes, and makes no own rules of what comes from elsewhere', () => {
  const { rights, rowOf, markOf } = setup([
    allow('Update'),
    deny('Delete', { group: 'cooks' }),
    allow('UpdateGridSettings', { group: 'cooks' }),
  ]);
  // Choosing "Read" must neither lose the saved rule on "Update" nor turn the group's "Delete" or
  // the role's "Create" into own rules.
  rights.onRuleChanged(rowOf('me'), 'Read', false);
  expect(['Update', 'Read', 'Delete', 'Create'].map((action) => markOf('me', action as PolicyActionValue))).toEqual([
    'check allowed-green',
    'cancel forbidden-red',
    'groups forbidden-red',
    'favorite-marked',
  ]);
  // It says nothing about the members yet, since it doesn't reach the board behind the panel. The group has it all the same.
  expect([markOf('cooks', 'UpdateGridSettings'), markOf('cook', 'UpdateGridSettings')]).toEqual(['check allowed-green', 'favorite-marked']);
});

it('takes back one choice and leaves the others', () => {
  const { rights, rowOf, markOf, changed } = setup([]);
  rights.onRuleChanged(rowOf('me'), 'Read', false);
  rights.onRuleChanged(rowOf('me'), 'Delete', false);
  rights.dropChoice(rowOf('me'), 'Read');
  // After the first step one choice is left, so the row still counts as changed.
  expect([markOf('me', 'Read'), markOf('me', 'Delete'), changed()]).toEqual(['favorite-marked', 'cancel forbidden-red', ['me']]);
  rights.dropChoice(rowOf('me'), 'Delete');
  // With the last choice the whole draft goes, and nothing is left to save.
  expect(changed()).toEqual([]);
});

it('plans a reset on a calendar for the next save', () => {
  const type = TargetType.Calendar;
  // One rule carries both actions, so the reset has to take "Delete" out of it and leave "Update"
  // denied.
  const { rights, rowOf, markOf, changed } = setup([deny(['Update', 'Delete'], { user: 'me', type })], { type });
  rights.planReset(rowOf('me'), 'Delete');
  expect([markOf('me', 'Update'), markOf('me', 'Delete'), changed()]).toEqual(['cancel forbidden-red', 'favorite-marked', ['me']]);
});

it('lists people role by role, without those who only look where there is nothing to look at', () => {
  // Called only to set up the test bed; the people below go to the table service directly.
  setup([]);
  // Given in another order than expected, with a role "Gast" that is not listed for any target.
  const users = [person('viewer', 'Betrachter'), person('editor', 'Bearbeiter'), person('other', 'Gast'), person('boss', 'Koordinator')];
  const namesFor = (type: TargetType) =>
    TestBed.inject(PolicyTableService)
      .createTableContent(7, [], type, users)
      .map(({ key }) => key);
  // Groups are left out of the call, since passing them would skip the listing by role.
  expect(namesFor(TargetType.Panel)).toEqual(['boss', 'editor', 'viewer']);
  expect(namesFor(TargetType.Survey)).toEqual(['boss', 'editor']);
});
