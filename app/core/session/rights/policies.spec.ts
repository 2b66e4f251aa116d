/*
 * Checks how rules, roles, groups and the tree of boards together decide what the current user may
 * do. The real services for rights run against mocked users, policies and boards: a test sets the
 * answers, has them loaded and then asks for decisions. Rules on a single panel come first, then
 * those inherited on the way up from a board, and at last access to the grid editor, which builds
 * on both. Decisions such as canUserDoAction are given at once from what is loaded, so the loading
 * must be awaited before.
 */
import { TestBed } from '@angular/core/testing';
import { type Observable, Subject, of, throwError } from 'rxjs';
import { GroupKind } from '../../../model/users/group-kind';
import { type PolicyRule, TargetType } from '../../../model/users/policy-rule';
import type { PolicyActionValue } from '../../../model/users/policy-tables';
import { Role } from '../../../model/users/role';
import { allow, deny } from '../../../testing/a-policy-rule';
import { GridService } from '../../boards/grid.service';
import { PanelService } from '../../boards/panel.service';
import { UserService } from '../current-user/user.service';
import { EditorAccessService } from './editor-access.service';
import { PolicyHierarchyService } from './policy-hierarchy.service';
import { PolicyService } from './policy.service';
import { RightsService } from './rights.service';

/** Boards by id, each with the panel (its id is ten times the board's) that leads on to the next board. */
function boards(parents: Record<number, number>) {
  // With { 5: 4, 4: 1 }, board 5 is reached by panel 50 on board 4, and board 4 by panel 40 on
  // board 1.
  const panels = (id: number) =>
    Object.entries(parents)
      .filter(([, parent]) => parent === id)
      .map(([child]) => ({ id: Number(child) * 10, navigationGridId: Number(child) }));
  // A board without an entry, such as 1, has no parent; undefined marks the end of the way up.
  return (id: number): Observable<unknown> => of(parents[id] ? { id: parents[id], panels: panels(parents[id]) } : undefined);
}

describe('rights', () => {
  const user = { getRoles: vi.fn(), getGroups: vi.fn() };
  const policies = { getRulesForCurrentUser: vi.fn() };
  // Board 50 has no parent in the tree and has nothing to do with panel 50, which leads to board
  // 5.
  const grids = { dadezRootGrid$: of(1), getParentGrid: vi.fn(), isRoot: (id: number) => of(id === 1), getDummyGridId: () => of(50) };

  // The answers must be set before the services load them. A test may call this twice; the later
  // rules then replace the earlier ones.
  async function setUp(rules: PolicyRule[], roles = [Role.Viewer], groups: GroupKind[] = []): Promise<void> {
    policies.getRulesForCurrentUser.mockReturnValue(of(rules));
    user.getRoles.mockResolvedValue(roles);
    user.getGroups.mockResolvedValue(groups);
    await TestBed.inject(PolicyHierarchyService).refreshRules();
    await TestBed.inject(PolicyHierarchyService).getUserRoles();
    await TestBed.inject(RightsService).refreshRules();
  }

  // The mocks are shared by the tests, so a tree or an answer that one test has put in must be
  // taken back before the next.
  beforeEach(() => {
    grids.getParentGrid.mockReset().mockImplementation(boards({ 5: 4, 4: 1 }));
    policies.getRulesForCurrentUser.mockReset().mockReturnValue(of([]));
    user.getRoles.mockReset().mockResolvedValue([]);
    user.getGroups.mockReset().mockResolvedValue([]);
    TestBed.configureTestingModule({
      providers: [
        { provide: UserService, useValue: user },
        { provide: PolicyService, useValue: policies },
        { provide: GridService, useValue: grids },
        { provide: PanelService, useValue: { getKnownNameTree: () => of([]) } },
      ],
    });
  });

  // The user is a viewer, whose role allows no changes, so a true for changing can only come from
  // a rule. Rules for groups count although getGroups answers with none. Reach works in two
  // directions: a group's "ToChildren" rule can forbid the panel itself but not allow it, while
  // "UpdateGridSettings" concerns the board behind the panel and so needs a rule that reaches
  // beyond it.
  it.each<[string, PolicyActionValue, boolean, PolicyRule[]]>([
    ['a user rule beats a group rule', 'Delete', false, [allow('Delete', { group: 'g' }), deny('Delete')]],
    ['among group rules one that allows wins', 'Update', true, [deny('Update', { group: 'g' }), allow('Update', { group: 'h' })]],
    ['a rule for what lies below forbids a group the panel, too', 'Delete', false, [deny('Delete', { group: 'g', reach: 'ToChildren' })]],
    ['but does not allow it', 'Delete', false, [allow('Delete', { group: 'g', reach: 'ToChildren' })]],
    ['a rule for the panel alone says nothing about the board behind it', 'UpdateGridSettings', false, [allow('UpdateGridSettings')]],
    ['one that reaches further does', 'UpdateGridSettings', true, [allow('UpdateGridSettings', { user: 'me', reach: 'ToChildren' })]],
    ['a calendar with the same number is another thing', 'Read', true, [deny('Read', { user: 'me', type: TargetType.Calendar })]],
    ['looking is allowed where nothing is ruled', 'Read', true, []],
    ['changing is not', 'Update', false, []],
  ])('%s', async (_, action, isAllowed, rules) => {
    await setUp(rules);
    expect(TestBed.inject(PolicyHierarchyService).canUserDoAction(action, 7, TargetType.Panel)).toBe(isAllowed);
  });

  // The cast gets a number past the declared type, as it may come at run time. A strict comparison
  // of 12 with '12' would miss the group. Rules and groups are passed in directly, so nothing has
  // to be loaded.
  it('knows a group again whose id comes as a number here, as text there', () => {
    const rules = [allow('Update', { group: 12 as unknown as string })];
    const status = TestBed.inject(PolicyHierarchyService).getHierarchyStatus('Update', 7, TargetType.Panel, rules, 'me', [{ id: '12' }]);
    expect(status).toBe('group_allowed');
  });

  // Being an administrator isn't enough to change a panel, and the restricted group takes away
  // what the coordinator's role would give. Both ways of asking must agree.
  it.each<[string, Role[], GroupKind[], boolean]>([
    ['an editor', [Role.Editor], [], true],
    ['a restricted coordinator', [Role.Coordinator], [GroupKind.restrictedEditor], false],
    ['an administrator without further roles', [Role.Administrator], [], false],
  ])('lets the role decide where nothing is ruled: %s', async (_, roles, groups, isAllowed) => {
    await setUp([], roles, groups);
    expect(TestBed.inject(PolicyHierarchyService).canUserDoAction('Update', 7, TargetType.Panel)).toBe(isAllowed);
    expect(TestBed.inject(PolicyHierarchyService).checkUpdateConditions('UpdatePageContent', 7)).toBe(isAllowed);
  });

  it('takes a rule on "Update" for a way to edit that no rule names', async () => {
    const canEditPages = () => TestBed.inject(PolicyHierarchyService).checkUpdateConditions('UpdatePageContent', 7);
    await setUp([allow('Update')]);
    expect(canEditPages()).toBe(true);
    await setUp([allow('Update'), deny('UpdatePageContent')]);
    expect(canEditPages()).toBe(false);
  });

  it('inherits the rules of the panels above, the nearest first, and applies them', async () => {
    // The way up from board 5 passes panel 50, then panel 40. The rules are handed over with the
    // far one first, so the expected order can only come from the way itself. Of the others, one
    // doesn't reach below its panel, and one is for a survey that merely shares the number 40.
    const near = allow('Update', { on: 50, group: 'g', reach: 'ToSelfAndChildren' });
    const far = deny('Update', { on: 40, user: 'me', reach: 'ToChildren' });
    const others = [deny('Update', { on: 50 }), deny('Update', { on: 40, user: 'me', reach: 'ToChildren', type: TargetType.Survey })];
    await setUp([far, near, ...others]);
    const rights = TestBed.inject(RightsService);
    await rights.checkInheritance(5);
    expect(rights.inheritedPanelRules).toEqual([near, far]);
    expect(rights.getAppliedInheritedRule('Update')).toBe(far); // rules for users come first
    expect(TestBed.inject(PolicyHierarchyService).canUserDoAction('Update', 7, TargetType.Panel)).toBe(false);

    await rights.checkInheritance(1); // the top inherits nothing
    expect(rights.inheritedPanelRules).toEqual([]);
  });

  // The rule on panel 50 has no reach, so board 5 doesn't inherit it, yet it decides about that
  // board. Board 4 is asked on panel 40, where nothing is ruled, and the editor's role allows it.
  it('asks rules about the board itself on the panel that leads there, also where nothing is inherited', async () => {
    await setUp([deny('UpdateGridSettings', { on: 50, group: 'g' })], [Role.Editor]);
    const rights = TestBed.inject(PolicyHierarchyService);
    await rights.loadRights([5, 4]);
    expect([5, 4].map((gridId) => rights.mayChangeBoard(gridId))).toEqual([false, true]);
  });

  it('ends the way up where boards contain each other or a parent cannot be found out', async () => {
    const ruleOnWay = deny('Read', { on: 50, user: 'me', reach: 'ToChildren' });
    await setUp([ruleOnWay]);
    const rights = TestBed.inject(RightsService);
    // Board 5 lies in 4 and 4 in 5. Without a stop at a board already passed, the walk would never
    // end; the rule must also be found just once.
    grids.getParentGrid.mockImplementation(boards({ 5: 4, 4: 5 }));
    await rights.checkInheritance(5);
    expect(rights.inheritedPanelRules).toEqual([ruleOnWay]);
    // The parent of 5 is found, that of 4 fails. What was gathered up to there stays, and the
    // error doesn't reach the caller.
    grids.getParentGrid.mockImplementation((id: number) => (id === 5 ? boards({ 5: 4 })(5) : throwError(() => new Error('offline'))));
    await rights.checkInheritance(5);
    expect(rights.inheritedPanelRules).toEqual([ruleOnWay]);
  });

  it('keeps the rules of the board opened last, however late those of the one before arrive', async () => {
    const [onFive, onSix] = [50, 60].map((on) => deny('Read', { on, user: 'me', reach: 'ToChildren' }));
    await setUp([onFive, onSix]);
    const slow$ = new Subject<unknown>();
    const fast = boards({ 6: 1 });
    grids.getParentGrid.mockImplementation((id: number) => (id === 5 ? slow$ : fast(id)));
    const rights = TestBed.inject(RightsService);
    const first = rights.checkInheritance(5);
    await rights.checkInheritance(6);
    // The subject emits but never completes, so the walk has to go on with the first value. By now
    // board 6 is the current one, and this late answer must not replace its rules.
    slow$.next({ id: 1, panels: [{ id: 50, navigationGridId: 5 }] });
    await first;
    expect(rights.inheritedPanelRules).toEqual([onSix]);
    // Boards 5 and 6 each keep their own inherited denial, whichever was opened last. Nothing is
    // known for 7, so reading is allowed there.
    const readableOn = [5, 6, 7].filter((parentGridId) => TestBed.inject(PolicyHierarchyService).may('Read', { id: 7, parentGridId }));
    expect([rights.inheritedBy(5), readableOn]).toEqual([[onFive], [7]]);
  });

  it('leaves calendars and surveys alone, whatever the board inherits', async () => {
    // The restricted group leaves the editor's role without effect, so only the inherited rule can
    // allow deleting, and it does so for panels alone.
    await setUp([allow('Delete', { on: 50, user: 'me', reach: 'ToSelfAndChildren' })], [Role.Editor], [GroupKind.restrictedEditor]);
    await TestBed.inject(RightsService).checkInheritance(5);
    const mayDelete = (type: TargetType) => TestBed.inject(PolicyHierarchyService).canUserDoAction('Delete', 7, type);
    expect([TargetType.Panel, TargetType.Calendar, TargetType.Survey].map(mayDelete)).toEqual([true, false, false]);
  });

  // Boards 1 and 50 have no parent, so the role decides: a teacher may edit either, an editor only
  // the one that getDummyGridId names. Board 5 is decided by a rule on panel 50, which must reach
  // beyond the panel.
  it.each<[string, number, Role[], PolicyRule[], boolean]>([
    ['a home board for a teacher', 1, [Role.Teacher], [], true],
    ['a home board for an editor', 1, [Role.Editor], [], false],
    ['the holding board of calendars for an editor', 50, [Role.Editor], [], true],
    [
      'a board below by the panel that leads to it',
      5,
      [Role.Viewer],
      [allow('UpdateGridSettings', { on: 50, user: 'me', reach: 'ToChildren' })],
      true,
    ],
    ['a board below for a viewer without a rule', 5, [Role.Viewer], [], false],
  ])('opens the grid editor for %s', async (_, gridId, roles, rules, isOpen) => {
    await setUp(rules, roles);
    expect(await TestBed.inject(EditorAccessService).canAccessEditor(gridId)).toBe(isOpen);
  });
});
