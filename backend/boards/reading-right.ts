import type { PolicyRuleRecord } from '../../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../../app/model/options/policy-enums';
import type { Asker } from '../people/access';
import type { Person } from '../people/people';
import type { Store } from '../store/store';
import { Boards, type StoredPanel } from './boards';

/** The rules about somebody and about the groups he is in. */
export function rulesAbout({ id }: Asker, store: Store): PolicyRuleRecord[] {
  const groups = store.records<Person>('people').get(id)?.groups ?? [];
  const subjects = [id, ...groups.map((group) => group.id)];
  return store
    .records<PolicyRuleRecord>('policy rules')
    .all()
    .filter(({ subject }) => subjects.includes(subject.userId ?? subject.groupId ?? ''));
}

/** Decides as the application does: rules on the panel come before those above it, a person's own before those of groups. */
export function mayRead(panel: Pick<StoredPanel, 'id' | 'parentGridId'>, asker: Asker, store: Store): boolean {
  const rules = rulesAbout(asker, store).filter(({ actions }) => actions.includes('Read'));
  if (!rules.length) return true;
  const boards = new Boards(store);
  const on = ({ id }: { id: number }) => rules.filter(({ target }) => target.panelId === id);
  const isAllowing = ({ approval }: PolicyRuleRecord) => approval === Approval.Allow;

  const own = on(panel).filter(({ inheritance }) => inheritance !== Inheritance.ChildrenOnly);
  const ofPerson = own.find(({ subject }) => subject.userId);
  if (ofPerson) return isAllowing(ofPerson);
  if (own.length) return own.some(isAllowing);

  const above = [panel.parentGridId, ...boards.gridsAbove(panel.parentGridId)].flatMap((gridId) => boards.panelAbove(gridId) ?? []);
  const inherited = above.flatMap(on).filter(({ inheritance }) => inheritance !== Inheritance.Self);
  const deciding = inherited.find(({ subject }) => subject.userId) ?? inherited[0];
  return !deciding || isAllowing(deciding);
}

/** Whether a board is hidden from somebody because the panel that leads to it is, with all that lies below. */
export function mayReadBoard(gridId: number, asker: Asker, store: Store): boolean {
  return mayRead({ id: 0, parentGridId: gridId }, asker, store);
}
