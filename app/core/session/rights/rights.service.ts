import { Injectable, inject, signal } from '@angular/core';
import { catchError, firstValueFrom, of } from 'rxjs';
import { GroupKind } from '../../../model/users/group-kind';
import { type PolicyRule, TargetType } from '../../../model/users/policy-rule';
import { GridService } from '../../boards/grid.service';
import { WayUp } from '../../boards/way-up';
import { UserService } from '../current-user/user.service';
import { PolicyService } from './policy.service';
import { allows, carries, hasGroupSubject, hasUserSubject, isAbout, isInheriting, targets } from './rule-checks';

/**
 * Finds the rules that a board inherits: those on the panel that leads to it, and on the panels above.
 *
 * What it holds are signals inside, so what a template asks here is asked again when they change.
 */
@Injectable({ providedIn: 'root' })
export class RightsService {
  private readonly policyService = inject(PolicyService);
  private readonly gridService = inject(GridService);
  private readonly wayUp = inject(WayUp);
  private readonly userService = inject(UserService);
  private readonly ownRules = signal<readonly PolicyRule[]>([]);
  /** By board. Those that inherit nothing are missing. */
  private readonly foundRules = signal<ReadonlyMap<number, readonly PolicyRule[]>>(new Map());
  private readonly walks = new Map<number, Promise<PolicyRule[]>>();
  private readonly latestBoard = signal(0);
  /** By board. */
  private readonly leadingPanels = new Map<number, number>();

  constructor() {
    this.refreshRules().catch(() => undefined); // the board asks again; the failure is logged with the request
  }

  /** The current user's rules. */
  get rules(): readonly PolicyRule[] {
    return this.ownRules();
  }

  /** The rules that the board asked for last inherits, those of the nearest panel first. */
  get inheritedPanelRules(): readonly PolicyRule[] {
    return this.inheritedBy(this.latestBoard());
  }

  /** What has been found for a board: several screens ask at the same time, each for its own. */
  inheritedBy(gridId: number): readonly PolicyRule[] {
    return this.foundRules().get(gridId) ?? [];
  }

  /** Known like what the board inherits, which comes from there; none for home boards. */
  panelLeadingTo(gridId: number): number | undefined {
    return this.leadingPanels.get(gridId);
  }

  async refreshRules(): Promise<void> {
    this.ownRules.set(await firstValueFrom(this.policyService.getRulesForCurrentUser()));
  }

  /** Collects what the board inherits; when the promise resolves, `inheritedBy` gives it. */
  checkInheritance(gridId: number): Promise<true> {
    return this.checkInheritanceWithGivenRules(gridId, this.rules);
  }

  async checkInheritanceWithGivenRules(gridId: number, rules: readonly PolicyRule[]): Promise<true> {
    this.latestBoard.set(gridId);
    const walk = this.collectInheritedRules(gridId, rules);
    this.walks.set(gridId, walk);
    const found = await walk;
    // An older walk for the same board would bring back rules that have changed since.
    if (this.walks.get(gridId) !== walk) return this.walks.get(gridId)!.then(() => true);
    if (found.length || this.foundRules().has(gridId)) this.foundRules.update((known) => new Map(known).set(gridId, found));
    return true;
  }

  /** The inherited rule that decides about the action: rules for users come before those for groups. */
  getAppliedInheritedRule(action: string, rules = this.inheritedPanelRules): PolicyRule | undefined {
    if (rules.length === 1) return carries(rules[0], action) ? rules[0] : undefined;
    return this.getRule(rules, action);
  }

  getRule(rules: readonly PolicyRule[], action: string): PolicyRule | undefined {
    const carrying = rules.filter((rule) => carries(rule, action));
    return carrying.find(hasUserSubject) ?? carrying.find(hasGroupSubject);
  }

  getInheritedRules(panelId: number, rules: readonly PolicyRule[]): PolicyRule[] {
    return rules.filter((rule) => isInheriting(rule) && targets(rule, panelId, TargetType.Panel));
  }

  // One action on one panel: allowed unless a rule on the panel itself forbids it

  can(action: string, panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    const ofSubject = rules ? rules.filter((rule) => isAbout(rule, subjectId)) : this.rules;
    return !ofSubject.some((rule) => carries(rule, action) && targets(rule, panelId, TargetType.Panel) && !allows(rule));
  }

  canCreate(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Create', panelId, subjectId, rules);
  }

  canRead(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Read', panelId, subjectId, rules);
  }

  canEdit(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Update', panelId, subjectId, rules);
  }

  canDelete(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('Delete', panelId, subjectId, rules);
  }

  canCreateSubgrid(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('CreateSubgrid', panelId, subjectId, rules);
  }

  canDeleteSubgrid(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('DeleteSubgrid', panelId, subjectId, rules);
  }

  canMovePanel(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdatePosition', panelId, subjectId, rules);
  }

  canEditPageContent(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdatePageContent', panelId, subjectId, rules);
  }

  canEditPanelContent(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdatePanelContent', panelId, subjectId, rules);
  }

  canUpdateSettings(panelId: number, subjectId: string, rules?: readonly PolicyRule[]): boolean {
    return this.can('UpdateSettings', panelId, subjectId, rules);
  }

  /** The panel that leads to the board decides, then what the board inherits, then the user's group. */
  async checkIfUserCanAddPanel(gridId: number): Promise<boolean> {
    const leading = await firstValueFrom(this.gridService.getParentPanel(gridId));
    const rule =
      (leading && this.rules.find((own) => carries(own, 'Create') && targets(own, leading.id, TargetType.Panel))) ??
      this.inheritedPanelRules.find((inherited) => carries(inherited, 'Create'));
    if (rule) return allows(rule);
    return !(await this.userService.getGroups()).includes(GroupKind.restrictedEditor);
  }

  /** Some inherited rule says something about one of the two actions. */
  isRuled(action: string, otherAction: string): boolean {
    return this.inheritedPanelRules.some((rule) => carries(rule, action) || carries(rule, otherAction));
  }

  /** Those of the given rules that a board inherits, of the nearest panel first. One walk answers for everybody they are about. */
  async collectInheritedRules(gridId: number, rules: readonly PolicyRule[]): Promise<PolicyRule[]> {
    const inheriting = rules.filter(isInheriting);
    // Rules about the board itself lie on the panel that leads there, whether they are inherited or not.
    if (!inheriting.length && !rules.some((rule) => carries(rule, 'UpdateGridSettings'))) return [];
    const productRoot$ = this.gridService.dadezRootGrid$.pipe(catchError(() => of(-1)));
    const productRoot = await firstValueFrom(productRoot$, { defaultValue: -1 });
    const found: PolicyRule[] = [];
    try {
      for await (const { gridId: passed, panel } of this.wayUp.from(gridId)) {
        if (passed === productRoot) break;
        if (panel && passed === gridId) this.leadingPanels.set(gridId, panel.id);
        if (!inheriting.length) break;
        if (panel) found.push(...inheriting.filter((rule) => targets(rule, panel.id, TargetType.Panel)));
      }
    } catch {
      // A parent that can't be found out ends the way as if the top had been reached; the request is logged.
    }
    return found;
  }
}
