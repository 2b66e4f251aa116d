import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { Button } from 'primeng/button';
import { type Observable, catchError, firstValueFrom, forkJoin, from, map, of, switchMap, tap, throwError } from 'rxjs';
import { GridSaveService } from '../../core/boards/grid-save.service';
import { PanelService } from '../../core/boards/panel.service';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { mayReplace } from '../../core/dialogs/may-replace';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { HistoryStateService } from '../../core/navigation/history-state.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { PolicyHierarchyService, waysToUpdate } from '../../core/session/rights/policy-hierarchy.service';
import { PolicyRequestService } from '../../core/session/rights/policy-request.service';
import { PolicyService } from '../../core/session/rights/policy.service';
import { RightsService } from '../../core/session/rights/rights.service';
import type { SubjectRow } from '../../core/session/rights/rights-table-row';
import { carries } from '../../core/session/rights/rule-checks';
import { Inheritance } from '../../model/options/policy-enums';
import { type PolicyRule, PolicyTarget, TargetType } from '../../model/users/policy-rule';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import type { PolicyColumn } from './policy-columns';
import { type RuleChange, RightsTableComponent } from './rights-table.component';
import { TargetRights } from './target-rights';

/** Of the last target, and of the board on which it lies: the screen finds them again after a reload. */
export const rightsKeys = { target: 'lastTarget', grid: 'lastGrid' };

/**
 * Who may do what with a panel, a calendar or a survey.
 *
 * For a panel it is a screen. Dialogs of calendars and surveys embed it: they leave the target's id in the local storage, and
 * have it save. `PolicyDialogComponent` does all that.
 */
@Component({
  selector: 'frontend-policy-management',
  imports: [AdminScreenComponent, Button, LoadedDirective, NgTemplateOutlet, RightsTableComponent],
  templateUrl: './policy-management.component.html',
  styleUrl: './policy-management.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [TargetRights],
})
export class PolicyManagementComponent {
  private readonly policyService = inject(PolicyService);
  private readonly policyRequestService = inject(PolicyRequestService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly rightsService = inject(RightsService);
  private readonly userManagementService = inject(UserManagementService);
  private readonly groupService = inject(GroupService);
  private readonly gridSaveService = inject(GridSaveService);
  private readonly panelService = inject(PanelService);
  private readonly contextMenus = inject(ContextMenus);
  private readonly dialogs = inject(Dialogs);
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);
  protected readonly rights = inject(TargetRights);

  /** A panel, unless a dialog says otherwise. The router sets inputs that it knows nothing about to `undefined`. */
  readonly targetType = input(TargetType.Panel, { transform: (type?: TargetType) => type ?? TargetType.Panel });
  /** Where it is embedded: a CSS size. */
  readonly listHeight = input('60vh');

  private readonly historyState = toSignal(inject(HistoryStateService).getHistoryState(inject(ActivatedRoute)), { requireSync: true });
  protected readonly isPanel = computed(() => this.targetType() === TargetType.Panel);
  private readonly place = computed(() => {
    const { targetId, gridId = 0 } = this.historyState();
    // The address below a dialog tells of something else.
    if (this.isPanel() && targetId) return { targetId, gridId };
    return { targetId: readId(rightsKeys.target), gridId: readId(rightsKeys.grid) };
  });

  private readonly panelName = rxResource({
    params: () => (this.isPanel() ? this.place().targetId : undefined),
    stream: ({ params }) =>
      this.panelService.getById(params).pipe(
        map(({ name }) => name),
        catchError(() => of('')),
      ),
    defaultValue: '',
  });
  protected readonly tableCaption = computed(() => `Berechtigungen für Taste: ${this.panelName.value()}`);

  /** Says whether the current user may see them. */
  protected readonly loaded = rxResource({
    params: () => ({ ...this.place(), targetType: this.targetType() }),
    stream: ({ params }) => this.load(params),
  });
  protected readonly lockPolicyTable = computed(() => this.loaded.hasValue() && !this.loaded.value());
  /** The rights are there, can be changed, and none is being reset: that works on the same rules. */
  readonly isReady = computed(
    () => this.loaded.hasValue() && this.loaded.value() && !this.resetSubject.isRunning() && !this.resetAction.isRunning(),
  );

  protected readonly save = action(() => this.saveChanges(), {
    failure: { summary: 'Die Berechtigungen wurden nicht gespeichert', detail: 'Ihre Änderungen sind noch da.' },
    done: () => {
      if (!this.navigationService.isLeaving()) this.navigateBack();
    },
  });
  protected readonly resetSubject = action((row: SubjectRow) => this.deleteRulesForSelectedUser(row), {
    failure: 'Die Berechtigungen konnten nicht zurückgesetzt werden.',
  });
  protected readonly resetAction = action((row: SubjectRow, column: PolicyColumn) => this.removeAction(row, column), {
    failure: 'Die Berechtigung konnte nicht zurückgesetzt werden.',
  });

  /** What somebody chose meanwhile would be lost. */
  protected readonly isStoring = computed(() => [this.save, this.resetSubject, this.resetAction].some(({ isRunning }) => isRunning()));

  constructor() {
    protectChanges(() => this.rights.changedRows().length > 0, { isSaving: this.save.isRunning });
  }

  protected readonly navigateBack = () => void this.gridSaveService.navigateBackToGrid(this.place().gridId);

  protected changeRule({ row, action, isAllowed }: RuleChange): void {
    this.rights.onRuleChanged(row, action, isAllowed);
    // It is about the board behind the panel, which a rule for the panel alone doesn't reach.
    if (action === 'UpdateGridSettings' && row.ruleStatus.inheritRule === Inheritance.Self)
      this.toastService.info('Gilt noch nicht', 'Einstellungen der Ebene gelten erst, wenn auch „Vererben“ eingeschaltet ist.', 8000);
  }

  protected openMenu({ event, row, column }: { event: MouseEvent; row: SubjectRow; column?: PolicyColumn }): void {
    const icon = 'custom-icon-undo';
    const entry = column
      ? { label: `'${column.label}' zurücksetzen`, icon, command: () => this.resetAction.run(row, column) }
      : { label: 'Berechtigungen zurücksetzen', icon, command: () => this.resetSubject.run(row) };
    this.contextMenus.open(event, [entry]);
  }

  /**
   * Others may have changed rules since these were loaded, also about the same people: what was chosen here is added to
   * theirs. Ends without a value when their choices shall stay.
   */
  saveChanges(): Observable<unknown> {
    const { rights } = this;
    return this.policyService.getAllRules().pipe(
      switchMap((rules) =>
        mayReplace(this.dialogs, of(rights.choicesIn(rules)), rights.choicesIn(rights.policies()), [rights.choices()]).pipe(
          tap(() => rights.policies.set(rules)),
        ),
      ),
      switchMap(() => this.updateRules()),
    );
  }

  private load({ targetId, gridId, targetType }: { targetId: number; gridId: number; targetType: TargetType }): Observable<boolean> {
    return this.loadRules().pipe(
      switchMap((rules) => {
        if (!rules) return of(false);
        // Calendars and surveys lie below no board.
        const inherited = targetType === TargetType.Panel ? this.rightsService.collectInheritedRules(gridId, rules) : of([]);
        return forkJoin({
          inherited,
          users: this.userManagementService.getAll(UserKind.User),
          groups: this.groupService.getAll(UserKind.User),
        }).pipe(
          tap(({ users, groups, inherited }) => {
            this.rights.dropAll();
            this.rights.target.set(new PolicyTarget(targetId, targetType, ''));
            this.rights.policies.set(rules);
            this.rights.inheritedRules.set(inherited);
            this.rights.users.set(users.filter(({ enabled }) => enabled));
            this.rights.groups.set(groups);
            localStorage.setItem(rightsKeys.target, JSON.stringify(targetId));
            localStorage.setItem(rightsKeys.grid, JSON.stringify(gridId));
          }),
          map(() => true),
        );
      }),
    );
  }

  /** Nothing for people who may not see them. */
  private loadRules(): Observable<PolicyRule[] | undefined> {
    return this.policyService
      .getAllRules()
      .pipe(
        catchError((error: unknown) =>
          from(this.policyHierarchyService.getUserRoles()).pipe(
            switchMap(() => (this.policyHierarchyService.isCoordinator() ? throwError(() => error) : of(undefined))),
          ),
        ),
      );
  }

  private async updateRules(): Promise<void> {
    const rows = this.rights.changedRows();
    if (!rows.length) return;
    try {
      await this.policyRequestService.buildRequests(rows, this.rights.policies(), this.rights.target(), this.rights.icons());
    } catch (error) {
      await this.reloadRules().catch(() => undefined); // what failed first is told
      throw error;
    }
    this.rights.dropAll();
  }

  private async deleteRulesForSelectedUser({ id }: SubjectRow): Promise<void> {
    const { targetId, targetType } = this.rights.target();
    await this.reloadRules();
    try {
      await this.policyRequestService.deleteRulesBySubjectId(id, targetId, targetType, this.rights.policies());
      this.rights.dropDraft(id);
    } finally {
      await this.reloadRules();
    }
  }

  /** On a panel at once; calendars and surveys save it with everything else. */
  private async removeAction(row: SubjectRow, { action }: PolicyColumn): Promise<void> {
    const { rights, policyRequestService } = this;
    if (!this.isPanel()) {
      if (rights.ownRuleAbout(row, action)) rights.planReset(row, action);
      else rights.dropChoice(row, action);
      return;
    }
    await this.reloadRules();
    rights.dropChoice(row, action);
    const isWayToUpdate = waysToUpdate.includes(action);
    // Rules that were saved here name both.
    const deciding: PolicyActionValue[] = isWayToUpdate ? [action, 'Update'] : [action];
    const rules = new Set(deciding.flatMap((name) => rights.ownRuleAbout(row, name) ?? []));
    if (!rules.size) return;
    // About the other ways to edit, a rule on "Update" goes on to decide.
    const others = isWayToUpdate ? waysToUpdate.filter((way) => way !== action && !rights.ownRuleAbout(row, way)) : [];
    try {
      for (const rule of rules) await policyRequestService.takeActionsOffRule(rule, deciding, carries(rule, 'Update') ? others : []);
    } finally {
      await this.reloadRules();
    }
  }

  private async reloadRules(): Promise<void> {
    this.rights.policies.set(await firstValueFrom(this.policyService.getAllRules()));
  }
}

function readId(key: string): number {
  return Number(localStorage.getItem(key) ?? 1) || 1;
}
