/*
 * Works out what each person and group may do on one target, with unsaved choices already counted
 * in. Its public signals are filled from outside; from them savedRules picks the rules on the
 * target, plannedRules lays the drafts over them, and contents builds rows and marks in one go.
 * Choices only ever write to drafts, and everything shown follows from that by itself. Rules given
 * to policies are never changed here, so dropping a draft is enough to get back to the saved
 * state.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { type HierarchyStatus, PolicyHierarchyService, waysToUpdate } from '../../core/session/rights/policy-hierarchy.service';
import type { PolicyTableNode, RightsMarks, SubjectRow } from '../../core/session/rights/rights-table-row';
import { allows, carries, hasGroupSubject, hasUserSubject, isAbout, isAboutGroup, targets } from '../../core/session/rights/rule-checks';
import type { Inheritance } from '../../model/options/policy-enums';
import type { Group } from '../../model/users/group';
import { PolicyActionFlags } from '../../model/users/policy-action';
import { type PolicyRule, PolicyTarget, TargetType } from '../../model/users/policy-rule';
import { PolicyActionTable, type PolicyActionValue } from '../../model/users/policy-tables';
import type { UserDetails } from '../../model/users/user-details';
import { type RightsDraft, type RightsDrafts, draftOf, planRules } from './planned-rules';
import { PolicyTableService } from './policy-table.service';

/** The rights of all subjects on one target, as they will be once what was changed is saved. One for each open editor. */
@Injectable()
export class TargetRights {
  private readonly policyTableService = inject(PolicyTableService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);

  readonly target = signal(new PolicyTarget(0, TargetType.Panel, ''));
  readonly users = signal<readonly UserDetails[]>([]);
  readonly groups = signal<readonly Group[]>([]);
  /** All rules of the service, as last loaded. */
  readonly policies = signal<readonly PolicyRule[]>([]);
  /** Those that the target inherits, of the nearest panel first. */
  readonly inheritedRules = signal<readonly PolicyRule[]>([]);
  /**
   * By subject id, with an entry only for those with something unsaved. The map is replaced and
   * not altered, or the signals that depend on it would not notice.
   */
  private readonly drafts = signal<RightsDrafts>(new Map());

  private readonly savedRules = computed(() => {
    const { targetId, targetType } = this.target();
    return this.policies().filter((rule) => targets(rule, targetId, targetType));
  });
  /**
   * Drafts of groups are in here too, which is why a choice for a group shows on its members
   * before it is saved.
   */
  private readonly plannedRules = computed(() => planRules(this.savedRules(), this.drafts(), this.target()));

  /**
   * Rows, icons and colours are made together, so they always belong to the same state. The rows
   * are new each time, hence mark may write into them.
   */
  private readonly contents = computed(() => {
    const { targetId, targetType } = this.target();
    const rules = this.plannedRules();
    const userContent = this.policyTableService.createTableContent(targetId, rules, targetType, this.users());
    // The empty list of users is needed: if there were any, the table service would make rows of
    // them instead.
    const groupContent = this.policyTableService.createTableContent(targetId, rules, targetType, [], this.groups());
    const [icons, colors]: RightsMarks[] = [{}, {}];
    // Subgroups lie within their parents' rows and need marks of their own, so the tree is
    // flattened first.
    for (const { data } of [...userContent, ...groupContent.flatMap(withDescendants)]) {
      data.isChanged = this.drafts().has(data.id);
      // Puts empty records in place and hands the same ones to mark, which fills them.
      this.mark(data, (icons[data.id] = {}), (colors[data.id] = {}));
    }
    return { userContent, groupContent, icons, colors };
  });
  readonly userContent = computed(() => this.contents().userContent);
  readonly groupContent = computed(() => this.contents().groupContent);
  /** Where each right comes from. */
  readonly icons = computed(() => this.contents().icons);
  readonly colors = computed(() => this.contents().colors);

  /** Users first, then groups. */
  readonly changedRows = computed(() =>
    [...this.userContent(), ...this.groupContent().flatMap(withDescendants)].filter(({ data }) => data.isChanged),
  );

  onRuleChanged(row: SubjectRow, action: PolicyActionValue, isAllowed: boolean): void {
    this.choose(row, action, isAllowed);
  }

  onInheritanceChanged(row: SubjectRow, inheritance: Inheritance): void {
    this.change(row, (draft) => ({ ...draft, inheritance }));
  }

  /** Of the rules that are saved. */
  ownRuleAbout({ id }: SubjectRow, action: string): PolicyRule | undefined {
    // Leaves drafts out, so a choice made just now is not found here.
    return this.savedRules().find((rule) => isAbout(rule, id) && carries(rule, action));
  }

  /** What was chosen here, by subject and action; absent: no rule of its own. */
  choices(): Record<string, boolean | undefined> {
    // A reset becomes undefined, the value choicesIn gives where no rule is found, so both results
    // can be compared key by key.
    return this.forEachChoice((_id, _action, choice) => (choice === 'reset' ? undefined : choice));
  }

  /** What the rules say about the same. */
  choicesIn(rules: readonly PolicyRule[]): Record<string, boolean | undefined> {
    const { targetId, targetType } = this.target();
    const onTarget = rules.filter((rule) => targets(rule, targetId, targetType));
    return this.forEachChoice((id, action) => {
      // Asks only about actions that have a draft; other rules of the subject don't appear in the
      // result.
      const rule = onTarget.find((one) => isAbout(one, id) && carries(one, action));
      return rule && allows(rule);
    });
  }

  private forEachChoice<T>(valueOf: (id: string, action: string, choice: boolean | 'reset') => T): Record<string, T> {
    // Keys look like "me Delete". A draft with nothing but a changed inheritance has no choices
    // and adds no entry.
    const entries = [...this.drafts()].flatMap(([id, { choices }]) =>
      [...choices].map(([action, choice]) => [`${id} ${action}`, valueOf(id, action, choice)] as const),
    );
    return Object.fromEntries(entries);
  }

  /** With the next save the subject loses its own rule about the action. */
  planReset(row: SubjectRow, action: PolicyActionValue): void {
    this.choose(row, action, 'reset');
  }

  /** Takes back what was chosen for one action; other choices stay. */
  dropChoice({ id }: SubjectRow, action: string): void {
    const draft = this.drafts().get(id);
    // Nothing chosen for this action: leaves the signal alone, so nothing is worked out again.
    if (!draft?.choices.has(action)) return;
    const choices = new Map(draft.choices);
    choices.delete(action);
    // A draft stays while it holds another choice or a changed inheritance. An empty one has to
    // go, since its mere presence marks the row as changed.
    if (choices.size || draft.inheritance !== undefined) this.drafts.update((drafts) => new Map(drafts).set(id, { ...draft, choices }));
    else this.dropDraft(id);
  }

  dropDraft(subjectId: string): void {
    this.drafts.update((drafts) => new Map([...drafts].filter(([id]) => id !== subjectId)));
  }

  dropAll(): void {
    this.drafts.set(new Map());
  }

  private choose(row: SubjectRow, action: PolicyActionValue, choice: boolean | 'reset'): void {
    // Copies the choices before setting one, so the earlier draft stays as it was. A second choice
    // for the same action replaces the first.
    this.change(row, (draft) => ({ ...draft, choices: new Map(draft.choices).set(action, choice) }));
  }

  private change(row: SubjectRow, change: (draft: RightsDraft) => RightsDraft): void {
    // Builds on the subject's draft as it stands, so choices for different actions add up.
    this.drafts.update((drafts) => new Map(drafts).set(row.id, change(draftOf(drafts, row))));
  }

  /** Says of each right where it comes from. Where no rule on the target decides, what it inherits does, then the role. */
  private mark(row: SubjectRow, icons: Record<string, string>, colors: Record<string, string>): void {
    const { targetId, targetType } = this.target();
    const { id, groups, ruleStatus } = row;
    const rules = this.plannedRules();
    // Rules that reach only what lies below the target say nothing about the target itself.
    const rulesOfGroups = rules.filter(
      (rule) => rule.inheritanceType.value !== 'ToChildren' && groups.some((group) => isAboutGroup(rule, group.id)),
    );
    // The fallback for all actions of the row, worked out once before the loop.
    const byRole = this.policyTableService.resetSubjectInTable(row);
    const inherited = this.inheritedRules().filter((rule) => isAbout(rule, id) || groups.some((group) => isAbout(rule, group.id)));
    // Takes the first source that answers: own rule, groups, inherited rule about the person,
    // inherited rule about a group, role. The flag that the table service has set is overwritten
    // each time, so that it agrees with the icon.
    for (const { id: actionId, value: action } of PolicyActionTable) {
      const flag = PolicyActionFlags[actionId as keyof typeof PolicyActionFlags];
      const set = (icon: string, isAllowed?: boolean) => {
        icons[action] = `custom-icon-${icon}`;
        // No value means no colour, which is how a right from the role is told from one that a
        // rule decides.
        colors[action] = isAllowed === undefined ? '' : isAllowed ? 'allowed-green' : 'forbidden-red';
      };
      // Menus decide in the same order.
      const isWayToUpdate = targetType === TargetType.Panel && waysToUpdate.includes(action);
      // The exact action stands first, "Update" is only the substitute. Other actions and other
      // targets have no substitute.
      const deciding = isWayToUpdate ? [action, 'Update'] : [action];
      // Goes by name first and by order of the rules second: if a rule on "Update" stands before
      // one on "UpdateSettings", the latter still decides about the settings. Names without a rule
      // fall out through the empty list.
      const firstOf = (those: readonly PolicyRule[]) => deciding.flatMap((name) => those.find((rule) => carries(rule, name)) ?? []).at(0);
      const own = firstOf(rules.filter((rule) => isAbout(rule, id)));
      if (own) {
        ruleStatus[flag] = allows(own);
        set(allows(own) ? 'check' : 'cancel', allows(own));
        continue;
      }
      // For ways to edit a panel the first fitting group rule decides; for all else the hierarchy
      // service settles what groups disagree about.
      const status = isWayToUpdate
        ? statusBy(firstOf(rulesOfGroups))
        : this.policyHierarchyService.getHierarchyStatus(action, targetId, targetType, rules, id, groups);
      if (status !== 'not_ruled') {
        ruleStatus[flag] = status === 'group_allowed';
        set('groups', ruleStatus[flag]);
        continue;
      }
      // A rule about the person wins even over one about a group on a nearer panel. Within each
      // kind the nearest comes first, by the order of inheritedRules.
      const rule = firstOf(inherited.filter(hasUserSubject)) ?? firstOf(inherited.filter(hasGroupSubject));
      ruleStatus[flag] = rule ? allows(rule) : byRole[flag];
      if (rule) set(hasUserSubject(rule) ? 'inherited-rule' : 'inherited-group', allows(rule));
      else set('favorite-marked');
    }
  }
}

/**
 * Puts a single rule into the words of the hierarchy service, so that mark can treat both ways
 * alike.
 */
function statusBy(ruleOfGroup: PolicyRule | undefined): HierarchyStatus {
  if (!ruleOfGroup) return 'not_ruled';
  return allows(ruleOfGroup) ? 'group_allowed' : 'group_forbidden';
}

/**
 * The row itself comes first, then each child followed by its own children, down to the lowest
 * level.
 */
function withDescendants(row: PolicyTableNode): PolicyTableNode[] {
  return [row, ...(row.children ?? []).flatMap(withDescendants)];
}
