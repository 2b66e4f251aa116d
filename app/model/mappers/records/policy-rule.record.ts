/*
 * Ties a set of actions, with their approval and inheritance, to a target and a subject. Answers
 * give both as one property per kind, whereas a request takes a single id with its kind beside it.
 */
import type { Approval, Inheritance, PolicyTargetType, SubjectType } from '../../options/policy-enums';
import type { PolicyActionValue } from '../../users/policy-tables';
import type { WrappedRecord } from './meta.record';

export interface PolicyRuleRecord {
  id: number;
  actions: PolicyActionValue[];
  approval: Approval;
  inheritance: Inheritance;
  /** One of the ids is set. */
  target: { panelId?: number | null; calendarId?: number | null; surveyId?: number | null };
  /** One of the ids is set. */
  subject: { userId: string | null; groupId: string | null };
}

export interface PolicyRuleMetaRecord {
  panelName?: string | null;
  userName: string | null;
  groupName: string | null;
}

export type PolicyRuleAnswer = WrappedRecord<PolicyRuleRecord, PolicyRuleMetaRecord>;

export interface PolicyRuleRequest {
  actions: PolicyActionValue[];
  approval: Approval;
  inheritance: Inheritance;
  targetType: PolicyTargetType;
  /**
   * Means nothing without `targetType`: a rule read with `target.calendarId` 7 is sent as 7
   * together with the type for calendars.
   */
  targetId: number;
  /** Of the user or group. */
  subjectId: string;
  subjectType: SubjectType;
}
