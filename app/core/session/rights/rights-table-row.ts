import type { Inheritance } from '../../../model/options/policy-enums';
import type { PolicyActionFlag } from '../../../model/users/policy-action';

/** What the rights editor shows for one subject: what it may do, and how far its rules shall reach. */
export type RuleStatus = Record<PolicyActionFlag, boolean> & { inheritRule: Inheritance };

/** A user or a group, and its rights on the editor's target. */
export interface SubjectRow {
  /** User id or group id. */
  id: string;
  name?: string;
  picturePath?: string | null;
  /** Empty for groups. */
  roles: readonly { name: string }[];
  ruleStatus: RuleStatus;
  isChanged?: boolean;
  /** Empty for groups. */
  groups: readonly { id: string }[];
}

/** A row of the rights editor: a user, or a group with its sub-groups. */
export interface PolicyTableNode {
  label?: string;
  key?: string;
  children?: PolicyTableNode[];
  data: SubjectRow;
}

/** The editor's marks (icons or colours): by row id, then by action value. */
export type RightsMarks = Record<string, Record<string, string>>;
