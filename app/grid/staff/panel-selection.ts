/*
 * Works on the panels that staff have marked on a board: edits, reloads, exports or deletes them
 * together. The marked ids live in SelectedPanelsService, and selected() turns them into panels of
 * BoardState. Exports and reloads take the selection, which ends the mode, and then send their
 * requests one after the other. Deletions first pass eachAgreedOn, which leaves out panels without
 * the right, asks once and then emits the rest. Reloaded and deleted panels are written back to
 * BoardState.
 */
import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, concatMap, filter, finalize, from, mergeMap, of, tap } from 'rxjs';
import { MULTI_PANEL_EDITOR } from '../../core/boards/multi-panel-editor';
import { PanelService } from '../../core/boards/panel.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { PackageDownloadService } from '../../core/media/files/package-download.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { type Failure, showFailure, showMissingRight } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Panel } from '../../model/board/panel';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import { showWaitCursor } from '../../shell/wait-cursor';
import { BoardState } from '../board/board-state';
import { DeletionQuestion } from '../panel/deletion-question';
import { reportFailedExport } from '../panel/failed-export';
import { LongWork } from '../../core/dialogs/long-work';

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
  private readonly dialogs = inject(Dialogs);
  private readonly deletionQuestion = inject(DeletionQuestion);
  private readonly editPanels = inject(MULTI_PANEL_EDITOR, { optional: true });
  private readonly longWork = inject(LongWork);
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
    // finalize also runs when the editor's stream fails, so the panels are read anew and the
    // selection ends either way. Without an editor nothing happens at all.
    this.editPanels?.(grid, this.injector)
      .pipe(finalize(() => this.reloadSelectedPanels()))
      .subscribe();
  }

  reloadSelectedPanels(): void {
    const panels = this.takeSelection();
    // catchError sits on each reload by itself. Behind concatMap, the first failed panel would end
    // the queue and leave the others as they were.
    from(panels)
      .pipe(concatMap((panel) => this.reloadPanel(panel).pipe(catchError(loggedWithRequest))))
      .subscribe();
  }

  exportSelectedPanels(): void {
    // Read, not taken: whoever cancels the question keeps the selection, and exportPanels takes it
    // later. Without a panel that leads to a board there is nothing to ask.
    const panels = this.selected();
    if (!panels.some(({ navigationGridId }) => navigationGridId)) {
      this.exportPanels(false);
      return;
    }
    this.dialogs
      .ask({ caption: 'Untermenüs exportieren', description: 'Sollen Untermenüs im Export enthalten sein?', cancelable: true })
      .subscribe((answer) => {
        if (answer !== ConfirmDialogResult.CANCEL) this.exportPanels(answer === ConfirmDialogResult.ACCEPT);
      });
  }

  deleteSelectedPanels(): void {
    const question = (panels: readonly Panel[]) => this.deletionQuestion.mayPanelsGo(panels);
    // Each panel emitted starts its own request without waiting for the one before. If 1 of 3
    // fails, its toast appears and its tile stays, while the other 2 go.
    this.eachAgreedOn(this.selected(), 'Delete', question, panelKept).subscribe((panel) =>
      this.panelService.deletePanelByID(panel.id).subscribe({
        next: () => this.state.removePanel(panel),
        error: (error: unknown) => showFailure(this.toastService, panelKept, error),
      }),
    );
  }

  /** Takes the boards behind the panels away; the panels stay. */
  deleteContextMenusForPanels(): void {
    // When none leads to a board, eachAgreedOn gets an empty list: no question, no toast, and the
    // selection just ends.
    const leading = this.selected().filter(({ navigationGridId }) => navigationGridId);
    const question = (panels: readonly Panel[]) => this.deletionQuestion.mayBoardsGo(panels);
    // The reload has a catchError of its own, since the outer handler tells people that the board
    // remains, and by then it is deleted.
    this.eachAgreedOn(leading, 'DeleteSubgrid', question, boardKept).subscribe((panel) =>
      this.panelService
        .deleteNavigationGrid(panel.id)
        .pipe(concatMap(() => this.reloadPanel(panel).pipe(catchError(loggedWithRequest))))
        .subscribe({ error: (error: unknown) => showFailure(this.toastService, boardKept, error) }),
    );
  }

  /** One question for all whom the right allows. Who says no keeps his selection. */
  private eachAgreedOn(
    panels: readonly Panel[],
    right: PolicyActionValue,
    question: (panels: readonly Panel[]) => Observable<boolean>,
    kept: Failure,
  ): Observable<Panel> {
    // With 5 panels of which 3 are allowed, one toast tells of the missing right and the question
    // is about those 3. With 0 allowed, of(true) takes the place of a yes: the mode ends and
    // mergeMap has nothing to emit. A question that fails never reaches tap, so the selection
    // stays.
    const allowed = panels.filter((panel) => this.mayDo(right, panel));
    if (allowed.length < panels.length) showMissingRight(this.toastService, kept);
    return (allowed.length ? question(allowed) : of(true)).pipe(
      filter(Boolean),
      tap(() => this.endSelectionMode()),
      mergeMap(() => allowed),
      catchError((error: unknown) => {
        showFailure(this.toastService, kept, error);
        return EMPTY;
      }),
    );
  }

  /**
   * catchError belongs to each package, so a failure is reported with the panel's name and the
   * next export goes on. showWaitCursor runs while the pipe is built; the function it returns is
   * what finalize calls at the end.
   */
  private exportPanels(includeAll: boolean): void {
    const packages = from(this.takeSelection()).pipe(
      // One after the other, so that people see the ring until the last one is there.
      concatMap(({ id, name }) =>
        this.panelService.exportAsKspPackage(includeAll, id, name).pipe(
          tap((panelPackage) => this.packageDownloadService.downloadPackage(panelPackage)),
          catchError((error: unknown) => {
            void reportFailedExport(this.toastService, error, name);
            return EMPTY;
          }),
        ),
      ),
      finalize(showWaitCursor(this.document)),
    );
    this.longWork.during(packages).subscribe();
  }

  private reloadPanel({ id }: Panel): Observable<Panel> {
    return this.panelService.getById(id).pipe(tap((panel) => this.state.replacePanel(panel)));
  }

  /**
   * In the order of the board, not of the choosing. Ids of panels that are not displayed drop out.
   */
  private selected(): Panel[] {
    const ids = this.selectedPanelsService.selectedPanelIds;
    return this.state.displayedPanels().filter(({ id }) => ids.includes(id));
  }

  /**
   * The panels must be read first, because endSelectionMode empties the ids they are found by.
   */
  private takeSelection(): Panel[] {
    const panels = this.selected();
    this.endSelectionMode();
    return panels;
  }

  private mayDo(action: PolicyActionValue, panel: Panel): boolean {
    return this.policyHierarchyService.may(action, panel);
  }
}
