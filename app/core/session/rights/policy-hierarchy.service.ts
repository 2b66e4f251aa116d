import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Panel } from '../../../model/board/panel';
import { GroupKind } from '../../../model/users/group-kind';
import { type PolicyRule, TargetType } from '../../../model/users/policy-rule';
import type { PolicyActionValue } from '../../../model/users/policy-tables';
import { Role } from '../../../model/users/role';
import { UserService } from '../current-user/user.service';
import { PolicyService } from './policy.service';
import { RightsService } from './rights.service';
import { allows, carries, hasGroupSubject, hasUserSubject, isAbout, isAboutGroup, targets } from './rule-checks';

export type PanelPlace = Pick<Panel, 'id' | 'parentGridId'>;

/** Where no rule names them, one on "Update" decides. */
export const waysToUpdate: readonly PolicyActionValue[] = ['UpdateSettings', 'UpdatePageContent', 'UpdatePanelContent'];

/** What the rules say about a subject and an action. */
export type HierarchyStatus = 'user_allowed' | 'user_forbidden' | 'group_allowed' | 'group_forbidden' | 'not_ruled';

/**
 * Decides what the current user may do, at once, from what has been loaded: rules for him, rules for his groups, inherited
 * rules, his role. The state is kept in signals, so what a template asks here is asked again when it changes.
 */
@Injectable({ providedIn: 'root' })
export class PolicyHierarchyService {
  private readonly policyService = inject(PolicyService);
  private readonly rightsService = inject(RightsService);
  private readonly userService = inject(UserService);
  private readonly ownRules = signal<readonly PolicyRule[]>([]);
  private readonly ownRoles = signal<readonly Role[]>([]);
  private readonly ownGroups = signal<readonly GroupKind[] | undefined>(undefined);

  constructor() {
    this.refreshRules().catch(() => undefined); // refreshed before each decision that matters; logged with the request
  }

  get rules(): readonly PolicyRule[] {
    return this.ownRules();
  }

  get roles(): readonly Role[] {
    return this.ownRoles();
  }

  get groups(): readonly GroupKind[] {
    return this.ownGroups() ?? [];
  }

  /** He may change only what a rule allows him. Until his groups are known, everybody counts as one. */
  get isRestrictedEditor(): boolean {
    return this.ownGroups()?.includes(GroupKind.restrictedEditor) ?? true;
  }

  async refreshRules(): Promise<void> {
    void this.getUserRoles(); // a renewed login may bring others
    this.ownRules.set(await firstValueFrom(this.policyService.getRulesForCurrentUser()));
  }

  getUserRules(): Promise<void> {
    return this.refreshRules();
  }

  async getUserRoles(): Promise<void> {
    this.ownRoles.set(await this.userService.getRoles());
    this.ownGroups.set(await this.userService.getGroups());
  }

  /** What its board inherits counts once `checkInheritance` of `RightsService` has found it. */
  may(action: PolicyActionValue, { id, parentGridId }: PanelPlace): boolean {
    const inherited = this.rightsService.inheritedBy(parentGridId);
    return waysToUpdate.includes(action)
      ? this.checkUpdateConditions(action, id, inherited)
      : this.canUserDoAction(action, id, TargetType.Panel, inherited);
  }

  /** Boards hand rules down to panels only: calendars and surveys inherit none. For a panel rather ask `may`. */
  canUserDoAction(
    action: string,
    targetId: number,
    targetType: TargetType,
    inheritedRules = targetType === TargetType.Panel ? this.rightsService.inheritedPanelRules : [],
  ): boolean {
    const status = this.checkActionByHierarchy(action, this.rules, targetId, targetType, [], undefined, true);
    if (status !== 'not_ruled') return status === 'user_allowed' || status === 'group_allowed';
    const inherited = this.rightsService.getAppliedInheritedRule(action, inheritedRules);
    return inherited ? allows(inherited) : action === 'Read' || this.evaluateAllowanceByRole();
  }

  /** The board's size and what it shows of others: rules say so on the panel that leads there. */
  mayChangeBoard(gridId: number): boolean {
    return this.may('UpdateGridSettings', { id: this.rightsService.panelLeadingTo(gridId) ?? 0, parentGridId: gridId });
  }

  /** For screens that an address can open: no board has asked before. Without an answer the rules that are known decide. */
  async loadRights(gridIds: Iterable<number>): Promise<void> {
    try {
      await Promise.all([this.refreshRules(), this.rightsService.refreshRules()]);
      await Promise.all([...new Set(gridIds)].map((id) => this.rightsService.checkInheritance(id)));
    } catch (error) {
      console.error(error);
    }
  }

  async mayOpenPanel(panel: Panel): Promise<boolean> {
    await this.loadRights([panel.parentGridId]);
    return this.may('Read', panel);
  }

  /** For the ways to edit a panel: where no rule names the action, one on "Update" decides about it. */
  checkUpdateConditions(action: string, panelId: number, inheritedRules = this.rightsService.inheritedPanelRules): boolean {
    return (
      this.findSpecificUserRules(action, panelId) ??
      this.findSpecificGroupRules(action, panelId) ??
      this.findSpecificInheritedUserRules(action, inheritedRules) ??
      this.findSpecificInheritedGroupRules(action, inheritedRules) ??
      this.evaluateAllowanceByRole()
    );
  }

  isCoordinator(): boolean {
    return this.roles.includes(Role.Coordinator);
  }

  /** What applies where no rule does. */
  evaluateAllowanceByRole(): boolean {
    const isEditing = this.roles.includes(Role.Coordinator) || this.roles.includes(Role.Editor);
    return isEditing && !this.isRestrictedEditor;
  }

  checkRule(action: string, rule: PolicyRule): boolean | undefined {
    return carries(rule, action) ? allows(rule) : undefined;
  }

  checkUpdateRules(actionRule: PolicyRule | undefined, updateRule: PolicyRule | undefined): boolean | undefined {
    const rule = actionRule ?? updateRule;
    return rule && allows(rule);
  }

  findSpecificUserRules(action: string, panelId: number): boolean | undefined {
    return this.decide(action, this.rulesOnPanelItself(panelId).filter(hasUserSubject));
  }

  findSpecificGroupRules(action: string, panelId: number): boolean | undefined {
    return this.decide(action, this.rulesOnPanelItself(panelId).filter(hasGroupSubject));
  }

  findSpecificInheritedUserRules(action: string, inheritedRules = this.rightsService.inheritedPanelRules): boolean | undefined {
    return this.decide(action, inheritedRules.filter(hasUserSubject));
  }

  findSpecificInheritedGroupRules(action: string, inheritedRules = this.rightsService.inheritedPanelRules): boolean | undefined {
    return this.decide(action, inheritedRules.filter(hasGroupSubject));
  }

  /**
   * A rule for the user decides before any for a group; among those for groups an allowing one wins.
   * @param groups further groups whose rules count
   * @param subjectId whose rules are asked for; not needed for the current user, whose list holds only rules about him
   */
  checkActionByHierarchy(
    action: string,
    rules: readonly PolicyRule[],
    targetId: number,
    targetType: TargetType,
    groups: readonly { id: string }[],
    subjectId: string | undefined,
    isCurrentUserMode = false,
  ): HierarchyStatus {
    const carrying = rules.filter((rule) => targets(rule, targetId, targetType) && carries(rule, action));
    const deciding = carrying.filter(
      (rule) => hasUserSubject(rule) && (isCurrentUserMode ? reaches(rule, action) : !!subjectId && isAbout(rule, subjectId)),
    )[0];
    if (deciding) return allows(deciding) ? 'user_allowed' : 'user_forbidden';

    const ofGroups = carrying.filter(
      (rule) => hasGroupSubject(rule) && (isCurrentUserMode || groups.some(({ id }) => isAboutGroup(rule, id))),
    );
    if (ofGroups.some((rule) => allows(rule) && reaches(rule, action))) return 'group_allowed';
    return ofGroups.some((rule) => !allows(rule)) ? 'group_forbidden' : 'not_ruled';
  }

  /** For the rights editor. */
  getHierarchyStatus(
    action: string,
    targetId: number,
    targetType: TargetType,
    rules: readonly PolicyRule[],
    subjectId: string,
    groups: readonly { id: string }[],
  ): HierarchyStatus {
    return this.checkActionByHierarchy(action, rules, targetId, targetType, groups, subjectId);
  }

  /** The rules that make up a subject's status; later ones prevail: those of its groups, group by group, then its own. */
  getUserAndGroupPolicies(
    targetId: number,
    targetType: TargetType,
    rules: readonly PolicyRule[],
    subjectId: string,
    groups: readonly { id: string }[],
  ): PolicyRule[] {
    const onTarget = rules.filter((rule) => targets(rule, targetId, targetType));
    return [
      ...groups.flatMap(({ id }) => onTarget.filter((rule) => isAboutGroup(rule, id))),
      ...onTarget.filter((rule) => isAbout(rule, subjectId)),
    ];
  }

  checkUserPolicyInHierarchy(
    targetId: number,
    targetType: TargetType,
    rules: readonly PolicyRule[],
    subjectId: string,
    groups: readonly { id: string }[],
  ): PolicyRule[] {
    return this.getUserAndGroupPolicies(targetId, targetType, rules, subjectId, groups);
  }

  hasValidTarget(rule: PolicyRule, targetId: number, targetType: TargetType): boolean {
    return targets(rule, targetId, targetType);
  }

  private rulesOnPanelItself(panelId: number): PolicyRule[] {
    return this.rules.filter((rule) => rule.inheritanceType.value !== 'ToChildren' && targets(rule, panelId, TargetType.Panel));
  }

  private decide(action: string, rules: readonly PolicyRule[]): boolean | undefined {
    return this.checkUpdateRules(
      rules.find((rule) => carries(rule, action)),
      rules.find((rule) => carries(rule, 'Update')),
    );
  }
}

/** The settings of a board belong to what lies below the panel that leads to it, everything else to the panel itself. */
function reaches({ inheritanceType }: PolicyRule, action: string): boolean {
  return inheritanceType.value !== (action === 'UpdateGridSettings' ? 'Self' : 'ToChildren');
}
