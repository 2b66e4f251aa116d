import { ChangeDetectionStrategy, Component, computed, inject, input, numberAttribute, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Paginator } from 'primeng/paginator';
import { Popover } from 'primeng/popover';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, type Observable, Subject, catchError, defer, filter, finalize, of, switchMap } from 'rxjs';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { GridService } from '../../core/boards/grid.service';
import { RecycleBinService } from '../../core/boards/recycle-bin.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelComponent } from '../../grid/panel/panel.component';
import { type PanelPosition, PanelPositionDialogUtility } from '../../grid/position-dialog/panel-position-dialog-utility';
import type { Panel } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { LoadStateComponent } from '../../shell/admin/loading/load-state.component';
import { AdminScreenComponent } from '../../shell/admin/screen/admin-screen.component';
import { SearchFieldComponent } from '../../shell/admin/search-field/search-field.component';
import { PanelRecycleBinService } from './panel-recycle-bin.service';

/** The panels that were deleted from a board, or from any. They come back to a free place, or go for good. */
@Component({
  selector: 'frontend-panel-recycle-bin',
  imports: [
    AdminScreenComponent,
    Button,
    FormsModule,
    LoadStateComponent,
    Paginator,
    PanelComponent,
    Popover,
    SearchFieldComponent,
    ToggleSwitch,
    Tooltip,
  ],
  templateUrl: './panel-recycle-bin.component.html',
  styleUrl: './panel-recycle-bin.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelRecycleBinComponent {
  private readonly panelRecycleBinService = inject(PanelRecycleBinService);
  private readonly recycleBinService = inject(RecycleBinService);
  private readonly gridService = inject(GridService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly positionDialog = new PanelPositionDialogUtility(this.dialogs, this.gridService);

  /** The board whose panels are shown, and to which they return. */
  readonly gridId = input(-1, { transform: numberAttribute });

  protected readonly pageSize = 9;
  /** From 0. */
  protected readonly page = signal(0);
  protected readonly name = signal('');
  protected readonly showAllPanels = signal(false);
  protected readonly showOnlyDeletedByCurrentUser = signal(false);

  /** Nothing until the first page has come. */
  protected readonly deletedPanels = signal<Panel[] | undefined>(undefined);
  protected readonly panelCount = signal(-1);
  protected readonly hasFailed = signal(false);
  /** A panel is on its way back, or out. */
  protected readonly isBusy = signal(false);
  protected readonly emptyText = computed(() => (this.name() ? 'Keine gelöschte Taste heißt so.' : 'Hier liegt nichts.'));

  private readonly pageRequests$ = new Subject<void>();
  private readonly countRequests$ = new Subject<void>();

  constructor() {
    this.pageRequests$
      .pipe(
        switchMap(() => this.getPage()),
        takeUntilDestroyed(),
      )
      .subscribe((panels) => this.deletedPanels.set(panels));
    this.countRequests$
      .pipe(
        switchMap(() => this.getCount()),
        takeUntilDestroyed(),
      )
      .subscribe((count) => this.showCount(count));
    toObservable(this.gridId)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.onSearch();
        this.loadColors();
      });
  }

  protected readonly navigateBack = (): void => {
    void this.navigationService.navigateToGrid(this.gridId(), NavigationMode.NAVIGATION_SLEEP);
  };

  /** What is found begins on its first page. */
  protected onSearch(): void {
    this.page.set(0);
    this.reload();
  }

  protected onPageChange(page: number): void {
    this.page.set(page);
    this.loadDeletedPanels();
  }

  protected reload(): void {
    this.loadDeletedPanels();
    this.loadDeletedPanelCount();
  }

  protected onRestore(panel: Panel): void {
    const { name } = panel;
    this.whenAgreed(
      'Taste wiederherstellen',
      `Möchten Sie die Taste "${name}" wirklich wiederherstellen?`,
      () => this.restorePanel(panel),
      {
        summary: 'Fehler bei der Wiederherstellung',
        detail: 'Bei der Wiederherstellung der Taste ist ein Fehler ausgetreten. Versuchen Sie es erneut',
      },
    ).subscribe(() => {
      this.toastService.success('Taste wiederhergestellt', `Die Taste "${name}" wurde wiederhergestellt`, 5000);
      this.reload();
    });
  }

  protected onDelete(panel: Panel): void {
    const { id, name } = panel;
    this.whenAgreed(
      'Taste dauerhaft löschen',
      `Möchten Sie die Taste "${name}" wirklich dauerhaft löschen?`,
      () => this.recycleBinService.deletePanelForever(id),
      { summary: 'Taste konnte nicht gelöscht werden', detail: 'Sie liegt weiter im Papierkorb.' },
    ).subscribe(() => {
      this.toastService.success('Taste gelöscht', `Die Taste "${name}" wurde dauerhaft gelöscht`, 5000);
      const others = this.deletedPanels()?.filter((each) => each.id !== id);
      this.deletedPanels.set(others);
      // The last one of a page leaves others on the pages around it.
      if (!others?.length) this.reload();
    });
  }

  /** Its old place if that is free, else one that is asked for. Without an answer the panel stays where it is. */
  private restorePanel(panel: Panel): Observable<void> {
    return this.showPositioningPanel(panel).pipe(
      switchMap((isPlaceNeeded): Observable<PanelPosition | undefined> =>
        isPlaceNeeded ? this.positionDialog.openForPanel(this.gridId(), panel, 'Position auswählen') : of(undefined),
      ),
      switchMap((position) => this.panelRecycleBinService.restorePanel(panel, position?.gridId ?? this.gridId(), position)),
    );
  }

  private showPositioningPanel(panel: Panel): Observable<boolean> {
    return panel.parentGridId === this.gridId() ? this.panelRecycleBinService.isPositionOccupied(panel, this.gridId()) : of(true);
  }

  /** Gives a value when it was done. */
  private whenAgreed(
    caption: string,
    description: string,
    work: () => Observable<void>,
    failure: { summary: string; detail: string },
  ): Observable<void> {
    return this.dialogs.ask({ caption, description }).pipe(
      filter((answer) => answer === ConfirmDialogResult.ACCEPT),
      switchMap(() => {
        this.isBusy.set(true);
        return defer(work).pipe(finalize(() => this.isBusy.set(false)));
      }),
      catchError((error: unknown) => {
        showFailure(this.toastService, failure, error);
        return EMPTY;
      }),
    );
  }

  private loadDeletedPanels(): void {
    this.pageRequests$.next();
  }

  private loadDeletedPanelCount(): void {
    this.countRequests$.next();
  }

  /** The tiles look as they would on the board. */
  private loadColors(): void {
    const gridId = this.gridId();
    this.gridService.getById(gridId).subscribe({
      next: ({ gridDesign }) => void this.gridBackgroundService.applyGridDesign(gridId, gridDesign),
      error: () => undefined, // logged with the request
    });
  }

  private getPage(): Observable<Panel[]> {
    this.hasFailed.set(false);
    return this.panelRecycleBinService
      .getDeletedPanels(this.page() + 1, this.pageSize, this.name(), this.showOnlyDeletedByCurrentUser(), this.searchedGrid())
      .pipe(
        catchError((error: unknown) => {
          this.hasFailed.set(true);
          showFailure(
            this.toastService,
            {
              summary: 'Fehler beim Laden der Tasten',
              detail: 'Es ist ein Fehler beim Laden der Tasten aufgetreten. Versuchen Sie es erneut',
            },
            error,
          );
          return EMPTY;
        }),
      );
  }

  private getCount(): Observable<number> {
    return this.panelRecycleBinService
      .getDeletedPanelCount(this.name(), this.showOnlyDeletedByCurrentUser(), this.searchedGrid())
      .pipe(catchError(() => EMPTY)); // logged with the request; the former count stays
  }

  private showCount(count: number): void {
    this.panelCount.set(count);
    const lastPage = Math.max(Math.ceil(count / this.pageSize) - 1, 0);
    if (this.page() > lastPage) this.onPageChange(lastPage);
  }

  private searchedGrid(): number | undefined {
    return this.showAllPanels() ? undefined : this.gridId();
  }
}
