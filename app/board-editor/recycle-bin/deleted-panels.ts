/*
 * Keeps the search, the page and the loaded panels of the recycle bin as signals. Requests run
 * through two subjects, one for pages and one for the count, and a newer request drops the answer
 * to an older one of its kind. The filters are read when a request starts, so changing them has no
 * effect until search, showPage or reload is called. A count that comes in can in turn move the
 * list to an earlier page.
 */
import { Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, type Observable, Subject, catchError, concatMap, switchMap } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Panel } from '../../model/board/panel';
import { PanelRecycleBinService } from './panel-recycle-bin.service';

/** What the recycle bin shows: one page of the deleted panels that fit the search. */
@Injectable()
export class DeletedPanels {
  private readonly panelRecycleBinService = inject(PanelRecycleBinService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly toastService = inject(ToastService);

  /**
   * Used for the request and for working out the last page, which must agree.
   */
  readonly pageSize = 9;
  /** As it is typed. */
  readonly name = signal('');
  /** What was last searched for. */
  readonly searchedName = signal('');
  readonly showAllPanels = signal(false);
  readonly showOnlyDeletedByCurrentUser = signal(false);
  /** From 0. */
  readonly page = signal(0);

  private readonly currentPanels = signal<readonly Panel[] | undefined>(undefined);
  /** Nothing until the first page has come. */
  readonly deletedPanels = this.currentPanels.asReadonly();
  /**
   * -1 until the first count has come.
   */
  readonly panelCount = signal(-1);
  readonly hasFailed = signal(false);

  private gridId = -1;
  private readonly pageRequests$ = new Subject<void>();
  private readonly countRequests$ = new Subject<void>();

  constructor() {
    // Failures are caught within loadDeletedPanels. An error that got as far as this stream would
    // end it, and no later page would load.
    const panels$ = this.pageRequests$.pipe(switchMap(() => this.loadDeletedPanels()));
    panels$.pipe(takeUntilDestroyed()).subscribe((panels) => this.currentPanels.set(panels));
    const count$ = this.countRequests$.pipe(switchMap(() => this.loadDeletedPanelCount()));
    count$.pipe(takeUntilDestroyed()).subscribe((count) => this.showCount(count));
  }

  open(gridId: number): void {
    this.gridId = gridId;
    this.search();
  }

  /** What is found begins on its first page. */
  search(): void {
    // Has to come before the requests, which read the searched name at once.
    this.searchedName.set(this.name());
    this.showPage(0);
    this.countRequests$.next();
  }

  showPage(page: number): void {
    // Set before the request is sent, since the subject calls loadDeletedPanels synchronously.
    this.page.set(page);
    this.pageRequests$.next();
  }

  reload(): void {
    this.pageRequests$.next();
    this.countRequests$.next();
  }

  /** The panel has gone for good. */
  remove({ id }: Panel): void {
    const others = this.deletedPanels()?.filter((panel) => panel.id !== id);
    this.currentPanels.set(others);
    // The last one of a page leaves others on the pages around it.
    if (!others?.length) this.reload();
  }

  /** The panels that are there stay when others can't be had. */
  private loadDeletedPanels(): Observable<Panel[]> {
    this.hasFailed.set(false);
    // The service counts pages from 1, the signal from 0. The panels are passed on once the rights
    // for their boards are loaded, so a shown panel can be asked about them.
    return this.panelRecycleBinService
      .getDeletedPanels(this.page() + 1, this.pageSize, this.searchedName(), this.showOnlyDeletedByCurrentUser(), this.searchedGrid())
      .pipe(
        concatMap((panels) => this.policyHierarchyService.loadRights(panels.map((panel) => panel.parentGridId)).then(() => panels)),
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
          // Without a value, the subscriber doesn't overwrite the current panels.
          return EMPTY;
        }),
      );
  }

  private loadDeletedPanelCount(): Observable<number> {
    return this.panelRecycleBinService
      .getDeletedPanelCount(this.searchedName(), this.showOnlyDeletedByCurrentUser(), this.searchedGrid())
      .pipe(catchError(loggedWithRequest)); // the former count stays
  }

  private searchedGrid(): number | undefined {
    // Undefined stands for the panels of all boards.
    return this.showAllPanels() ? undefined : this.gridId;
  }

  private showCount(count: number): void {
    this.panelCount.set(count);
    // 19 panels fill three pages, so the last is 2; 18 make it 1. With none, -1 is raised to 0.
    // Somebody on page 2 when the count drops to 18 is taken to page 1.
    const lastPage = Math.max(Math.ceil(count / this.pageSize) - 1, 0);
    if (this.page() > lastPage) this.showPage(lastPage);
  }
}
