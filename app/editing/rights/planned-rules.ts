import type { SubjectRow } from '../../core/session/rights/rights-table-row';
import { allows, isAbout } from '../../core/session/rights/rule-checks';
import type { Inheritance } from '../../model/options/policy-enums';
import { PolicyRule, PolicySubject, type PolicyTarget } from '../../model/users/policy-rule';
import { PolicyActionTable, PolicyApprovalTable, PolicyInheritanceTable } from '../../model/users/policy-tables';

/** What somebody has changed about one subject's rights and not saved yet. */
export interface RightsDraft {
  readonly isGroup: boolean;
  /** By action; "reset": the subject shall have no rule of its own about it any more. */
  readonly choices: ReadonlyMap<string, boolean | 'reset'>;
  /** Absent: as far as the rules reach already. */
  readonly inheritance?: Inheritance;
}

/** By subject id. */
export type RightsDrafts = ReadonlyMap<string, RightsDraft>;

export function draftOf(drafts: RightsDrafts, { id, roles }: SubjectRow): RightsDraft {
  return drafts.get(id) ?? { isGroup: !roles.length, choices: new Map() };
}

/** The rules on the target as they will be once the drafts are saved. The table shows these, so it shows what people will get. */
export function planRules(rules: readonly PolicyRule[], drafts: RightsDrafts, target: PolicyTarget): PolicyRule[] {
  const untouched = rules.filter((rule) => ![...drafts.keys()].some((id) => isAbout(rule, id)));
  return [...untouched, ...[...drafts].flatMap(([id, draft]) => planSubject(id, draft, rules, target))];
}

function planSubject(id: string, { isGroup, choices, inheritance }: RightsDraft, rules: readonly PolicyRule[], target: PolicyTarget) {
  const own = rules.filter((rule) => isAbout(rule, id));
  const planned = new Map<string, boolean | 'reset'>();
  for (const rule of own) for (const { value } of rule.actions) planned.set(value, allows(rule));
  for (const [action, choice] of choices) planned.set(action, choice);
  const subject = new PolicySubject(isGroup ? undefined : id, '', isGroup ? id : undefined, '');
  const reach = inheritance === undefined ? (own[0]?.inheritanceType ?? PolicyInheritanceTable[0]) : PolicyInheritanceTable[inheritance];
  return PolicyApprovalTable.map((approval) => {
    const actions = PolicyActionTable.filter(({ value }) => planned.get(value) === (approval.value === 'Allow'));
    return new PolicyRule(0, actions, approval, reach, target, subject);
  });
}
