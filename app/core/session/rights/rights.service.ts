import { Injectable, inject, signal } from '@angular/core';
import { catchError, firstValueFrom, of } from 'rxjs';
import { GroupKind } from '../../../model/users/group-kind';
import { PolicyActionFlags } from '../../../model/users/policy-action';
import { type PolicyRule, TargetType } from '../../../model/users/policy-rule';
import { PolicyActionTable } from '../../../model/users/policy-tables';
import { GridService } from '../../boards/grid.service';
import { UserService } from '../current-user/user.service';
import { PolicyService } from './policy.service';
import type { RightsMarks, RightsTableRow } from './rights-table-row';
import { allows, carries, hasGroupSubject, hasUserSubject, isAbout, isInheriting, targets } from './rule-checks';

/**
 * Finds the rules that a board inherits: those on the panel that leads to it, and on the panels above.
 *
 * Both lists are signals inside, so what a template asks here is asked again when they change.
 */
@Injectable({ providedIn: 'root' })
export class RightsService {
  private readonly policyService = inject(PolicyService);
  private readonly gridService = inject(GridService);
  private readonly userService = inject(UserService);
  private readonly ownRules = signal<readonly PolicyRule[]>([]);
  private readonly foundRules = signal<readonly PolicyRule[]>([]);
  private latestWalk: Promise<void> = Promise.resolve();

  constructor() {
    this.refreshRules().catch(() => undefined); // the board asks again; the failure is logged with the request
  }

  /** The current user's rules. */
  get rules(): readonly PolicyRule[] {
    return this.ownRules();
  }

  /** The rules that the latest walk found, those of the nearest panel first. */
  get inheritedPanelRules(): readonly PolicyRule[] {
    return this.foundRules();
  }

  async refreshRules(): Promise<void> {
    this.ownRules.set(await firstValueFrom(this.policyService.getRulesForCurrentUser()));
  }

  /** Collects what the board inherits; when the promise resolves, `inheritedPanelRules` hold it. */
  checkInheritance(gridId: number): Promise<true> {
    return this.checkInheritanceWithGivenRules(gridId, this.rules);
  }

  async checkInheritanceWithGivenRules(gridId: number, rules: readonly PolicyRule[]): Promise<true> {
    const walk = this.collectInheritedRules(gridId, rules).then((found) => {
      // The latest walk wins: an older one would bring back the rules of a board that the user has left.
      if (this.latestWalk === walk) this.foundRules.set(found);
    });
    this.latestWalk = walk;
    // Whoever was overtaken waits for the newer walk, so that he doesn't read the list of the one before.
    let awaited;
    do {
      awaited = this.latestWalk;
      await awaited;
    } while (awaited !== this.latestWalk);
    return true;
  }

  /** The inherited rule that decides about the action: rules for users come before those for groups. */
  getAppliedInheritedRule(action: string): PolicyRule | undefined {
    const rules = this.inheritedPanelRules;
    if (rules.length === 1) return carries(rules[0], action) ? rules[0] : undefined;
    return this.getRule(rules, action);
  }

  getRule(rules: readonly PolicyRule[], action: string): PolicyRule | undefined {
    const carrying = rules.filter((rule) => carries(rule, action));
    return carrying.find(hasUserSubject) ?? carrying.find(hasGroupSubject);
  }

  getInheritedRules(panelId: number, rules: readonly PolicyRule[]): PolicyRule[] {
    return rules.filter((rule) => isInheriting(rule) && targets(rule, panelId, TargetType.Panel));
  }

  // The rights editor

  /** Marks the row's cell when a rule on one of the panels above decides about the action. */
  async checkInheritancesForAction(
    gridId: number,
    allRules: readonly PolicyRule[],
    row: RightsTableRow,
    action: string,
    icons: RightsMarks,
    colors: RightsMarks,
    targetType: TargetType,
    isUserMode: boolean,
  ): Promise<void> {
    const candidates = isUserMode
      ? this.getUserPolicyInheritanceRules(allRules, targetType, row)
      : this.getGroupPolicyInheritanceRules(allRules, row.data.id);
    if (!candidates.length) return;
    const isHome = (id: number) => firstValueFrom(this.gridService.isRoot(id).pipe(catchError(() => of(false))));
    for await (const panelId of this.panelsAbove(gridId, isHome)) {
      const found = candidates.filter((rule) => targets(rule, panelId, TargetType.Panel));
      for (const rule of found) {
        if (carries(rule, action)) this.setIconsAndColorsByActions(row, action, icons, colors, allows(rule), !isUserMode);
      }
      if (found.length) return;
    }
  }

  /** The first rule decides: a cell that is marked as ruled by inheritance stays as it is. */
  setIconsAndColorsByActions(
    row: RightsTableRow,
    action: string,
    icons: RightsMarks,
    colors: RightsMarks,
    isAllowed: boolean,
    isGroupMode: boolean,
  ): void {
    const { id, groups, ruleStatus } = row.data;
    if (icons[id]?.[action] === 'custom-icon-inherited-rule') return;
    const isOfGroup = isGroupMode && groups.length > 0;
    (icons[id] ??= {})[action] = isOfGroup ? 'custom-icon-inherited-group' : 'custom-icon-inherited-rule';
    (colors[id] ??= {})[action] = isAllowed ? 'allowed-green' : 'forbidden-red';
    const entry = PolicyActionTable.find(({ value }) => value === action);
    if (entry) ruleStatus[PolicyActionFlags[entry.id as keyof typeof PolicyActionFlags]] = isAllowed;
  }

  getUserPolicyInheritanceRules(rules: readonly PolicyRule[], targetType: TargetType, { data }: RightsTableRow): PolicyRule[] {
    const groupIds = new Set(data.groups.map(({ id }) => id));
    return rules.filter(
      (rule) =>
        isInheriting(rule) &&
        rule.target.targetType === targetType &&
        (rule.subject.userId === data.id || (!!rule.subject.groupId && groupIds.has(rule.subject.groupId))),
    );
  }

  getGroupPolicyInheritanceRules(rules: readonly PolicyRule[], groupId: string): PolicyRule[] {
    return rules.filter((rule) => isInheriting(rule) && rule.subject.groupId === groupId);
  }

  // One action on one panel: allowed unless a rule on the panel itself forbids it

  can(action: string, panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    const ofSubject = rules ? rules.filter((rule) => isAbout(rule, subjectId)) : this.rules;
    return !ofSubject.some((rule) => carries(rule, action) && targets(rule, panelId, TargetType.Panel) && !allows(rule));
  }

  canCreate(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Create', panelId, subjectId, rules);
  }

  canRead(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Read', panelId, subjectId, rules);
  }

  canEdit(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Update', panelId, subjectId, rules);
  }

  canDelete(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Delete', panelId, subjectId, rules);
  }

  canCreateSubgrid(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('CreateSubgrid', panelId, subjectId, rules);
  }

  canDeleteSubgrid(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('DeleteSubgrid', panelId, subjectId, rules);
  }

  canMovePanel(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdatePosition', panelId, subjectId, rules);
  }

  canEditPageContent(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdatePageContent', panelId, subjectId, rules);
  }

  canEditPanelContent(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdatePanelContent', panelId, subjectId, rules);
  }

  canUpdateSettings(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdateSettings', panelId, subjectId, rules);
  }

  /** The panel that leads to the board decides, then what the board inherits, then the user's group. */
  async checkIfUserCanAddPanel(gridId: number): Promise<boolean> {
    const leading = await firstValueFrom(this.gridService.getParentPanel(gridId));
    const rule =
      (leading && this.rules.find((own) => carries(own, 'Create') && targets(own, leading.id, TargetType.Panel))) ??
      this.inheritedPanelRules.find((inherited) => carries(inherited, 'Create'));
    if (rule) return allows(rule);
    return !(await this.userService.getGroups()).includes(GroupKind.restrictedEditor);
  }

  /** Some inherited rule says something about one of the two actions. */
  isRuled(action: string, otherAction: string): boolean {
    return this.inheritedPanelRules.some((rule) => carries(rule, action) || carries(rule, otherAction));
  }

  private async collectInheritedRules(gridId: number, rules: readonly PolicyRule[]): Promise<PolicyRule[]> {
    const inheriting = rules.filter(isInheriting);
    if (!inheriting.length) return [];
    const productRoot$ = this.gridService.dadezRootGrid$.pipe(catchError(() => of(-1)));
    const productRoot = await firstValueFrom(productRoot$, { defaultValue: -1 });
    const found: PolicyRule[] = [];
    for await (const panelId of this.panelsAbove(gridId, (id) => id === productRoot)) {
      found.push(...inheriting.filter((rule) => targets(rule, panelId, TargetType.Panel)));
    }
    return found;
  }

  /** The panel that leads to the board, the one that leads to its board, and so on, up to a board that `isTop` names. */
  private async *panelsAbove(gridId: number, isTop: (id: number) => boolean | Promise<boolean>): AsyncGenerator<number> {
    const seen = new Set<number>(); // boards can contain each other
    for (let current = gridId; !seen.has(current) && !(await isTop(current));) {
      seen.add(current);
      // A parent that can't be found out ends the way as if the top had been reached.
      const parent = await firstValueFrom(this.gridService.getParentGrid(current).pipe(catchError(() => of(undefined))));
      if (!parent) return;
      const leading = parent.panels.find(({ navigationGridId }) => navigationGridId === current);
      if (leading) yield leading.id;
      current = parent.id;
    }
  }
}
