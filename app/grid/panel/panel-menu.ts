import { inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import type { ContextMenu } from 'primeng/contextmenu';
import { type Observable, filter, firstValueFrom, map, shareReplay, switchMap } from 'rxjs';
import { ContextMenuDeference } from '../../core/boards/context-menu-deference';
import { ContextMenuService } from '../../core/boards/context-menu.service';
import { EditingHistoryService } from '../../core/boards/editing-history.service';
import { FeatureService } from '../../core/boards/feature.service';
import { MenuHandlingService } from '../../core/boards/menu-handling.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelClipboardService } from '../../core/boards/panel-clipboard.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { RightsService } from '../../core/session/rights/rights.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { FeatureFlag } from '../../model/options/feature-flag';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import { Role } from '../../model/users/role';
import { GridViewEntryContextMenuService } from '../view-entries/grid-view-entry-context-menu.service';
import { LearningPathDialogUtility } from './learning-path-dialog-utility';
import { PanelActions } from './panel-actions';
import type { PanelComponent } from './panel.component';

/** The context menu of one tile. It fills the menu that all tiles of the board share. To be made in an injection context. */
export class PanelMenu {
  private readonly menuHandlingService = inject(MenuHandlingService);
  private readonly contextMenuService = inject(ContextMenuService);
  private readonly navigationService = inject(NavigationService);
  private readonly panelClipboardService = inject(PanelClipboardService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly rightsService = inject(RightsService);
  private readonly learningPathService = inject(LearningPathService);
  private readonly editingHistoryService = inject(EditingHistoryService);
  private readonly featureService = inject(FeatureService);
  private readonly toastService = inject(ToastService);
  private readonly viewEntries = inject(GridViewEntryContextMenuService);
  private readonly dialogs = new LearningPathDialogUtility(inject(Dialogs));
  readonly actions: PanelActions;
  private readonly contextMenu$: Observable<ContextMenu>;
  private isClosed = false;
  private hide?: () => void;

  constructor(private readonly tile: PanelComponent) {
    this.actions = new PanelActions(tile);
    this.contextMenu$ = toObservable(tile.contextMenu).pipe(filter(Boolean));
  }

  /** The tile goes, and with it whatever could still be done with it. */
  close(): void {
    this.isClosed = true;
    this.hide?.();
    this.actions.close();
  }

  async open(event: MouseEvent): Promise<void> {
    // What a view brought here belongs to another board: only the view can be changed.
    const entries = this.tile.panel().meta?.isReadonly ? [this.viewEntries.editViewEntry] : await this.loadEntries();
    // Whoever is quick asks for the menu before the board has it.
    const menu = this.tile.contextMenu() ?? (await firstValueFrom(this.contextMenu$, { defaultValue: undefined }));
    if (!menu || this.isClosed) return;
    this.hide = this.contextMenuService.openFor(entries, menu, event);
  }

  private async loadEntries(): Promise<MenuItem[]> {
    const deletedPaths$ = this.loadDeletedPaths();
    // Without an answer the rights that are known decide.
    await this.rightsService.checkInheritance(this.tile.panel().parentGridId).catch((error: unknown) => console.error(error));
    this.build(deletedPaths$);
    return this.menuHandlingService.contextMenuItems;
  }

  private build(deletedPaths$: Observable<string[]>): void {
    const { menuHandlingService: menu, navigationService, actions, tile } = this;
    const panel = tile.panel();
    const { id, name, navigationGridId, calendarViewId } = panel;
    const isLinked = !!panel.linkedPanelId;
    const isEditor = this.policyHierarchyService.roles.includes(Role.Editor);
    const may = (action: PolicyActionValue) => this.policyHierarchyService.may(action, panel);
    const afterPathCheck = (actionName: string, confirmLabel: string, action: () => void) => () =>
      this.checkPaths(deletedPaths$, actionName, confirmLabel, action);

    menu.contextMenuItems = [];
    menu.createMenuItem(
      'Taste bearbeiten',
      'edit',
      () => void navigationService.navigateToPanelEditor(panel, tile.origin()),
      true,
      !may('UpdatePanelContent'),
    );
    menu.createMenuItem(
      'Seiteninhalt bearbeiten',
      'page-content-edit',
      () => void navigationService.navigateToPageEditor(panel, tile.origin()),
      true,
      isLinked || !may('UpdatePageContent'),
    );
    menu.createMenuItem(
      'Untermenü erstellen',
      'grid-add',
      afterPathCheck('Untermenü erstellen', 'Untermenü erstellen', () => actions.onCreateSubMenu()),
      !navigationGridId,
      // Whoever may not edit the new board could do nothing with it.
      isLinked || !!calendarViewId || !may('CreateSubgrid') || !may('UpdateGridSettings'),
    );
    menu.createMenuItem(
      calendarViewId ? 'Kalenderansicht bearbeiten' : 'Kalenderansicht erstellen',
      'calendar',
      () => void actions.onCreateCalendarView(),
      true,
      isLinked || !!navigationGridId || !may('CreateSubgrid'),
    );
    menu.createMenuSeparator();
    menu.createMenuItem('Taste exportieren', 'file-download', () => actions.onExport());
    menu.createMenuItem('Taste kopieren', 'content-copy', () => this.panelClipboardService.copyPanelId(id));
    menu.createMenuItem(
      'Taste ausschneiden',
      'content-cut',
      afterPathCheck('Ausschneiden der Taste', 'Ausschneiden', () => this.panelClipboardService.cutPanelId(id)),
      true,
      !may('UpdatePosition'),
    );
    menu.createMenuSeparator();
    menu.createMenuItem(
      'Taste löschen',
      'delete',
      afterPathCheck('Löschen der Taste', 'Löschen', () => actions.onDeletePanelClick()),
      true,
      !may('Delete'),
    );
    menu.createMenuItem(
      'Untermenü löschen',
      'grid-delete',
      () => actions.onDeleteSubMenu(),
      !!navigationGridId,
      isLinked || !!calendarViewId || !may('DeleteSubgrid'),
    );
    menu.createMenuItem(
      'Kalenderansicht entfernen',
      'grid-delete',
      () => actions.onDeleteCalendarView(),
      !!calendarViewId,
      !may('DeleteSubgrid'),
    );
    if (this.policyHierarchyService.isCoordinator()) {
      menu.createMenuSeparator();
      menu.createMenuItem(
        'Berechtigungen anpassen',
        'policy-management',
        () => void navigationService.navigateToPoliyManagement(tile.currentGridId() || 1, id, name),
      );
    }
    if (!isEditor) return;
    menu.createMenuSeparator();
    menu.createMenuItem('Versionen', 'manage-history', () => void this.editingHistoryService.openEditingHistory(id));
    if (!this.featureService.checkFeature(FeatureFlag.isAiConfigured)) return;
    menu.createMenuSeparator();
    menu.createMenuItem('Aufgabentaste erstellen', 'task-alt', () => tile.contextMenuDeference.emit(ContextMenuDeference.CreateTaskPanel));
  }

  /** Names of the learning paths in the recycle bin that need the panel. They are asked for while somebody reads the menu. */
  private loadDeletedPaths(): Observable<string[]> {
    const deletedPaths$ = this.learningPathService.getPanelUnitRequirements(this.tile.panel().id).pipe(
      map(({ deleted }) => deleted.map(({ name }) => name)),
      shareReplay(1), // a failed request is sent again by whoever needs the answer
    );
    deletedPaths$.subscribe({ error: loggedWithRequest });
    return deletedPaths$;
  }

  /** Asks first where the action would delete learning paths for good. */
  private checkPaths(deletedPaths$: Observable<string[]>, actionName: string, confirmLabel: string, action: () => void): void {
    deletedPaths$
      .pipe(switchMap((paths) => this.dialogs.shouldDeletePathsWherePanelIsRequired(paths, actionName, confirmLabel)))
      .subscribe({
        next: () => this.isClosed || action(),
        error: (error: unknown) => showFailure(this.toastService, { summary: 'Lernpfade konnten nicht geprüft werden' }, error),
      });
  }
}
