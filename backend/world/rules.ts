import type { PolicyRuleRecord } from '../../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../../app/model/options/policy-enums';
import type { PolicyActionValue } from '../../app/model/users/policy-tables';
import { Boards } from '../boards/boards';
import type { Store } from '../store/store';
import { personId } from './people';
import { tileAt } from './tiles';

const editing: PolicyActionValue[] = [
  'Create',
  'Update',
  'Delete',
  'UpdatePosition',
  'CreateSubgrid',
  'DeleteSubgrid',
  'UpdateGridSettings',
];

/** Who may do more, or less, than others of the same role. */
export function fillRules(store: Store): void {
  const boards = new Boards(store);
  const rules = store.records<PolicyRuleRecord>('policy rules');
  const add = (
    subject: PolicyRuleRecord['subject'],
    approval: Approval,
    actions: PolicyActionValue[],
    inheritance: Inheritance,
    ...tile: string[]
  ) => rules.put({ id: rules.nextId(), subject, approval, actions, inheritance, target: { panelId: tileAt(boards, ...tile).id } });
  const user = (number: number) => ({ userId: personId(number), groupId: null });

  // The surprise party is no surprise to anybody but him.
  add(user(4), Approval.Deny, ['Read'], Inheritance.SelfAndChildren, 'Familie', 'Geheim: Oskars Feier');
  // Restricted editors change what is entrusted to them.
  add({ userId: null, groupId: 'group-cooks' }, Approval.Allow, editing, Inheritance.SelfAndChildren, 'Essen und Trinken');
  add(user(7), Approval.Allow, editing, Inheritance.SelfAndChildren, 'Freizeit');
}
