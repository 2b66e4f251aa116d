/*
 * Collects a new appointment or series in a form and stores it together with a panel of its own.
 * Saving creates the panel, writes the title and times on it, and then stores the record that
 * refers to it. If that works, the dialog closes and the panel's editor opens. The day of a try is
 * remembered, so that the next one can first remove what an unanswered request may have stored.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { NavigationService } from '../../core/navigation/navigation.service';
import { CalendarService } from '../../core/resources/calendars/calendar.service';
import type { Panel } from '../../model/board/panel';
import type { Calendar } from '../../model/calendars/calendar';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { daysLater } from '../overview/event-days';
import { EventFieldsComponent } from './event-fields.component';
import { EventForm } from './event-form';
import { NewPanel } from './new-panel';
import { SeriesFieldsComponent } from './series-fields.component';
import { combineDateAndTime, toUTCDate } from './wall-clock';
import { YesNoComponent } from './yes-no.component';

/** Days: services give the appointments of half a year at once. */
const LONGEST_SEARCH = 180;

/**
 * Besides its id, the calendar supplies the setting that decides whether the panel's text shows
 * the time.
 */
export interface NewEventData {
  calendar: Calendar;
  dateToAdd: Date;
  /** The board to which the calendar's screens return. */
  gridId: number;
  /** The day that is shown again after the panel has been designed. */
  navigationDate: Date;
}

/** Adds an appointment or a series, and leads on to the design of its panel. Open it with the header "Termin hinzufügen". */
@Component({
  selector: 'frontend-calendar-create-event-dialog',
  imports: [datePicker, DialogFrameComponent, EventFieldsComponent, FormFieldComponent, FormsModule, SeriesFieldsComponent, YesNoComponent],
  template: `
    <frontend-dialog-frame withIcons confirmLabel="Speichern und Taste anlegen" [action]="saveAndGoToPanelEdit">
      <div class="event-form" [inert]="saveAndGoToPanelEdit.isRunning()">
        <frontend-form-field label="Tag:" [error]="form.dateError()">
          <p-datepicker ahead dateFormat="dd.mm.yy" appendTo="body" [showIcon]="true" [showOnFocus]="false" [(ngModel)]="form.eventDate" />
        </frontend-form-field>
        <frontend-calendar-event-fields [form]="form" />
        <frontend-yes-no label="Termin wiederholen?" [value]="repeatEvent()" (choose)="repeatEvent.set($event)" />
        @if (repeatEvent()) {
          <frontend-calendar-series-fields [form]="form" [firstDay]="form.eventDate()" [earliestEnd]="today" />
        }
      </div>
    </frontend-dialog-frame>
  `,
  styleUrl: './event-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [NewPanel],
})
export class CalendarCreateEventDialogComponent {
  private readonly calendarService = inject(CalendarService);
  private readonly navigationService = inject(NavigationService);
  /**
   * Provided by this component, so each opened dialog has an instance of its own.
   */
  private readonly newPanel = inject(NewPanel);
  private readonly panelService = inject(PanelService);
  private readonly dialog = injectDialog<NewEventData>('There is no calendar to add an event to');

  protected readonly form = new EventForm(true);
  protected readonly repeatEvent = signal(false);
  protected readonly today = new Date();

  protected readonly saveAndGoToPanelEdit = action(() => this.save(), {
    failure: (error) => this.calendarService.describeFailure(error),
    done: (panel) => {
      // Calendar, board and day travel on to the panel's editor, so that it can lead back to the
      // place where the dialog was opened.
      const { calendar, gridId, navigationDate } = this.dialog.data;
      this.dialog.close();
      void this.navigationService.navigateToPanelEditor(panel, NavigationOrigin.GRID, calendar.id, gridId, navigationDate);
    },
  });

  /** The first day of what was sent without an answer. */
  private unansweredDay?: Date;

  constructor() {
    // The day has to be filled in before the form's state is noted below. Otherwise the preset day
    // would itself count as an unsaved change.
    this.form.eventDate.set(this.dialog.data.dateToAdd);
    const unchanged = this.form.written();
    protectChanges(() => this.form.written() !== unchanged);
  }

  /**
   * Expects day, start and end to be filled in, as the assertions take them without a check. The
   * steps depend on one another: text and record both need the panel's id.
   */
  private async save(): Promise<Panel> {
    const { eventTitle, eventDate, eventStart, eventEnd, fullDay } = this.form;
    const [day, start, end] = [eventDate()!, eventStart()!, eventEnd()!];
    const { id: calendarId, showTimeInPanelText } = this.dialog.data.calendar;
    const panel = await this.newPanel.create();
    await firstValueFrom(
      this.calendarService.addTextToCalendarPanel('panels', panel.id, eventTitle(), showTimeInPanelText, fullDay(), start, end),
    );
    this.panelService.invalidateCacheForPanel(panel.id); // its editor, which opens next, has to know the text
    const target = { calendarId, panelId: panel.id };
    // Removal comes before the new day is noted. If it fails, the old day is kept and the next try
    // searches from there again. After a first try for 2 March and a second for 9 March, the
    // search still starts on 2 March.
    if (this.unansweredDay) await this.removeStored(this.unansweredDay, target);
    this.unansweredDay = day;
    // A series is described by the form's rule, a single appointment by its fields. For the
    // latter, the clock times are put on the chosen day and sent as if they were UTC, so 08:30 on
    // the wall is sent as 08:30Z in any zone.
    await this.newPanel.giveTo(
      this.repeatEvent()
        ? this.calendarService.createCalendarRecurrenceRule(this.form.toRule(day, target))
        : this.calendarService.createCalendarEvent({
            title: eventTitle(),
            date: toUTCDate(day),
            startTime: toUTCDate(combineDateAndTime(day, start)),
            endTime: toUTCDate(combineDateAndTime(day, end)),
            ...target,
          }),
    );
    return panel;
  }

  /** It may have been stored all the same. The form may say something else by now. */
  private async removeStored(day: Date, { calendarId, panelId }: Pick<CalendarEvent, 'calendarId' | 'panelId'>): Promise<void> {
    // The search covers a span rather than one day, because the first occurrence of a series may
    // fall later than the day chosen for it.
    const events = await firstValueFrom(this.calendarService.getCalendarsEvents(calendarId, day, daysLater(day, LONGEST_SEARCH)));
    // The panel's id identifies the record, since the lost answer would have brought the record's
    // own. The match requires both tries to use the same panel.
    const stored = events.find((event) => event.panelId === panelId);
    if (!stored) return;
    const { id, recurrenceRuleId } = stored;
    // What was found may be one occurrence of a series. Then the rule is deleted, and not just
    // that occurrence.
    await firstValueFrom(
      recurrenceRuleId
        ? this.calendarService.deleteCalendarRecurrenceRule(recurrenceRuleId)
        : this.calendarService.deleteCalendarEvent(id, stored),
    );
  }
}
