/*
 * Holds the choices of a policy rule as tables: the actions, whether they are allowed, and how far
 * the rule reaches. Each entry joins a numeric id, the word that the service uses and a German
 * label. The id lists at the end pick actions from the first table by id.
 */
import { PolicyAction } from './policy-action';

export interface PolicyTableEntry<Value extends string = string> {
  /**
   * 0 is a valid id in all three tables, so look for `undefined` and don't test whether the id is
   * truthy.
   */
  id: number;
  /** As the service writes it; the checks compare it. */
  value: Value;
  /**
   * German label for people; it can be reworded without touching `value`.
   */
  displayValue: string;
}

/**
 * These words differ from the names in `PolicyAction`: `Edit` is "Update" here, and
 * `CreateSubMenu` is "CreateSubgrid".
 */
export type PolicyActionValue =
  | 'Create'
  | 'Read'
  | 'Update'
  | 'Delete'
  | 'UpdateSettings'
  | 'UpdatePageContent'
  | 'UpdatePanelContent'
  | 'UpdatePosition'
  | 'CreateSubgrid'
  | 'DeleteSubgrid'
  | 'UpdateGridSettings';

/**
 * The type rejects a misspelt `value`, but it doesn't notice a missing row or a value paired with
 * the wrong id. A new action needs its enum member, its word in the union and a row here.
 */
export const PolicyActionTable: PolicyTableEntry<PolicyActionValue>[] = [
  { id: PolicyAction.Create, value: 'Create', displayValue: 'Erstellen' },
  { id: PolicyAction.Read, value: 'Read', displayValue: 'Lesen' },
  { id: PolicyAction.Edit, value: 'Update', displayValue: 'Bearbeiten' },
  { id: PolicyAction.Delete, value: 'Delete', displayValue: 'Löschen' },
  { id: PolicyAction.EditSettings, value: 'UpdateSettings', displayValue: 'Einstellungen bearbeiten' },
  { id: PolicyAction.EditPageContent, value: 'UpdatePageContent', displayValue: 'Seiteninhalte bearbeiten' },
  { id: PolicyAction.EditPanelContent, value: 'UpdatePanelContent', displayValue: 'Tasteninhalte bearbeiten' },
  { id: PolicyAction.ChangePosition, value: 'UpdatePosition', displayValue: 'Position bearbeiten' },
  { id: PolicyAction.CreateSubMenu, value: 'CreateSubgrid', displayValue: 'Untermenü erstellen' },
  { id: PolicyAction.DeleteSubMenu, value: 'DeleteSubgrid', displayValue: 'Untermenü löschen' },
  { id: PolicyAction.EditGridSettings, value: 'UpdateGridSettings', displayValue: 'Ebenen Einstellungen bearbeiten' },
];

export type PolicyApprovalValue = 'Deny' | 'Allow';

export const PolicyApprovalTable: PolicyTableEntry<PolicyApprovalValue>[] = [
  { id: 0, value: 'Deny', displayValue: 'Verbieten' },
  { id: 1, value: 'Allow', displayValue: 'Erlauben' },
];

/**
 * Says whether a rule covers its target, what lies below it, or both.
 */
export type PolicyInheritanceValue = 'Self' | 'ToSelfAndChildren' | 'ToChildren';

/** Children of a panel are the grid it leads to and everything below that grid. */
export const PolicyInheritanceTable: PolicyTableEntry<PolicyInheritanceValue>[] = [
  { id: 0, value: 'Self', displayValue: 'Nur Selbst' },
  { id: 1, value: 'ToSelfAndChildren', displayValue: 'Selbst und Kinder' },
  { id: 2, value: 'ToChildren', displayValue: 'Nur Kinder' },
];

/** Actions that rules on grids and on panels offer. */
export const gridActionIds: number[] = [0, 1, 2, 3, 4, 7];
/**
 * Adds 5, 6, 8 and 9 to the grid's actions: page content, panel content, and creating and deleting
 * submenus. Being plain numbers, both lists must be adapted by hand if `PolicyAction` is
 * renumbered.
 */
export const panelActionIds: number[] = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9];
