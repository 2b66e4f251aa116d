import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, concatMap, finalize, from, tap } from 'rxjs';
import { MULTI_PANEL_EDITOR } from '../../core/boards/multi-panel-editor';
import { PanelService } from '../../core/boards/panel.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { PackageDownloadService } from '../../core/media/files/package-download.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { showFailure, showMissingRight } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { Panel } from '../../model/board/panel';
import { TargetType } from '../../model/users/policy-rule';
import { showWaitCursor } from '../../shell/wait-cursor';
import { BoardState } from '../board/board-state';

const panelKept = { summary: 'Taste konnte nicht gelöscht werden', detail: 'Die Taste bleibt bestehen' };
const boardKept = { summary: 'Untermenü konnte nicht gelöscht werden', detail: 'Das Untermenü bleibt bestehen' };

/** What staff do with several panels of a board at once. */
@Injectable()
export class PanelSelection {
  private readonly state = inject(BoardState);
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  private readonly panelService = inject(PanelService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly packageDownloadService = inject(PackageDownloadService);
  private readonly toastService = inject(ToastService);
  private readonly editPanels = inject(MULTI_PANEL_EDITOR, { optional: true });
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);

  readonly canEditTogether = !!this.editPanels;

  /** Without those that views show here: they belong to other boards. */
  selectAllPanels(): void {
    const panels = this.state.readablePanels().filter(({ meta }) => !meta?.isReadonly);
    this.selectedPanelsService.selectedPanelIds = panels.map(({ id }) => id);
  }

  endSelectionMode(): void {
    this.selectedPanelsService.selectionActive = false;
    this.selectedPanelsService.selectedPanelIds = [];
  }

  /** The selection lasts until the dialog has closed: the dialog works with it. */
  editSelectedPanels(): void {
    const grid = this.state.grid();
    if (!grid) return;
    this.editPanels?.(grid, this.injector)
      .pipe(finalize(() => this.reloadSelectedPanels()))
      .subscribe();
  }

  reloadSelectedPanels(): void {
    const panels = this.takeSelection();
    from(panels)
      .pipe(concatMap((panel) => this.reloadPanel(panel).pipe(catchError(() => EMPTY)))) // logged with the request
      .subscribe();
  }

  /** @param askForBoards asks whether the boards behind the panels go with them */
  exportSelectedPanels(askForBoards: () => Observable<ConfirmDialogResult>): void {
    const panels = this.selected();
    if (!panels.some(({ navigationGridId }) => navigationGridId)) {
      this.exportPanels(false);
      return;
    }
    askForBoards().subscribe((answer) => {
      if (answer !== ConfirmDialogResult.CANCEL) this.exportPanels(answer === ConfirmDialogResult.ACCEPT);
    });
  }

  deleteSelectedPanels(): void {
    for (const panel of this.takeSelection()) {
      if (!this.mayDo('Delete', panel)) {
        showMissingRight(this.toastService, panelKept);
        continue;
      }
      this.panelService.deletePanelByID(panel.id).subscribe({
        next: () => this.state.removePanel(panel),
        error: (error: unknown) => showFailure(this.toastService, panelKept, error),
      });
    }
  }

  /** Takes the boards behind the panels away; the panels stay. */
  deleteContextMenusForPanels(): void {
    for (const panel of this.takeSelection()) {
      if (!panel.navigationGridId) continue;
      if (!this.mayDo('DeleteSubgrid', panel)) {
        showMissingRight(this.toastService, boardKept);
        continue;
      }
      this.panelService
        .deleteNavigationGrid(panel.id)
        .pipe(concatMap(() => this.reloadPanel(panel).pipe(catchError(() => EMPTY)))) // logged with the request
        .subscribe({ error: (error: unknown) => showFailure(this.toastService, boardKept, error) });
    }
  }

  private exportPanels(includeAll: boolean): void {
    for (const { id, name } of this.takeSelection()) {
      this.panelService
        .exportAsKspPackage(includeAll, id, name)
        .pipe(finalize(showWaitCursor(this.document)))
        .subscribe({
          next: (panelPackage) => this.packageDownloadService.downloadPackage(panelPackage),
          error: (error: unknown) =>
            showFailure(this.toastService, { summary: 'Fehler bei Export', detail: 'Unbekannter fehler bei Export' }, error),
        });
    }
  }

  private reloadPanel({ id }: Panel): Observable<Panel> {
    return this.panelService.getById(id).pipe(tap((panel) => this.state.replacePanel(panel)));
  }

  private selected(): Panel[] {
    const ids = this.selectedPanelsService.selectedPanelIds;
    return this.state.displayedPanels().filter(({ id }) => ids.includes(id));
  }

  private takeSelection(): Panel[] {
    const panels = this.selected();
    this.endSelectionMode();
    return panels;
  }

  private mayDo(action: string, { id }: Panel): boolean {
    return this.policyHierarchyService.canUserDoAction(action, id, TargetType.Panel);
  }
}
