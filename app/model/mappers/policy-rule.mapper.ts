import { type Inheritance, PolicyTargetType, SubjectType } from '../options/policy-enums';
import { PolicyRule, PolicySubject, PolicyTarget, TargetType } from '../users/policy-rule';
import {
  PolicyActionTable,
  PolicyApprovalTable,
  PolicyInheritanceTable,
  type PolicyActionValue,
  type PolicyTableEntry,
} from '../users/policy-tables';
import { type Incomplete, given, readEach, report } from './reading';
import type { PolicyRuleAnswer, PolicyRuleRecord, PolicyRuleRequest } from './records/policy-rule.record';

/**
 * Fails for a rule that doesn't say what it is about or what it means: half a rule would give or take rights that
 * nobody gave or took. Read lists with `fromPolicyRuleDtos`, which lets the other rules arrive.
 */
export function fromPolicyRuleDto({ data, meta }: Incomplete<PolicyRuleAnswer>): PolicyRule {
  if (data?.id == null) throw new Error('Policy rule without id');
  return new PolicyRule(
    data.id,
    given(data.actions, [], 'actions of a policy rule').flatMap(findAction),
    findEntry(PolicyApprovalTable, data.approval),
    findEntry(PolicyInheritanceTable, data.inheritance),
    readTarget(data.target ?? {}, meta?.panelName ?? ''),
    new PolicySubject(data.subject?.userId ?? undefined, meta?.userName ?? '', data.subject?.groupId ?? undefined, meta?.groupName ?? ''),
  );
}

/** One bad rule must not switch off the others: without any rule, editors may do everything. */
export function fromPolicyRuleDtos(answers: Incomplete<PolicyRuleAnswer[]> | null | undefined): PolicyRule[] {
  return readEach(answers, 'policy rules', fromPolicyRuleDto);
}

/** An action that this version doesn't know can't be asked for either. */
function findAction(value: unknown): PolicyTableEntry<PolicyActionValue>[] {
  const entry = PolicyActionTable.find((action) => action.value === value);
  if (!entry) report(`Unknown action in policy rules: ${value}`);
  return entry ? [entry] : [];
}

function findEntry<Entry extends PolicyTableEntry>(table: Entry[], id: unknown): Entry {
  const entry = table.find((candidate) => candidate.id === id);
  if (!entry) throw new Error(`Unknown in policy rules: ${id}`);
  return entry;
}

function readTarget(target: Incomplete<PolicyRuleRecord['target']>, panelName: string): PolicyTarget {
  const { panelId, calendarId, surveyId } = target;
  if (panelId) return new PolicyTarget(panelId, TargetType.Panel, panelName);
  if (calendarId) return new PolicyTarget(calendarId, TargetType.Calendar, panelName);
  if (surveyId) return new PolicyTarget(surveyId, TargetType.Survey, panelName);
  throw new Error('No Target Type parsable');
}

export const wireTargetTypes = {
  [TargetType.Panel]: PolicyTargetType.Panel,
  [TargetType.Calendar]: PolicyTargetType.Calendar,
  [TargetType.Survey]: PolicyTargetType.Survey,
};

export function toPolicyRuleRequest({ actions, approvalType, inheritanceType, target, subject }: PolicyRule): PolicyRuleRequest {
  return {
    actions: actions.map((action) => action.value),
    approval: approvalType.id,
    inheritance: inheritanceType.id,
    targetType: wireTargetTypes[target.targetType],
    targetId: target.targetId,
    subjectId: subject.groupId ?? subject.userId ?? '',
    subjectType: subject.groupId == null ? SubjectType.User : SubjectType.Group,
  };
}

/** Takes an entry of `PolicyInheritanceTable` itself, not a copy. */
export function toInheritanceValue(entry: PolicyTableEntry): Inheritance {
  const index = (PolicyInheritanceTable as PolicyTableEntry[]).indexOf(entry);
  if (index < 0) throw new Error('Invalid Datum given for Inheritance Mapping');
  return index;
}
