import { type PolicyActionFlag, PolicyActionFlags } from '../../model/users/policy-action';
import { TargetType } from '../../model/users/policy-rule';
import { PolicyActionTable, type PolicyActionValue } from '../../model/users/policy-tables';

export interface PolicyColumn {
  header: string;
  action: PolicyActionValue;
  flag: PolicyActionFlag;
  /** What the action is called where the header doesn't stand beside it. */
  label: string;
}

const ofPanel: [header: string, action: PolicyActionValue][] = [
  ['Seiteninhalte', 'UpdatePageContent'],
  ['Tasteninhalte', 'UpdatePanelContent'],
  ['Lesen', 'Read'],
  ['Löschen', 'Delete'],
  ['Einstellungen', 'UpdateSettings'],
  ['Position', 'UpdatePosition'],
];

const ofGrid: typeof ofPanel = [
  ['Tasten erstellen', 'Create'],
  ['Untermenü erstellen', 'CreateSubgrid'],
  ['Untermenü löschen', 'DeleteSubgrid'],
  ['Einstellungen', 'UpdateGridSettings'],
];

const ofOthers: typeof ofPanel = [
  ['Bearbeiten', 'Update'],
  ['Löschen', 'Delete'],
];

/** The table's columns, in groups. Those of a panel have headers of their own; the second concerns the board behind it. */
export function columnGroupsOf(targetType: TargetType): { header?: string; columns: PolicyColumn[] }[] {
  if (targetType !== TargetType.Panel) return [{ columns: ofOthers.map(toColumn) }];
  return [
    { header: 'Tastenregeln bearbeiten', columns: ofPanel.map(toColumn) },
    { header: 'Ebenenregeln', columns: ofGrid.map(toColumn) },
  ];
}

function toColumn([header, action]: [string, PolicyActionValue]): PolicyColumn {
  const { id, displayValue } = PolicyActionTable.find(({ value }) => value === action)!;
  return { header, action, flag: PolicyActionFlags[id as keyof typeof PolicyActionFlags], label: displayValue };
}
