import { type PolicyRule, TargetType } from '../model/users/policy-rule';
import {
  PolicyActionTable,
  type PolicyActionValue,
  PolicyApprovalTable,
  PolicyInheritanceTable,
  type PolicyInheritanceValue,
} from '../model/users/policy-tables';

interface RuleFields {
  on?: number;
  type?: TargetType;
  user?: string;
  group?: string;
  reach?: PolicyInheritanceValue;
}

let nextId = 1;

function aRule(approval: 'Allow' | 'Deny', actions: PolicyActionValue[], fields: RuleFields): PolicyRule {
  const { on = 7, type = TargetType.Panel, user, group, reach = 'Self' } = fields;
  return {
    id: nextId++,
    actions: PolicyActionTable.filter(({ value }) => actions.includes(value)),
    approvalType: PolicyApprovalTable.find(({ value }) => value === approval)!,
    inheritanceType: PolicyInheritanceTable.find(({ value }) => value === reach)!,
    target: { targetId: on, targetType: type, panelName: '' },
    subject: { userId: user, userName: '', groupId: group, groupName: '' },
  };
}

/** A rule on panel 7 for the user "me", unless the fields say otherwise. */
export const allow = (actions: PolicyActionValue | PolicyActionValue[], fields: RuleFields = { user: 'me' }) =>
  aRule('Allow', [actions].flat(), fields);
export const deny = (actions: PolicyActionValue | PolicyActionValue[], fields: RuleFields = { user: 'me' }) =>
  aRule('Deny', [actions].flat(), fields);
