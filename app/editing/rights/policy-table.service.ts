/*
 * Turns users or groups, together with a flat list of rules, into table rows that each hold a
 * status with one flag for each kind of action. createTableContent picks the path: users become
 * flat rows that are put in order of role, groups become nested rows as toGroupRows and
 * pushSubGroups call each other. For both, setRuleStatus starts from what the role grants and lets
 * the rules overwrite it one after the other. The service keeps no state of its own between calls.
 */
import { Injectable, inject } from '@angular/core';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { PolicyTableNode, RuleStatus, SubjectRow } from '../../core/session/rights/rights-table-row';
import { allows, isAbout, targets } from '../../core/session/rights/rule-checks';
import { toInheritanceValue } from '../../model/mappers/policy-rule.mapper';
import { Inheritance } from '../../model/options/policy-enums';
import { searchFor } from '../../model/texts/comparing';
import { type PolicyActionFlag, PolicyActionFlags } from '../../model/users/policy-action';
import { type PolicyRule, TargetType } from '../../model/users/policy-rule';
import type { Group } from '../../model/users/group';
import type { UserDetails } from '../../model/users/user-details';

/** Makes the rows of the rights editor from people or groups, and the rules. */
@Injectable({ providedIn: 'root' })
export class PolicyTableService {
  private readonly policyHierarchyService = inject(PolicyHierarchyService);

  /** Users come role by role; those without a role that can be ruled are left out. */
  createTableContent(
    targetId: number,
    rules: readonly PolicyRule[],
    targetType: TargetType,
    users: readonly UserDetails[] = [],
    groups?: readonly Group[],
  ): PolicyTableNode[] {
    // Users win when both lists are filled. No users and no groups give an empty table.
    const rows = users.length
      ? users.map((user) => this.toUserRow(user, targetId, rules, targetType))
      : this.toGroupRows(groups ?? [], targetId, rules, targetType);
    // Rows of groups carry no roles, so the listing by role below would drop all of them.
    if (groups) return rows;
    // Somebody with two listed roles is found twice. The Set keeps the first place, so a
    // Koordinator who is also Bearbeiter stands among the coordinators.
    return [...new Set(listedRoles(targetType).flatMap((role) => this.pushRole(role, rows)))];
  }

  pushSubGroups({ subGroups }: Group, targetId: number, rules: readonly PolicyRule[], targetType: TargetType): PolicyTableNode[] {
    return this.toGroupRows(subGroups, targetId, rules, targetType);
  }

  /**
   * Ignores case and hands back the same row objects, not copies; createTableContent needs that to
   * recognise duplicates.
   */
  pushRole(role: string, rows: readonly PolicyTableNode[]): PolicyTableNode[] {
    return rows.filter(({ data }) => data.roles.some(({ name }) => name.toLowerCase() === role.toLowerCase()));
  }

  /** Later rules prevail: the subject's own ones over those of its groups. */
  setRuleStatus(
    targetId: number,
    subjectId: string,
    rules: readonly PolicyRule[],
    groups: SubjectRow['groups'],
    roles: SubjectRow['roles'] | undefined,
    targetType: TargetType,
  ): RuleStatus {
    // Fills all flags first, since a rule speaks only about the actions it names.
    const status = statusByRole(this.evaluateAllowanceByRole(roles));
    for (const rule of this.policyHierarchyService.getUserAndGroupPolicies(targetId, targetType, rules, subjectId, groups))
      for (const { id } of rule.actions) this.assignPolicyToRule(id, status, allows(rule));
    if (targetType === TargetType.Panel) status.inheritRule = this.getRuleInheritanceForSubject(targetId, subjectId, rules);
    return status;
  }

  /** What holds for the subject without any rule. */
  resetSubjectInTable({ roles }: SubjectRow): RuleStatus {
    // An empty list becomes undefined, which stands for a group. Passed on as it is, it would
    // count as a person whose roles grant nothing.
    return statusByRole(this.evaluateAllowanceByRole(roles.length ? roles : undefined));
  }

  assignPolicyToRule(actionId: number, status: RuleStatus, isAllowed: boolean): RuleStatus {
    // An unknown id is logged and leaves the status as it was, so the other actions of the rule
    // still count.
    const flag = PolicyActionFlags[actionId as keyof typeof PolicyActionFlags];
    if (flag) status[flag] = isAllowed;
    else console.error('Policy doesnt exist');
    return status;
  }

  /** Only panels have something below them that could inherit. */
  getRuleInheritanceForSubject(targetId: number, subjectId: string, rules: readonly PolicyRule[]): Inheritance {
    // The first match in the order of the list decides, later ones are ignored.
    const first = rules.find((rule) => isAbout(rule, subjectId) && targets(rule, targetId, TargetType.Panel));
    return first ? toInheritanceValue(first.inheritanceType) : Inheritance.Self;
  }

  /** @param roles none for groups */
  evaluateAllowanceByRole(roles?: SubjectRow['roles']): boolean {
    return !roles || roles.some(({ name }) => ['Koordinator', 'Bearbeiter', 'Bildungsbegleiter'].includes(name));
  }

  filterBySearch(rows: readonly PolicyTableNode[], text: string): PolicyTableNode[] {
    const isFound = searchFor(text);
    return rows.filter(({ data }) => isFound(data.name));
  }

  private toUserRow(user: UserDetails, targetId: number, rules: readonly PolicyRule[], targetType: TargetType): PolicyTableNode {
    const { id, firstName, lastName, picturePath, roles, groups } = user;
    const name = `${firstName} ${lastName}`;
    const ruleStatus = this.setRuleStatus(targetId, id, rules, groups, roles, targetType);
    return {
      label: name,
      key: id,
      children: [],
      data: { id, name, picturePath, roles, groups, ruleStatus, isChanged: false },
    };
  }

  private toGroupRows(groups: readonly Group[], targetId: number, rules: readonly PolicyRule[], targetType: TargetType): PolicyTableNode[] {
    return groups.map((group) => {
      const { id, name, picturePath } = group;
      // No groups and no roles are handed over: the flags start as allowed, and a subgroup is not
      // looked up under its parent.
      const ruleStatus = this.setRuleStatus(targetId, id, rules, [], undefined, targetType);
      return {
        label: name,
        key: id,
        children: this.pushSubGroups(group, targetId, rules, targetType),
        data: { id, name, picturePath, roles: [], groups: [], ruleStatus, isChanged: false },
      };
    });
  }
}

/** The roles whose people are shown, in this order. Those who only look have nothing to do with calendars and surveys. */
export function listedRoles(targetType: TargetType): string[] {
  const staff = ['Koordinator', 'Bearbeiter', 'Bildungsbegleiter', 'Restriktierter Bearbeiter'];
  return targetType === TargetType.Panel ? [...staff, 'Betrachter'] : staff;
}

function statusByRole(isAllowed: boolean): RuleStatus {
  const flags = Object.fromEntries(Object.values(PolicyActionFlags).map((flag) => [flag, isAllowed])) as Record<PolicyActionFlag, boolean>;
  // canRead has to come after the spread, or the role's value would replace it. A Betrachter
  // starts with all flags false except this one.
  return { ...flags, canRead: true, inheritRule: Inheritance.Self };
}
