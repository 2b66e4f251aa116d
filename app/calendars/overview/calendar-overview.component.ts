/*
 * Shows a calendar's events by day, week or month and lets staff add, edit and delete them. The
 * view type together with `date` or `startOfWeek` gives `shownDate`; the requested range, the days
 * and the title derive from it, so navigating means setting these signals and nothing else.
 * Dialogs and deletions end in `showChanges`, which closes the day window and loads the events
 * again. The calendar itself is a separate resource, asked anew when its id changes.
 */
import { DatePipe, formatDate } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, numberAttribute, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { type Observable, type Subscription, map, switchMap } from 'rxjs';
import { Dialogs, type Question } from '../../core/dialogs/dialogs';
import { failureText } from '../../core/dialogs/toast/request-failure';
import { NavigationService } from '../../core/navigation/navigation.service';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { isMissing } from '../../core/platform/http/is-missing';
import { changingResource } from '../../core/platform/changing-resource';
import { DateTimeProvider } from '../../core/platform/date-time/date-time-provider';
import { noonOf } from '../../core/platform/date-time/noon-of';
import { CalendarService } from '../../core/resources/calendars/calendar.service';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { type EventDay, type ViewType, askedRange, daysLater, isSameDay, mondayOf, movedDate, shownDays, withEvents } from './event-days';
import { EventTileComponent } from './event-tile.component';
import { foundBy } from '../../core/platform/http/found-by';

/** Local storage: the view chosen last. */
const VIEW_TYPE = 'viewType';
const viewTypes: { label: string; value: ViewType }[] = [
  { label: 'Tag', value: 'day' },
  { label: 'Woche', value: 'week' },
  { label: 'Monat', value: 'month' },
];
/** How many events have room on a day; the others are behind a number. */
const room: Record<ViewType, number> = { day: Infinity, week: 4, month: 2 };

/** The appointments of a calendar by day, week or month. */
@Component({
  selector: 'frontend-calendar-overview',
  imports: [Button, DatePipe, EventTileComponent, FormsModule, LoadStateComponent, Select],
  templateUrl: './calendar-overview.component.html',
  styleUrl: './calendar-overview.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarOverviewComponent {
  private readonly calendarService = inject(CalendarService);
  private readonly navigationService = inject(NavigationService);
  private readonly dialogs = inject(Dialogs);
  /** All events of a day, while it is open. */
  private dayWindow?: Subscription;

  /**
   * A text such as "7" becomes 7; what isn't a number becomes 1.
   */
  readonly calendarId = input(1, { transform: (id: unknown) => numberAttribute(id, 1) });
  /** The board to which the calendar's screens return. */
  readonly gridId = input(1);
  /** The day that is shown first; without it today. */
  readonly navigationDate = input<Date>();

  protected readonly viewTypes = viewTypes;
  protected readonly dayLabels = ['Mo', 'Di', 'Mi', 'Do', 'Fr', 'Sa', 'So'];
  protected readonly isPortrait = inject(ScreenShape).isPortrait;
  protected readonly viewType = signal<ViewType>(storedViewType());
  protected readonly date = signal(new Date());
  /** The week stays where it was while somebody looks at days or months. */
  private readonly startOfWeek = signal(mondayOf(new Date()));
  /** The day that the view is about: where it opens again after a panel has been designed. */
  private readonly shownDate = computed(() => (this.viewType() === 'week' ? this.startOfWeek() : this.date()));
  /**
   * `requireSync` needs a first value at the moment of subscribing, otherwise `toSignal` throws.
   * Each later emission takes the clock's time again, so the marked day moves on while the screen
   * stays open.
   */
  private readonly today = toSignal(inject(DateTimeProvider).currentDate$.pipe(map(() => new Date())), { requireSync: true });

  protected readonly calendar = rxResource({
    params: () => this.calendarId(),
    stream: ({ params }) => this.calendarService.getCalendarById(params),
  });
  readonly name = computed(() => (this.calendar.hasValue() ? this.calendar.value().name : ''));
  /** Another view or day asks anew, and an answer that comes too late is for nobody. */
  private readonly events = changingResource({
    params: () => ({ calendarId: this.calendarId(), ...askedRange(this.viewType(), this.shownDate()) }),
    stream: ({ params: { calendarId, start, end } }) => this.calendarService.getCalendarsEvents(calendarId, start, end),
  });
  protected readonly isLoading = this.events.isLoading;
  /** Empty days would say that nothing takes place. */
  protected readonly failure = computed(() => {
    // One message for both requests: when both have failed, the calendar's error is the one told.
    const error = this.calendar.error() ?? this.events.error();
    return error && `Die Termine konnten nicht geladen werden. ${failureText(error)}`;
  });
  protected readonly days = computed<readonly EventDay[]>(() => {
    // Without an answer the days are still built, just without events.
    const events = this.events.hasValue() ? this.events.value() : [];
    return shownDays(this.viewType(), this.shownDate()).map((day) => withEvents(day, events));
  });
  protected readonly title = computed(() => {
    const date = this.shownDate();
    const format = (day: Date, pattern: string) => formatDate(day, pattern, 'de');
    // The year stands at the end only: for Monday, 3 June, the title begins with "3. Juni - 9.
    // Juni" and the year of that Sunday follows.
    if (this.viewType() === 'week') return `${format(date, 'd. MMMM')} - ${format(daysLater(date, 6), 'd. MMMM yyyy')}`;
    return format(date, this.viewType() === 'day' ? 'EEEE, d. MMMM yyyy' : 'MMMM yyyy');
  });

  /** For a new event: one that can be seen. A week is known by its Monday only, which may be over. */
  protected readonly offeredDay = computed(() => {
    if (this.viewType() !== 'week') return this.date();
    const monday = this.startOfWeek();
    // Today goes first, then the day last looked at, then the Monday. In the week of Monday the
    // 3rd, with today the 5th, it is the 5th; if today is in another week and `date` is the 6th,
    // it is the 6th.
    return [this.today(), this.date()].find((day) => isSameDay(mondayOf(day), monday)) ?? monday;
  });

  constructor() {
    // Runs when the input changes, not when somebody moves on: `show` writes the signals without
    // reading them, so the effect doesn't pull the view back.
    effect(() => {
      const date = this.navigationDate();
      if (date) this.show(new Date(date));
    });
  }

  /**
   * An arrow function, because `showDay` hands it to the dialog as a bare function, where a method
   * would lose its `this`. Deleting the series is offered just for events that have a rule.
   */
  protected readonly entriesOf = (event: CalendarEvent): readonly MenuItem[] => [
    { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.editCalendarEvent(event) },
    { label: 'Taste bearbeiten', icon: 'custom-icon-edit', command: () => this.editPanel(event) },
    { label: 'Löschen', icon: 'custom-icon-delete', command: () => this.deleteCalendarEvent(event) },
    ...(event.recurrenceRuleId
      ? [{ label: 'Gesamte Serie löschen', icon: 'custom-icon-delete', command: () => this.deleteCalendarSeriesEvent(event) }]
      : []),
  ];

  protected onViewTypeChange(viewType: ViewType): void {
    localStorage.setItem(VIEW_TYPE, viewType);
    this.viewType.set(viewType);
  }

  /** @param step 1 forward, -1 back */
  protected move(step: 1 | -1): void {
    // In a week view both signals move, so switching to days afterwards stays near that week. By
    // day or month, `startOfWeek` keeps its place.
    const moved = movedDate(this.viewType(), this.shownDate(), step);
    this.date.set(moved);
    if (this.viewType() === 'week') this.startOfWeek.set(moved);
  }

  protected isToday(date: Date): boolean {
    return isSameDay(date, this.today());
  }

  protected isOutsideMonth(date: Date): boolean {
    return this.viewType() === 'month' && date.getMonth() !== this.date().getMonth();
  }

  protected eventsWithRoom({ calendarEvents }: EventDay): readonly CalendarEvent[] {
    // With six events on a day, the week shows the first four and the month two; `Infinity` lets
    // the day view show them all.
    return calendarEvents.slice(0, room[this.viewType()]);
  }

  protected addCalendarEvent(dateToAdd: Date): void {
    // The dialog needs the loaded calendar, so until then, or after a failure, nothing opens.
    if (!this.calendar.hasValue()) return;
    const data = { calendar: this.calendar.value(), dateToAdd, gridId: this.gridId(), navigationDate: this.shownDate() };
    this.dialogs
      .open(() => import('../events/calendar-create-event-dialog.component').then((m) => m.CalendarCreateEventDialogComponent), {
        header: 'Termin hinzufügen',
        data,
      })
      .subscribe({ complete: () => this.showChanges() });
  }

  protected editCalendarEvent(event: CalendarEvent): void {
    this.dialogs
      .open(() => import('../events/calendar-edit-event-dialog.component').then((m) => m.CalendarEditEventDialogComponent), {
        header: 'Termin bearbeiten',
        data: { event },
      })
      .subscribe({ complete: () => this.showChanges() });
  }

  /** All events of a day that has more than there is room for. */
  protected showDay(day: EventDay): void {
    // The subscription is kept for `showChanges`: the dialog received the day as it was on
    // opening, and reloading the events doesn't hand it a new one.
    this.dayWindow = this.dialogs
      .open(() => import('./day-dialog.component').then((m) => m.DayDialogComponent), {
        header: formatDate(day.date, 'EEEE, dd. MMMM yyyy', 'de'),
        width: '45rem',
        dismissable: true,
        data: { day, menu: this.entriesOf, edit: (event: CalendarEvent) => this.editCalendarEvent(event) },
      })
      .subscribe();
  }

  protected retry(): void {
    // Each request is repeated only if it failed itself, so an answer that did arrive is kept.
    if (this.calendar.error()) this.calendar.reload();
    if (this.events.error()) this.events.reload();
  }

  private showChanges(): void {
    this.dayWindow?.unsubscribe();
    this.events.reload();
  }

  /**
   * Sets both signals, whatever the view is, so that days, weeks and months all open at this date.
   */
  private show(date: Date): void {
    this.date.set(date);
    this.startOfWeek.set(mondayOf(date));
  }

  private editPanel({ panelId }: CalendarEvent): void {
    const [calendarId, gridId] = [this.calendarId(), this.gridId()];
    void this.navigationService.navigateToPanelEditorById(panelId, NavigationOrigin.GRID, calendarId, gridId, this.shownDate());
  }

  private deleteCalendarEvent(event: CalendarEvent): void {
    const question = { caption: 'Termin löschen', description: `Möchten Sie den Termin "${event.title}" wirklich löschen?` };
    // A moved one still stands for the day on which the series had it.
    const deletion = { ...event, deleted: true, exceptionDate: event.exceptionDate ?? event.date };
    const { id, calendarId, date, recurrenceRuleId } = event;
    const day = noonOf(new Date(date));
    // The lookup happens after the confirmation, not when the question is asked, so it sees the
    // calendar as it is then. The event has to match in id and in rule before the deletion is
    // sent.
    this.deleteAfter(question, () =>
      // A colleague may have moved it meanwhile: it would be missing on its new day.
      this.calendarService.getCalendarsEvents(calendarId, day, day).pipe(
        foundBy((stored) => stored.id === id && stored.recurrenceRuleId === recurrenceRuleId),
        switchMap(() => this.calendarService.deleteCalendarEvent(id, deletion)),
      ),
    );
  }

  private deleteCalendarSeriesEvent({ recurrenceRuleId, title }: CalendarEvent): void {
    const question = { caption: 'Serientermin löschen', description: `Möchten Sie den Serientermin "${title}" wirklich löschen?` };
    // The rule's id is there: `entriesOf` offers this entry only for events that have one.
    this.deleteAfter(question, () => this.calendarService.deleteCalendarRecurrenceRule(recurrenceRuleId!));
  }

  /**
   * Takes a function so that the request is built after `confirm` has emitted; if it completes
   * without a value, nothing is deleted. A failure is reported first, and the view reloads only if
   * the event is already gone.
   */
  private deleteAfter(question: Question, deletion: () => Observable<unknown>): void {
    this.dialogs
      .confirm(question)
      .pipe(switchMap(deletion))
      .subscribe({
        next: () => this.showChanges(),
        error: (error: unknown) => {
          this.calendarService.handleHttpError(error);
          if (isMissing(error)) this.showChanges(); // somebody else has deleted it
        },
      });
  }
}

/**
 * Storage may hold nothing or any text, so the value counts only if it is one of `viewTypes`;
 * otherwise the week is shown.
 */
function storedViewType(): ViewType {
  const stored = localStorage.getItem(VIEW_TYPE);
  return viewTypes.find(({ value }) => value === stored)?.value ?? 'week';
}
