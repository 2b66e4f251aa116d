import { Injectable, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type Subscription, catchError, forkJoin, map, of } from 'rxjs';
import { GridTimeSimulationService } from '../../core/boards/grid-time-simulation.service';
import { PanelService } from '../../core/boards/panel.service';
import { DateTimeProvider } from '../../core/platform/date-time/date-time-provider';
import type { Grid } from '../../model/board/grid';
import { BoardState } from './board-state';

/** Lets people look at the board as it will be on another day. The date provider tells all tiles and pages which. */
@Injectable()
export class DateSimulation {
  private readonly state = inject(BoardState);
  private readonly dateTimeProvider = inject(DateTimeProvider);
  private readonly panelService = inject(PanelService);
  private readonly gridTimeSimulationService = inject(GridTimeSimulationService);

  private readonly days = signal<{ gridId: number; dates: readonly Date[] }>({ gridId: -1, dates: [] });
  private collecting?: Subscription;

  readonly simulatedDate = toSignal(this.dateTimeProvider.currentDate$, { requireSync: true });
  /** The days on which the board changes, today first. */
  readonly simulatedDateData = computed(() => (this.days().gridId === this.state.grid()?.id ? this.days().dates : []));
  /** The day at which the viewer has arrived, also by a tile on another board. */
  readonly simulatedDateIndex = computed(() => {
    const date = this.simulatedDate().getTime();
    return Math.max(0, this.simulatedDateData().filter((day) => day.getTime() <= date).length - 1);
  });
  readonly hasSeveralDays = computed(() => this.state.hasTimings() && this.simulatedDateData().length > 1);
  /** Somebody has gone ahead on another board, and would take its pages for today's. */
  readonly isAnotherDay = computed(() => this.simulatedDate().getTime() !== this.dateTimeProvider.createCurrentDate().getTime());
  /** Staff have a calendar to choose from. */
  readonly isNavigatorShown = computed(() => !this.state.isStaff() && this.hasSeveralDays());

  /** @param grid without the panels of its views */
  collectDays(grid: Grid): void {
    this.collecting?.unsubscribe();
    const ids = grid.panels.filter(({ settings }) => settings.inheritPageContent).map(({ id, linkedPanelId }) => linkedPanelId ?? id);
    // Some of these tiles may be closed to somebody: the others change all the same.
    const pagesOfEach = this.panelService.getPageContentsForIds(ids).map((pages$) =>
      pages$.pipe(
        map(({ pageContents }) => pageContents),
        catchError(() => of([])), // logged with the request
      ),
    );
    const pages$ = ids.length ? forkJoin(pagesOfEach).pipe(map((pages) => pages.flat())) : of([]);
    this.collecting = pages$.subscribe({
      next: (pages) =>
        this.days.set({
          gridId: grid.id,
          dates: this.gridTimeSimulationService.calculateEventfulDays(pages, grid.gridViewEntries),
        }),
      // Without the days the board stays as it is today.
      error: (error: unknown) => console.error(error),
    });
  }

  setDate(date: Date): void {
    this.dateTimeProvider.setCurrentDate(new Date(date));
  }

  navigateDate(direction: 'backward' | 'forward'): void {
    const days = this.simulatedDateData();
    const index = this.simulatedDateIndex() + (direction === 'forward' ? 1 : -1);
    const day = days[Math.min(Math.max(index, 0), days.length - 1)];
    if (day) this.setDate(day);
  }

  /** Viewers return to today when they leave the board by other ways than a tile; staff keep the day they chose. */
  reset(): void {
    if (!this.state.isStaff()) this.dateTimeProvider.returnToToday();
  }
}
