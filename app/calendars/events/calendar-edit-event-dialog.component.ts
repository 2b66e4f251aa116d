import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { type Observable, firstValueFrom, map, of, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { foundBy } from '../../core/platform/http/found-by';
import { CalendarService } from '../../core/resources/calendars/calendar.service';
import type { Panel } from '../../model/board/panel';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import { PanelCreation } from '../../grid/panel/panel-creation';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { daysLater, isSameDay } from '../overview/event-days';
import { EventFieldsComponent } from './event-fields.component';
import { type Appointment, EventForm, type Series } from './event-form';
import { EventWords, type Words } from './event-words';
import { NewPanel } from './new-panel';
import { SeriesFieldsComponent } from './series-fields.component';
import { combineDateAndTime, toUTCDate } from './wall-clock';
import { YesNoComponent } from './yes-no.component';

/** With the record that it stands for. */
type StoredAppointment = Appointment & { event: CalendarEvent };
type StoredSeries = Series & { event: CalendarEvent };

/** Changes an appointment, one occurrence of a series, or the whole series. Open it with the header "Termin bearbeiten". */
@Component({
  selector: 'frontend-calendar-edit-event-dialog',
  imports: [datePicker, DialogFrameComponent, EventFieldsComponent, FormFieldComponent, FormsModule, SeriesFieldsComponent, YesNoComponent],
  template: `
    <frontend-dialog-frame withIcons [action]="saveChanges">
      <div class="event-form" [inert]="saveChanges.isRunning()">
        @if (event.recurrenceRuleId) {
          <frontend-yes-no label="Folgetermine der Serie ebenfalls bearbeiten?" [value]="editSeries()" (choose)="chooseSeries($event)" />
        }
        @if (!editSeries() && editDayAllowed) {
          <frontend-form-field label="Tag:" [error]="form.dateError()">
            <p-datepicker
              ahead
              dateFormat="dd.mm.yy"
              appendTo="body"
              [showIcon]="true"
              [showOnFocus]="false"
              [(ngModel)]="form.eventDate"
            />
          </frontend-form-field>
        }
        <frontend-calendar-event-fields [form]="form" />
        @if (editSeries()) {
          <frontend-calendar-series-fields [form]="form" [firstDay]="seriesDay" />
        }
      </div>
    </frontend-dialog-frame>
  `,
  styleUrl: './event-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [NewPanel],
})
export class CalendarEditEventDialogComponent {
  private readonly calendarService = inject(CalendarService);
  private readonly panelCreation = inject(PanelCreation);
  private readonly dialogs = inject(Dialogs);
  private readonly newPanel = inject(NewPanel);
  private readonly eventWords = inject(EventWords);
  private readonly dialog = injectDialog<{ event: CalendarEvent }>('There is no event to edit');

  protected readonly event = this.dialog.data.event;
  protected readonly form = new EventForm(false).readEvent(this.event);
  protected readonly editSeries = signal(false);
  /** The day on which the series begins anew. One that was moved still stands for the day on which the series had it. */
  protected readonly seriesDay = new Date(this.event.exceptionDate ?? this.event.date);
  /** An occurrence that isn't stored by itself keeps its day. */
  protected readonly editDayAllowed = this.event.id !== 0;

  private readonly appointment = new SharedRecord<StoredAppointment>(
    this.dialogs,
    appointmentOf(this.event),
    () => this.readEvent().pipe(map(appointmentOf)),
    (changed) => this.storeEvent(changed),
  );
  private readonly series = new SharedRecord<StoredSeries>(
    this.dialogs,
    seriesOf(this.event),
    () => this.readSeries().pipe(map(seriesOf)),
    (changed) => this.storeSeries(changed),
  );

  protected readonly saveChanges = action(
    () => {
      const saved: Observable<Pick<Appointment, 'title' | 'time'>> = this.editSeries()
        ? this.series.save(this.form.toSeries())
        : this.appointment.save(this.form.toAppointment());
      return saved.pipe(switchMap((appointment) => this.renewWords(appointment)));
    },
    { failure: (error) => this.calendarService.describeFailure(error), done: () => this.dialog.close() },
  );

  /** What the tile has said before each try: one whose answer got lost has stored the appointment, and left the tile as it was. */
  private readonly formerWords: { panelId: number; words: Words }[] = [];

  private unchanged = this.form.written();

  constructor() {
    protectChanges(() => this.form.written() !== this.unchanged);
  }

  /** One that was changed by itself has another title and time: these must not go to the whole series unless somebody says so. */
  protected chooseSeries(editSeries: boolean): void {
    const wasUnchanged = this.form.written() === this.unchanged;
    const [former, next] = editSeries ? [this.event, asInSeries(this.event)] : [asInSeries(this.event), this.event];
    this.form.replaceUntouched(former, next);
    if (wasUnchanged) this.unchanged = this.form.written();
    this.editSeries.set(editSeries);
  }

  private async storeEvent({ event, title, day, time }: StoredAppointment): Promise<void> {
    const { id, date, calendarId, panelId, recurrenceRuleId, exceptionDate } = event;
    // What is changed of one occurrence must not show on the others.
    const panel = recurrenceRuleId ? await this.copyPanel(panelId) : undefined;
    this.formerWords.push({ panelId: panel?.id ?? panelId, words: this.eventWords.of(appointmentOf(event)) });
    await this.newPanel.giveTo(
      this.calendarService.updateCalendarEvent(id, {
        title,
        date: toUTCDate(new Date(day)),
        startTime: toUTCDate(combineDateAndTime(day, time.start)),
        endTime: toUTCDate(combineDateAndTime(day, time.end)),
        // Moved once more, it still stands for the day on which the series had it.
        exceptionDate: recurrenceRuleId ? toUTCDate(new Date(exceptionDate ?? date)) : undefined,
        calendarId,
        recurrenceRuleId,
        panelId: panel?.id ?? panelId,
      }),
    );
  }

  private async storeSeries({ event, title, time, repetition, endDate }: StoredSeries): Promise<void> {
    const { calendarId, panelId, startDate } = event.recurrenceRule!;
    this.formerWords.push({ panelId, words: this.eventWords.of(seriesOf(event)) });
    await firstValueFrom(
      this.calendarService.updateCalendarRecurrenceRule(event.recurrenceRuleId!, {
        ...repetition,
        title,
        startDate: toUTCDate(combineDateAndTime(this.seriesDay, startDate)),
        endDate,
        startTime: toUTCDate(combineDateAndTime(this.seriesDay, time.start)),
        endTime: toUTCDate(combineDateAndTime(this.seriesDay, time.end)),
        calendarId,
        panelId,
      }),
    );
  }

  private async renewWords(saved: Pick<Appointment, 'title' | 'time'>): Promise<void> {
    for (const { panelId, words } of this.formerWords) await this.eventWords.renew(panelId, words, this.eventWords.of(saved));
  }

  private copyPanel(panelId: number): Promise<Panel> {
    return this.newPanel.create((parentGridId) => this.panelCreation.copy(panelId, { row: 0, column: 0, parentGridId }, true));
  }

  /** Occurrences that aren't stored by themselves are known by their day. */
  private readEvent(): Observable<CalendarEvent> {
    const { id, recurrenceRuleId } = this.event;
    return this.find((event) => {
      if (id) return event.id === id;
      return event.recurrenceRuleId === recurrenceRuleId && isSameDay(new Date(event.exceptionDate ?? event.date), this.seriesDay);
    });
  }

  /** A series comes with each of its occurrences. Begun anew later than on this day, it is another one. */
  private readSeries(): Observable<CalendarEvent> {
    return this.find(
      ({ recurrenceRuleId, recurrenceRule }) =>
        recurrenceRuleId === this.event.recurrenceRuleId &&
        !!recurrenceRule &&
        combineDateAndTime(recurrenceRule.startDate, this.seriesDay) <= this.seriesDay,
    );
  }

  /** Nothing gives a single appointment, and somebody may have moved it: far away is only looked where it isn't near. */
  private find(isMeant: (event: CalendarEvent) => boolean): Observable<CalendarEvent> {
    const day = new Date(this.event.date);
    const around = (days: number) =>
      this.calendarService.getCalendarsEvents(this.event.calendarId, daysLater(day, -days), daysLater(day, days));
    return around(7).pipe(
      switchMap((events) => (events.some(isMeant) ? of(events) : around(90))),
      foundBy(isMeant),
    );
  }
}

function appointmentOf(event: CalendarEvent): StoredAppointment {
  return { ...new EventForm(false).readEvent(event).toAppointment(), event };
}

function seriesOf(event: CalendarEvent): StoredSeries {
  return { ...new EventForm(false).readEvent(asInSeries(event)).toSeries(), event };
}

function asInSeries(event: CalendarEvent): CalendarEvent {
  const { title, startTime, endTime } = event.recurrenceRule ?? event;
  return { ...event, title, startTime, endTime };
}
