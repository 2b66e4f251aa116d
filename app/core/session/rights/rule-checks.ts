import type { PolicyRule, TargetType } from '../../../model/users/policy-rule';

/** The rule says something about the action. */
export function carries(rule: PolicyRule, action: string): boolean {
  return rule.actions.some(({ value }) => value === action);
}

export function allows(rule: PolicyRule): boolean {
  return rule.approvalType.value === 'Allow';
}

/** Ids of panels, calendars and surveys overlap: only both together name a target. */
export function targets({ target }: PolicyRule, targetId: number, targetType: TargetType): boolean {
  return target.targetId === targetId && target.targetType === targetType;
}

/** Reaches what lies below its target. */
export function isInheriting({ inheritanceType }: PolicyRule): boolean {
  return inheritanceType.value !== 'Self';
}

export function isAbout(rule: PolicyRule, subjectId: string): boolean {
  return rule.subject.userId === subjectId || isAboutGroup(rule, subjectId);
}

/** Some services write the ids of groups as numbers, also where others write text. */
export function isAboutGroup({ subject }: PolicyRule, groupId: string): boolean {
  return subject.groupId !== undefined && String(subject.groupId) === String(groupId);
}

export function hasUserSubject({ subject }: PolicyRule): boolean {
  return !!subject.userId;
}

export function hasGroupSubject({ subject }: PolicyRule): boolean {
  return !!subject.groupId;
}
