import type { PolicyActionValue, PolicyApprovalValue, PolicyInheritanceValue, PolicyTableEntry } from './policy-tables';

/** The services count these kinds differently, see `PolicyTargetType`. */
export enum TargetType {
  Panel = 0,
  Calendar = 1,
  Survey = 2,
}

export class PolicyTarget {
  constructor(
    /** -1 when the rule names none. */
    readonly targetId: number,
    /** Ids of panels, calendars and surveys overlap: compare both fields. */
    readonly targetType: TargetType,
    readonly panelName: string,
  ) {}
}

/** Whom a rule is about: either a user or a group has an id. */
export class PolicySubject {
  constructor(
    readonly userId: string | undefined,
    readonly userName: string,
    readonly groupId: string | undefined,
    readonly groupName: string,
  ) {}
}

/** Allows or forbids somebody some actions on a panel, calendar or survey. */
export class PolicyRule {
  constructor(
    readonly id: number,
    readonly actions: PolicyTableEntry<PolicyActionValue>[],
    readonly approvalType: PolicyTableEntry<PolicyApprovalValue>,
    readonly inheritanceType: PolicyTableEntry<PolicyInheritanceValue>,
    readonly target: PolicyTarget,
    readonly subject: PolicySubject,
  ) {}
}
