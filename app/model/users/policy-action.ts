/** What a rule can allow or forbid. */
export enum PolicyAction {
  Create = 0,
  Read = 1,
  Edit = 2,
  Delete = 3,
  EditSettings = 4,
  EditPageContent = 5,
  EditPanelContent = 6,
  ChangePosition = 7,
  CreateSubMenu = 8,
  DeleteSubMenu = 9,
  EditGridSettings = 10,
}

/** The flag that stands for each action in the rights editor's status records. */
export const PolicyActionFlags = {
  [PolicyAction.Create]: 'canCreate',
  [PolicyAction.Read]: 'canRead',
  [PolicyAction.Edit]: 'canEdit',
  [PolicyAction.Delete]: 'canDelete',
  [PolicyAction.EditSettings]: 'canEditSettings',
  [PolicyAction.EditPageContent]: 'canEditPageContent',
  [PolicyAction.EditPanelContent]: 'canEditPanelContent',
  [PolicyAction.ChangePosition]: 'canChangePosition',
  [PolicyAction.CreateSubMenu]: 'canCreateSubMenu',
  [PolicyAction.DeleteSubMenu]: 'canDeleteSubMenu',
  [PolicyAction.EditGridSettings]: 'canEditGridSettings',
} as const;
export type PolicyActionFlag = (typeof PolicyActionFlags)[PolicyAction];
