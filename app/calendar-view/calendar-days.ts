import { DestroyRef, Injectable, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  type MonoTypeOperatorFunction,
  type Observable,
  type Subscription,
  catchError,
  filter,
  identity,
  map,
  pairwise,
  switchMap,
} from 'rxjs';
import { DateTimeProvider } from '../core/platform/date-time/date-time-provider';
import { noonOf } from '../core/platform/date-time/noon-of';
import { deepEqual } from '../core/platform/deep-equal';
import { isUnreachable, untilConnected } from '../core/platform/http/until-connected';
import { Presses } from '../core/platform/browser/presses';
import { ScreenShape } from '../core/platform/browser/screen-shape';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { ActivityService } from '../core/session/activity/activity.service';
import { CalendarService } from '../core/resources/calendars/calendar.service';
import type { Grid } from '../model/board/grid';
import type { CalendarViewRecord } from '../model/mappers/records/calendar.record';
import { RecurrenceKind } from '../model/options/recurrence-kind';
import { CalendarExit } from './calendar-exit';
import { type DateRange, type NavigationDirection, dayInRange, fittingRange, movedRange, rangeAround, rangeText } from './date-range';
import { storeRange, storedRange } from './stored-range';

interface ShownDays {
  grid: Grid;
  range: DateRange;
}

/** The days on screen, as a board that the service makes of them. */
@Injectable()
export class CalendarDays {
  private readonly calendarService = inject(CalendarService);
  private readonly calendarExit = inject(CalendarExit);
  private readonly toastService = inject(ToastService);
  private readonly presses = inject(Presses);
  private readonly isPortrait = inject(ScreenShape).isPortrait;

  /** Another moment with every new day. */
  private readonly today = toSignal(inject(DateTimeProvider).currentDate$.pipe(map(() => new Date())), { requireSync: true });

  private readonly view = signal<CalendarViewRecord | undefined>(undefined);
  /** There is room for one day on upright screens. */
  private readonly viewType = computed(() => (this.isPortrait() ? RecurrenceKind.Day : (this.view()?.viewType ?? RecurrenceKind.Day)));
  private readonly shown = signal<ShownDays | undefined>(undefined);
  /** What was asked for last. */
  private readonly range = signal<DateRange | undefined>(undefined);

  readonly grid = computed(() => this.shown()?.grid);
  /** Other days are on their way; until then those before can be seen. */
  readonly isMoving = computed(() => {
    const [shown, asked] = [this.shown()?.range, this.range()];
    return !!shown && !!asked && dayInRange(shown, asked.from) !== 0;
  });
  /** Another text with other days, and the same when only their events have changed. */
  readonly firstDay = computed(() => this.shown()?.range.from.toDateString());
  readonly allowDateSwitching = computed(() => this.view()?.allowDateChange ?? true);
  readonly showCurrentDateRange = computed(() => this.view()?.showDateRange ?? true);
  readonly isSingleDay = computed(() => this.viewType() === RecurrenceKind.Day);

  readonly infoRow = computed(() => {
    const range = this.range();
    return range && rangeText(range, this.viewType());
  });
  /** The column of today, counted from 0; absent when other days are shown or on their way: `infoRow` names those already. */
  readonly todayColumn = computed(() => {
    const shown = this.isMoving() ? undefined : this.shown();
    const column = shown ? dayInRange(shown.range, this.today()) : -1;
    return shown && column >= 0 && column < shown.grid.columns ? column : undefined;
  });

  private loading?: Subscription;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.loading?.unsubscribe());
    // The view has arrived, or somebody has turned the screen.
    effect(() => {
      const viewType = this.viewType();
      if (this.view()) untracked(() => this.setDateRange(viewType));
    });
    inject(DateTimeProvider)
      .currentDate$.pipe(
        map(() => new Date()),
        pairwise(),
        takeUntilDestroyed(),
      )
      .subscribe(([formerDay]) => this.followToday(formerDay));
    // Where no screen returns home by itself, it may stand here all day while staff enter appointments.
    inject(ActivityService)
      .homeLeftStanding$.pipe(
        switchMap(() => this.readAnew()),
        takeUntilDestroyed(),
      )
      .subscribe((shown) => this.shown.set(shown));
  }

  open(viewId: number): void {
    this.presses.screenIsComing();
    this.loading?.unsubscribe();
    this.range.set(undefined);
    this.view.set(undefined);
    this.shown.set(undefined);
    this.loading = this.calendarService.getCalendarView(viewId).subscribe({
      next: (view) => this.view.set(view),
      error: (error: unknown) => this.giveUp(error),
    });
  }

  move(direction: NavigationDirection): void {
    const range = this.range();
    if (range) this.loadCalendarGrid(movedRange(range, this.viewType(), direction));
  }

  reload(): void {
    const range = this.range();
    if (range) this.loadCalendarGrid(range);
  }

  private setDateRange(viewType: RecurrenceKind): void {
    this.shown.set(undefined); // a week makes no day, nor the other way round
    const known = this.range() ?? storedRange();
    this.loadCalendarGrid(known ? fittingRange(known, viewType) : rangeAround(new Date(), viewType));
  }

  /** Who left the days of yesterday on screen finds those of today in the morning, also after a weekend that isn't among them. */
  private followToday(formerDay: Date): void {
    const range = this.range();
    const isFormer = !!range && dayInRange(range, rangeAround(formerDay, this.viewType()).from) === 0;
    // The device may have slept, and be still without a network.
    if (isFormer) this.loadCalendarGrid(rangeAround(noonOf(new Date()), this.viewType()), untilConnected());
  }

  private readAnew(): Observable<ShownDays> {
    const [view, shown] = [this.view(), this.shown()];
    if (!view || !shown || this.isMoving()) return EMPTY;
    return this.calendarService.getCalendarGrid(view.id, shown.range.from, shown.range.to).pipe(
      // The board is made anew for each answer: when and by whom says nothing.
      filter((grid) => this.shown() === shown && !deepEqual({ ...grid, meta: shown.grid.meta }, { ...shown.grid })),
      map((grid) => ({ ...shown, grid })),
      catchError(() => EMPTY), // logged with the request
    );
  }

  private loadCalendarGrid(range: DateRange, patience: MonoTypeOperatorFunction<Grid> = identity): void {
    const view = this.view();
    if (!view) return;
    this.range.set(range);
    storeRange(range);
    this.loading?.unsubscribe(); // its late answer would show other days than those asked for last
    this.loading = this.calendarService
      .getCalendarGrid(view.id, range.from, range.to)
      .pipe(patience)
      .subscribe({
        next: (grid) => {
          if (!this.shown()) this.presses.screenHasChanged();
          this.shown.set({ grid, range });
        },
        error: (error: unknown) => this.giveUp(error),
      });
  }

  private giveUp(error: unknown): void {
    const shown = this.shown();
    if (shown && isUnreachable(error)) {
      showFailure(this.toastService, { summary: 'Ebene nicht verfügbar' }, error);
      this.range.set(shown.range);
      storeRange(shown.range);
      return;
    }
    const detail = 'Die gesuchte Ebene ist nicht verfügbar. Sie wurden zur Startebene zurückgeleitet';
    showFailure(this.toastService, { summary: 'Ebene nicht verfügbar', detail }, error);
    this.calendarExit.navigateToRootGrid();
  }
}
