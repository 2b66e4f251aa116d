/*
 * Loads a panel with its rights and its past changes, and hands the changes to the page in growing
 * portions. Everything starts from a stream of panel ids: the input feeds it, and each timeline
 * entry can send the id again after a restoration to have all of it read anew. The results land in
 * signals for the panel, the full list and the failure, and the portions follow from the full
 * list.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, numberAttribute, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Timeline } from 'primeng/timeline';
import { EMPTY, type Observable, ReplaySubject, catchError, concatMap, debounceTime, map, of, switchMap, take, tap, timer } from 'rxjs';
import { EditingHistoryService } from '../../core/boards/editing-history.service';
import { PanelService } from '../../core/boards/panel.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { EditHistoryEntry } from '../../model/board/edit-history-entry';
import type { Panel } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { PanelHistoryTimelineEntryComponent } from './panel-history-timeline-entry.component';

/** How many changes are drawn at a time: hundreds at once would freeze the page. */
const PORTION = 30;

/** What was done to a panel, the latest first. */
@Component({
  selector: 'frontend-editing-history',
  imports: [AdminScreenComponent, DatePipe, LoadStateComponent, PanelHistoryTimelineEntryComponent, Timeline],
  templateUrl: './editing-history.component.html',
  styleUrl: './editing-history.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditingHistoryComponent {
  private readonly editingHistoryService = inject(EditingHistoryService);
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);

  readonly panelId = input.required({ transform: numberAttribute });

  /** The shown panel, once more whenever it has changed. */
  protected readonly panelId$ = new ReplaySubject<number>(1);
  protected readonly panel = signal<Panel | undefined>(undefined);
  /** Nothing until they have come. */
  protected readonly histories = signal<EditHistoryEntry[] | undefined>(undefined);
  /**
   * Undefined is passed through, so that "not loaded yet" differs from an empty history. A new
   * list makes switchMap drop the portions of the old one, even when they weren't all drawn.
   */
  protected readonly drawn = toSignal(toObservable(this.histories).pipe(switchMap((all) => (all ? inPortions(all) : of(all)))));
  protected readonly hasFailed = signal(false);
  protected readonly heading = computed(() => `Versionen von '${this.panel()?.name ?? ''}'`);

  constructor() {
    // Ids that follow each other within 10 milliseconds cause one load, and a newer id drops a
    // load that is still running. Errors have to be caught inside load; one that got through would
    // end this stream, and no later id would be read.
    this.panelId$
      .pipe(
        debounceTime(10),
        switchMap((panelId) => this.load(panelId)),
        takeUntilDestroyed(),
      )
      .subscribe((histories) => this.histories.set(latestFirst(histories)));
    // The required input has no value yet in the constructor. toObservable reads it later in an
    // effect, and again whenever the route leads to another panel.
    toObservable(this.panelId)
      .pipe(takeUntilDestroyed())
      .subscribe((panelId) => this.openPanel(panelId));
  }

  /** A panel without a board of its own leads to the one that was shown last. */
  protected readonly navigateBack = (): void => {
    // The || also passes over a board id of 0, which ?? would keep.
    const gridId = this.panel()?.parentGridId || this.navigationService.currentGrid;
    if (gridId > 0) void this.navigationService.navigateToGrid(gridId, NavigationMode.NAVIGATION_SLEEP);
    else void this.navigationService.navigateToHome(); // opened by its address, with no board before
  };

  protected openPanel(panelId: number): void {
    this.panelId$.next(panelId);
  }

  private load(panelId: number): Observable<EditHistoryEntry[]> {
    this.hasFailed.set(false);
    // Rights come before the panel is set, because the entries ask for them with that panel. A
    // failure of the rights is caught below like one of the requests.
    return this.panelService.getById(panelId).pipe(
      concatMap((panel) => this.policyHierarchyService.loadRights([panel.parentGridId]).then(() => panel)),
      tap((panel) => this.panel.set(panel)),
      switchMap(() => this.editingHistoryService.getPanelHistory(panelId)),
      catchError(() => {
        this.hasFailed.set(true); // logged with the request
        return EMPTY;
      }),
    );
  }
}

function inPortions(all: EditHistoryEntry[]): Observable<EditHistoryEntry[]> {
  // The timer counts 0, 1, 2 at intervals of 50 milliseconds. For 65 entries it runs three times
  // and yields the first 30, then 60, then all 65. An empty list still needs one run, or the page
  // would never learn that there is nothing to show.
  return timer(0, 50).pipe(
    take(Math.max(1, Math.ceil(all.length / PORTION))),
    map((portion) => all.slice(0, (portion + 1) * PORTION)),
  );
}

function latestFirst(histories: readonly EditHistoryEntry[]): EditHistoryEntry[] {
  // Sorts a copy, since sort works in place and the list that came in is readonly. A later
  // timestamp gives a negative difference and moves to the front.
  return [...histories].sort((a, b) => b.timestamp.getTime() - a.timestamp.getTime());
}
