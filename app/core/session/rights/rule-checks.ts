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

export function isAbout({ subject }: PolicyRule, subjectId: string): boolean {
  return subject.userId === subjectId || subject.groupId === subjectId;
}

export function hasUserSubject({ subject }: PolicyRule): boolean {
  return !!subject.userId;
}

export function hasGroupSubject({ subject }: PolicyRule): boolean {
  return !!subject.groupId;
}
