import type { PolicyRuleRecord } from '../../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../../app/model/options/policy-enums';
import type { PolicyActionValue } from '../../app/model/users/policy-tables';
import { Boards, knownGrids, type StoredPanel } from '../boards/boards';
import { Refusal } from '../store/refusal';
import type { Store } from '../store/store';
import { type Asker, isRestricted } from './access';
import type { Person } from './people';

type Place = Pick<StoredPanel, 'id' | 'parentGridId'>;

/** Where no rule names them, one on "Update" decides. */
const waysToUpdate: PolicyActionValue[] = ['UpdateSettings', 'UpdatePageContent', 'UpdatePanelContent'];

/** The rules about somebody and about the groups he is in. */
export function rulesAbout({ id }: Asker, store: Store): PolicyRuleRecord[] {
  const groups = store.records<Person>('people').get(id)?.groups ?? [];
  const subjects = [id, ...groups.map((group) => group.id)];
  return store
    .records<PolicyRuleRecord>('policy rules')
    .all()
    .filter(({ subject }) => subjects.includes(subject.userId ?? subject.groupId ?? ''));
}

/**
 * What the rules allow somebody, decided as the application does: rules on the panel come before those above it, a
 * person's own before those of groups. Roles are checked before: see `access.ts`. To be made anew for each request.
 */
export class Rights {
  private readonly boards;
  private readonly rules;
  /** By board: the rules on the panels that lead to it, the nearest first. */
  private readonly inherited = new Map<number, PolicyRuleRecord[]>();
  /** By board: the panel that leads there. */
  private readonly leading = new Map<number, Place | undefined>();
  /** As they stand in the text of panels that are hidden. */
  private hiddenIds?: ReadonlySet<string>;

  constructor(
    private readonly store: Store,
    private readonly asker: Asker,
  ) {
    this.boards = new Boards(store);
    this.rules = rulesAbout(asker, store);
  }

  may(action: PolicyActionValue, { id, parentGridId }: Place): boolean {
    const own = this.rules.filter(({ target, inheritance }) => target.panelId === id && inheritance !== Inheritance.ChildrenOnly);
    return (
      this.decide(action, own) ??
      this.decide(action, this.above(parentGridId), true) ??
      (parentGridId === knownGrids.calendarPanels ? this.mayWithCalendars(action, id) : this.isAllowedByRole(action))
    );
  }

  /** For the board itself, and for what doesn't lie on it yet. */
  mayOnBoard(action: PolicyActionValue, gridId: number): boolean {
    const onNewPanel = (wanted: PolicyActionValue) => this.may(wanted, { id: 0, parentGridId: gridId });
    if (action !== 'Create' && action !== 'UpdateGridSettings') return onNewPanel(action);
    // Both are ruled on the panel that leads to the board. Whoever may create there is meant to create on the board behind it.
    const leading = this.panelAbove(gridId)?.id;
    const onLeading = this.rules.filter(
      ({ target, inheritance }) => leading && target.panelId === leading && (action === 'Create' || inheritance !== Inheritance.Self),
    );
    const isAllowed = this.decide(action, onLeading) ?? onNewPanel(action);
    // A panel that its maker can neither fill nor remove would stay empty for everybody.
    return isAllowed && (action !== 'Create' || onNewPanel('UpdatePanelContent'));
  }

  mayOn(target: 'calendarId' | 'surveyId', id: number, action: PolicyActionValue): boolean {
    const own = this.rules.filter((rule) => rule.target[target] === id);
    return this.decide(action, own) ?? this.isAllowedByRole(action);
  }

  /** Contents outlive their pages, so that results can be shown with them. Copied panels share theirs. */
  mayReadContent(id: number): boolean {
    const { panels, deletedPanels, pages } = this.boards;
    const text = `"id":${id},`;
    if (!(this.hiddenIds ??= this.idsOnHiddenPanels()).has(text)) return true;
    const withPages = pages.holding('pages', text).flatMap((each) => panels.get(each.id) ?? deletedPanels.get(each.id) ?? []);
    const showing = [...withPages, ...panels.holding('panelContentDescriptors', text)];
    return showing.length === 0 || showing.some((panel) => this.may('Read', panel));
  }

  /** Hidden are panels that have a rule, or lie behind one that has. */
  private idsOnHiddenPanels(): ReadonlySet<string> {
    const { panels, deletedPanels, pages } = this.boards;
    const ruled = this.rules
      .filter(({ actions }) => actions.includes('Read'))
      .flatMap(({ target: { panelId = 0 } }) => panels.get(panelId ?? 0) ?? deletedPanels.get(panelId ?? 0) ?? []);
    const behind = new Set(ruled.flatMap(({ navigationGridId: id }) => (id ? this.boards.gridsBelow(id) : [])));
    const within = [...behind].flatMap((id) => [...panels.where('parentGridId', id), ...deletedPanels.where('parentGridId', id)]);
    const hidden = [...ruled, ...within].filter((panel) => !this.may('Read', panel));
    const texts = hidden.map(({ id, panelContentDescriptors }) => JSON.stringify([panelContentDescriptors, pages.get(id)]));
    return new Set(texts.flatMap((text) => text.match(/"id":\d+,/g) ?? []));
  }

  /** Refuses what isn't allowed. */
  demand(action: PolicyActionValue, panel: Place): void {
    refuseUnless(this.may(action, panel), action);
  }

  demandOnBoard(action: PolicyActionValue, gridId: number): void {
    refuseUnless(this.mayOnBoard(action, gridId), action);
  }

  /** The panels of calendars go with their calendar. One that is in none yet is just being made. */
  private mayWithCalendars(action: PolicyActionValue, panelId: number): boolean {
    if (action === 'Read') return true;
    const showing = ['calendar events', 'calendar rules', 'calendar day panels'].flatMap((kind) =>
      this.store.records<{ id: number; panelId: number; calendarId: number }>(kind).where('panelId', panelId),
    );
    return showing.every(({ calendarId }) => this.mayOn('calendarId', calendarId, 'Update'));
  }

  private above(gridId: number): PolicyRuleRecord[] {
    let rules = this.inherited.get(gridId);
    if (!rules) {
      rules = [];
      const seen = new Set<number>(); // boards may lead in a circle
      let panel = this.rules.length ? this.panelAbove(gridId) : undefined;
      for (; panel && !seen.has(panel.id); panel = this.panelAbove(panel.parentGridId)) {
        const { id } = panel;
        seen.add(id);
        rules.push(...this.rules.filter(({ target, inheritance }) => target.panelId === id && inheritance !== Inheritance.Self));
      }
      this.inherited.set(gridId, rules);
    }
    return rules;
  }

  private panelAbove(gridId: number): Place | undefined {
    if (!this.leading.has(gridId)) this.leading.set(gridId, this.boards.panelAbove(gridId));
    return this.leading.get(gridId);
  }

  /** Among rules for groups on the same panel an allowing one wins, but for the ways to edit it; of inherited ones the nearest counts. */
  private decide(action: PolicyActionValue, rules: PolicyRuleRecord[], areInherited = false): boolean | undefined {
    if (!rules.length) return undefined;
    const names = waysToUpdate.includes(action) ? [action, 'Update' as const] : [action];
    for (const isForPerson of [true, false]) {
      for (const name of names) {
        const carrying = rules.filter(({ subject, actions }) => !!subject.userId === isForPerson && actions.includes(name));
        const deciding = isForPerson || areInherited || names.length > 1 ? carrying.slice(0, 1) : carrying;
        if (deciding.length) return deciding.some(({ approval }) => approval === Approval.Allow);
      }
    }
    return undefined;
  }

  private isAllowedByRole(action: PolicyActionValue): boolean {
    return action === 'Read' || !isRestricted(this.asker);
  }
}

export function refuseUnless(isAllowed: boolean, action: PolicyActionValue): void {
  if (isAllowed) return;
  throw new Refusal(403, action === 'Read' ? 'Das ist nicht für Sie bestimmt.' : 'Dafür reichen Ihre Rechte nicht aus.');
}
