/*
 * Reads the calendars and then the stored view of a panel, keeps the choices in signals and writes
 * them back as one record. Opening starts the reading, show fills the signals from the stored
 * view, and link gathers them again through viewOf and saves. A stored view is saved through the
 * shared record that show creates, a first view straight through the panel service. The calendars
 * must be there before show runs, because it looks up the view's ids in them.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { Listbox } from 'primeng/listbox';
import { MultiSelect } from 'primeng/multiselect';
import { Popover } from 'primeng/popover';
import { SelectButton } from 'primeng/selectbutton';
import { EMPTY, type Observable, type Subscription, finalize, map, switchMap, tap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { CalendarService } from '../../core/resources/calendars/calendar.service';
import type { Panel } from '../../model/board/panel';
import type { Calendar } from '../../model/calendars/calendar';
import type { CalendarViewRecord } from '../../model/mappers/records/calendar.record';
import { RecurrenceKind, recurrenceOptions } from '../../model/options/recurrence-kind';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/** Gives a panel a view of calendars, or changes the one it has. What was chosen stays for the next opening. */
@Component({
  selector: 'frontend-calendar-view-dialog',
  imports: [Button, Checkbox, DialogComponent, DialogFrameComponent, FormsModule, Listbox, MultiSelect, Popover, SelectButton],
  templateUrl: './calendar-view-dialog.component.html',
  styleUrl: './calendar-view-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarViewDialogComponent {
  private readonly calendarService = inject(CalendarService);
  private readonly panelService = inject(PanelService);
  private readonly dialogs = inject(Dialogs);
  /** None for a new view. */
  private record?: SharedRecord<CalendarViewRecord>;
  private reading?: Subscription;

  readonly panel = input.required<Panel>();
  /** The panel has a calendar view now, and had none before. */
  readonly newCalendarLink = output<void>();

  protected readonly viewTypes = recurrenceOptions();
  protected readonly dialogOpen = signal(false);
  protected readonly title = computed(() => (this.panel().calendarViewId ? 'Kalenderansicht bearbeiten' : 'Kalenderansicht erstellen'));

  /** What somebody chose before the stored view is there would be lost. */
  protected readonly isLoading = signal(false);
  protected readonly calendars = signal<Calendar[]>([]);
  protected readonly primaryCalendar = signal<Calendar | undefined>(undefined);
  protected readonly additionalSelectedCalendars = signal<Calendar[]>([]);
  /**
   * Leaves out the main calendar, so it cannot be chosen twice. As long as there is none, the
   * whole list is offered.
   */
  protected readonly additionalCalendarSelection = computed(() => this.calendars().filter(({ id }) => id !== this.primaryCalendar()?.id));
  protected readonly selectedCalendarType = signal(RecurrenceKind.Week);
  protected readonly allowDateSwitching = signal(true);
  protected readonly showDate = signal(true);

  protected readonly link = action(
    () => {
      // Read before the request starts, so the answer below tells whether the panel had a view
      // before saving, even if the input changes meanwhile.
      const { id, calendarViewId } = this.panel();
      const calendar = this.primaryCalendar();
      // A view needs a main calendar; without one nothing is sent.
      if (!calendar) return EMPTY;
      const view = this.viewOf(calendar);
      // The record exists only after a stored view was shown. Without it the view goes directly to
      // the panel.
      const saved: Observable<unknown> = this.record?.save(view) ?? this.panelService.updateCalendarView(id, view);
      // Whatever the service answers is replaced by whether this view is the panel's first.
      return saved.pipe(map(() => !calendarViewId));
    },
    {
      failure: 'Die Kalenderansicht konnte nicht gespeichert werden.',
      done: (isNew) => {
        this.close();
        if (isNew) this.newCalendarLink.emit();
      },
    },
  );

  open(): void {
    this.reading?.unsubscribe(); // of an earlier opening; it would disturb this one
    const { calendarViewId } = this.panel();
    // Until the stored view has been read again, no record of an earlier opening, perhaps for
    // another view, may be saved to.
    this.record = undefined;
    this.dialogOpen.set(true);
    // Has to follow the unsubscribe above: ending an earlier reading runs its finalize, which sets
    // this flag to false.
    this.isLoading.set(true);
    // The view is asked for only after the calendars are stored, as show depends on them. A panel
    // without a view ends here with EMPTY: show is not called and the signals keep their values.
    // The flag falls on success, failure and unsubscribe alike.
    this.reading = this.calendarService
      .getCalendars()
      .pipe(
        tap((calendars) => this.calendars.set(calendars)),
        switchMap(() => (calendarViewId ? this.calendarService.getCalendarView(calendarViewId) : EMPTY)),
        finalize(() => this.isLoading.set(false)),
      )
      .subscribe({
        next: (view) => this.show(view),
        // Else somebody would replace a view that he hasn't seen.
        error: (error: unknown) => {
          this.close();
          this.calendarService.handleHttpError(error);
        },
      });
  }

  close(): void {
    this.dialogOpen.set(false);
  }

  protected choosePrimaryCalendar(calendar: Calendar): void {
    this.primaryCalendar.set(calendar);
    // A calendar that becomes the main one leaves the further ones. With 2 and 3 chosen, making 2
    // the main one leaves 3.
    this.additionalSelectedCalendars.update((chosen) => chosen.filter(({ id }) => id !== calendar.id));
  }

  private viewOf(primaryCalendar: Calendar): Omit<CalendarViewRecord, 'id'> {
    return {
      calendarId: primaryCalendar.id,
      viewType: this.selectedCalendarType(),
      allowDateChange: this.allowDateSwitching(),
      showDateRange: this.showDate(),
      additionalCalendarIds: this.additionalSelectedCalendars().map(({ id }) => id),
    };
  }

  private show(view: CalendarViewRecord): void {
    // Taken now, so that a later save writes to the panel for which this view was read.
    const { id: panelId } = this.panel();
    // Gets the view as it was read, a way to read it again and a way to write it. The write drops
    // the view's own id, because the panel's id says where it belongs.
    this.record = new SharedRecord(
      this.dialogs,
      view,
      () => this.calendarService.getCalendarView(view.id),
      ({ id: _, ...changed }) => this.panelService.updateCalendarView(panelId, changed),
    );
    const calendars = this.calendars();
    // Undefined if the stored calendar is not in the list; then link sends nothing until somebody
    // chooses another.
    this.primaryCalendar.set(calendars.find(({ id }) => id === view.calendarId));
    // Follows the order of the calendar list, not that of the stored ids. Ids without a calendar
    // in the list drop out, and so does the main one.
    this.additionalSelectedCalendars.set(calendars.filter(({ id }) => id !== view.calendarId && view.additionalCalendarIds.includes(id)));
    this.selectedCalendarType.set(view.viewType);
    this.allowDateSwitching.set(view.allowDateChange);
    this.showDate.set(view.showDateRange);
  }
}
