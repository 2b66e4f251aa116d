/*
 * Carries out what staff choose for the panel of one tile: making and deleting its submenu or
 * calendar view, exporting, importing and deleting it. Deletions of boards and panels, and exports
 * with a submenu, ask first, then call the panel service and report back through the tile's
 * outputs. The tile has to call close() when it goes: that ends open questions and silences the
 * outputs, while requests already sent run on.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { type ComponentRef, DOCUMENT, Injector, type OutputEmitterRef, inject } from '@angular/core';
import { EMPTY, type Observable, Subject, defer, filter, finalize, map, of, switchMap, takeUntil } from 'rxjs';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelService } from '../../core/boards/panel.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { firstFileOfInput } from '../../core/media/files/first-file-of-input';
import { PackageDownloadService } from '../../core/media/files/package-download.service';
import { refusalText, showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { attachComponent } from '../../shell/overlays/attach-component';
import { showWaitCursor } from '../../shell/wait-cursor';
import { reportFailedExport } from './failed-export';
import type { CalendarViewDialogComponent } from './calendar-view-dialog.component';
import { DeletionQuestion } from './deletion-question';
import type { PanelComponent } from './panel.component';
import { LongWork } from '../../core/dialogs/long-work';

/** Size of a new board. */
const ROWS = 2;
const COLUMNS = 3;

/** What staff do with the panel of one tile. To be made in an injection context. */
export class PanelActions {
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  private readonly packageDownloadService = inject(PackageDownloadService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly deletionQuestion = inject(DeletionQuestion);
  private readonly longWork = inject(LongWork);
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  /**
   * Ends streams that wait for an answer; isClosed beside it serves code that asks later, after a
   * request or an import.
   */
  private readonly closed$ = new Subject<void>();
  private isClosed = false;
  /**
   * Keeps a second click from making a second board while the first is created and its editor
   * opens.
   */
  private isMakingBoard = false;
  private calendarViewDialog?: ComponentRef<CalendarViewDialogComponent>;

  constructor(private readonly tile: PanelComponent) {}

  /** Questions that are still open go with the tile. */
  close(): void {
    // Set before closed$ fires, so that whatever runs in response already finds the tile closed.
    this.isClosed = true;
    this.closed$.next();
    this.calendarViewDialog?.destroy();
  }

  onCreateSubMenu(): void {
    if (this.isMakingBoard) return;
    this.isMakingBoard = true;
    // Taken once: should the tile show another panel meanwhile, the board is still deleted from
    // the one it was made for.
    const { id } = this.panel;
    const openEditor = async (gridId: number) => {
      try {
        // A closed tile doesn't navigate any more. The false then leads to the deletion below,
        // just like a refused navigation.
        return !this.isClosed && (await this.navigationService.navigateToGridEditor(gridId, true, this.tile.currentGridId()));
      } catch (error) {
        // Caught here and turned into false, since an error passed on would skip the deletion of
        // the empty board.
        showFailure(this.toastService, { summary: 'Untermenü konnte nicht erstellt werden' }, error); // its editor can't be had
        return false;
      }
    };
    // The wait cursor covers the creation alone, not the opening of the editor.
    this.whileWaiting(this.panelService.createNavigationGrid(id, ROWS, COLUMNS))
      .pipe(
        switchMap(({ data }) => openEditor(data.id)),
        // Somebody has gone elsewhere: an empty board would puzzle whoever touches the tile.
        switchMap((isOpen) => (isOpen ? EMPTY : this.panelService.deleteNavigationGrid(id))),
        finalize(() => (this.isMakingBoard = false)),
      )
      .subscribe({
        error: (error: unknown) => {
          // On a conflict the service's own reason is shown in place of a general text.
          showFailure(this.toastService, { summary: 'Untermenü konnte nicht erstellt werden' }, error, { 409: refusalText(error) });
          if (!(error instanceof HttpErrorResponse) || error.status !== 409) return;
          // The cached panel doesn't know the colleague's board yet, so it has to go before the
          // tile is told to update.
          this.panelService.invalidateCacheForPanel(id);
          this.tell(this.tile.panelUpdated); // it leads to a colleague's board
        },
      });
  }

  onDeleteSubMenu(): void {
    // takeUntil stands before switchMap on purpose: closing the tile ends the question, but not a
    // deletion that was already confirmed.
    this.deletionQuestion
      .mayBoardsGo([this.panel])
      .pipe(
        takeUntil(this.closed$),
        filter(Boolean),
        switchMap(() => this.panelService.deleteNavigationGrid(this.panel.id)),
      )
      .subscribe({
        next: () => this.tell(this.tile.panelUpdated),
        error: (error: unknown) =>
          showFailure(
            this.toastService,
            { summary: 'Untermenü konnte nicht gelöscht werden', detail: 'Das Untermenü bleibt bestehen' },
            error,
          ),
      });
  }

  /** The dialog stays with the tile: opened again, it still holds what was chosen. */
  async onCreateCalendarView(): Promise<void> {
    // The dialog's code is loaded at the first opening; later calls use the component that is
    // kept.
    if (!this.calendarViewDialog) {
      const { CalendarViewDialogComponent: component } = await import('./calendar-view-dialog.component');
      this.calendarViewDialog = attachComponent(component, this.injector);
      this.calendarViewDialog.instance.newCalendarLink.subscribe(() => this.tell(this.tile.panelUpdated));
    }
    // Set at each opening, as the tile's panel may have changed since the dialog was made.
    this.calendarViewDialog.setInput('panel', this.panel);
    this.calendarViewDialog.instance.open();
  }

  onDeleteCalendarView(): void {
    this.panelService.removeCalendarView(this.panel.id).subscribe({
      next: () => this.tell(this.tile.panelUpdated),
      error: (error: unknown) =>
        showFailure(
          this.toastService,
          { summary: 'Kalenderansicht konnte nicht entfernt werden', detail: 'Die Kalenderansicht bleibt bestehen' },
          error,
        ),
    });
  }

  onExport(): void {
    const { id, name, navigationGridId } = this.panel;
    // Without a submenu there is nothing to ask: REJECT stands for "export without it", so the
    // package is requested with false. ACCEPT gives true, and CANCEL is filtered out before any
    // request.
    const answer$ = navigationGridId ? this.askForSubMenu() : of(ConfirmDialogResult.REJECT);
    answer$
      .pipe(
        filter((answer) => answer !== ConfirmDialogResult.CANCEL),
        switchMap((answer) => this.whileWaiting(this.panelService.exportAsKspPackage(answer === ConfirmDialogResult.ACCEPT, id, name))),
      )
      .subscribe({
        next: (panelPackage) => this.packageDownloadService.downloadPackage(panelPackage),
        error: (error: unknown) => void reportFailedExport(this.toastService, error),
      });
  }

  /** Puts what is in a package in place of what the panel holds. */
  onImport(): void {
    // Never put into the page: a click on a detached file input opens the chooser too.
    const chooser = this.document.createElement('input');
    chooser.type = 'file';
    chooser.accept = '.ksp';
    chooser.addEventListener('change', () => this.onFileSelected(chooser));
    chooser.click();
  }

  onDeletePanelClick(): void {
    const { id } = this.panel;
    this.deletionQuestion
      .mayPanelsGo([this.panel])
      .pipe(
        takeUntil(this.closed$),
        switchMap((isWanted) => {
          // Passed on as a value, not dropped, so that the subscriber can say the panel stays.
          // Closing the tile during the question emits nothing and so gives no message.
          if (!isWanted) return of(false);
          // The selection is cleared before the request and isn't restored if the deletion fails.
          this.selectedPanelsService.selectionActive = false;
          this.selectedPanelsService.selectedPanelIds = []; // else tiles go on looking chosen
          return this.panelService.deletePanelByID(id).pipe(map(() => true));
        }),
      )
      .subscribe({
        next: (isDeleted) => {
          if (isDeleted) this.tell(this.tile.panelRemoved);
          else this.toastService.warn('Löschvorgang abgebrochen', 'Die Taste bleibt bestehen');
        },
        error: (error: unknown) =>
          showFailure(this.toastService, { summary: 'Taste konnte nicht gelöscht werden', detail: 'Die Taste bleibt bestehen' }, error),
      });
  }

  /**
   * Read from the tile anew at each use. Actions that must stay with the panel they began on take
   * its id first.
   */
  private get panel() {
    return this.tile.panel();
  }

  private onFileSelected(chooser: HTMLInputElement): void {
    const file = firstFileOfInput(chooser);
    // Nothing was chosen, so the panel keeps its content and no request is sent.
    if (!file) return;
    this.whileWaiting(this.panelService.importKspPackage(this.panel.id, file)).subscribe({
      next: (panel) => this.tile.show(panel),
      error: (error: unknown) =>
        showFailure(this.toastService, { summary: 'Taste konnte nicht importiert werden', detail: 'Die Taste bleibt, wie sie ist' }, error),
    });
  }

  private whileWaiting<T>(work: Observable<T>): Observable<T> {
    // defer puts the cursor up on subscription, not when the observable is built. showWaitCursor()
    // returns the function that takes it down, and finalize calls that on completion, error and
    // unsubscribing alike.
    return this.longWork.during(defer(() => work.pipe(finalize(showWaitCursor(this.document)))));
  }

  /** An answer may come when the tile has gone. */
  private tell(output: OutputEmitterRef<void>): void {
    // Emitting on the output of a destroyed tile would throw.
    if (!this.isClosed) output.emit();
  }

  private askForSubMenu(): Observable<ConfirmDialogResult> {
    return this.dialogs
      .ask({
        caption: 'Untermenü exportieren',
        description: 'Soll das Untermenü im Export enthalten sein?',
        cancelable: true,
      })
      .pipe(takeUntil(this.closed$));
  }
}
