import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { CalendarService } from '../../core/resources/calendars/calendar.service';
import type { Panel } from '../../model/board/panel';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import { PanelCreation } from '../../grid/panel/panel-creation';
import { datePicker } from '../../shell/admin/date-picker/date-picker';
import { FormFieldComponent } from '../../shell/admin/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { EventFieldsComponent } from './event-fields.component';
import { EventForm } from './event-form';
import { EventWords } from './event-words';
import { NewPanel } from './new-panel';
import { SeriesFieldsComponent } from './series-fields.component';
import { combineDateAndTime, toUTCDate } from './wall-clock';
import { YesNoComponent } from './yes-no.component';

/** Changes an appointment, one occurrence of a series, or the whole series. Open it with the header "Termin bearbeiten". */
@Component({
  selector: 'frontend-calendar-edit-event-dialog',
  imports: [datePicker, DialogFrameComponent, EventFieldsComponent, FormFieldComponent, FormsModule, SeriesFieldsComponent, YesNoComponent],
  template: `
    <frontend-dialog-frame withIcons [action]="saveChanges">
      <div class="event-form" [inert]="saveChanges.isRunning()">
        @if (event.recurrenceRuleId) {
          <frontend-yes-no label="Folgetermine der Serie ebenfalls bearbeiten?" [value]="editSeries()" (choose)="editSeries.set($event)" />
        }
        @if (!editSeries() && editDayAllowed) {
          <frontend-form-field label="Tag:" [error]="form.dateError()">
            <p-datepicker dateFormat="dd.mm.yy" appendTo="body" [showIcon]="true" [showOnFocus]="false" [(ngModel)]="form.eventDate" />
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
  private readonly newPanel = inject(NewPanel);
  private readonly eventWords = inject(EventWords);
  private readonly dialog = injectDialog<{ event: CalendarEvent }>('There is no event to edit');

  protected readonly event = this.dialog.data.event;
  protected readonly form = new EventForm(false);
  protected readonly editSeries = signal(false);
  /** The day on which the series begins anew. One that was moved still stands for the day on which the series had it. */
  protected readonly seriesDay = new Date(this.event.exceptionDate ?? this.event.date);
  /** An occurrence that isn't stored by itself keeps its day. */
  protected readonly editDayAllowed = this.event.id !== 0;

  private readonly wordsBefore;

  protected readonly saveChanges = action(() => (this.editSeries() ? this.editRecurrenceRule() : this.editEvent()), {
    failure: (error) => this.calendarService.describeFailure(error),
    done: () => this.dialog.close(),
  });

  constructor() {
    const { title, date, startTime, endTime, recurrenceRule } = this.event;
    const day = new Date(date);
    const end = combineDateAndTime(day, endTime);
    this.form.eventTitle.set(title);
    this.form.eventDate.set(day);
    this.form.eventStart.set(combineDateAndTime(day, startTime));
    this.form.eventEnd.set(end);
    this.form.fullDay.set(!end.getHours() && !end.getMinutes());
    if (recurrenceRule) this.form.readRule(recurrenceRule);
    this.wordsBefore = this.eventWords.of(this.form);
    const unchanged = this.written();
    protectChanges(() => this.written() !== unchanged);
  }

  private async editEvent(): Promise<true> {
    const { id, date, calendarId, panelId, recurrenceRuleId, exceptionDate } = this.event;
    const day = this.form.eventDate()!;
    // What is changed of one occurrence must not show on the others.
    const panel = recurrenceRuleId ? await this.copyPanel(panelId) : undefined;
    await this.newPanel.giveTo(
      this.calendarService.updateCalendarEvent(id, {
        title: this.form.eventTitle(),
        date: toUTCDate(day),
        startTime: toUTCDate(combineDateAndTime(day, this.form.eventStart()!)),
        endTime: toUTCDate(combineDateAndTime(day, this.form.eventEnd()!)),
        // Moved once more, it still stands for the day on which the series had it.
        exceptionDate: recurrenceRuleId ? (exceptionDate ?? toUTCDate(new Date(date))) : undefined,
        calendarId,
        recurrenceRuleId,
        panelId: panel?.id ?? panelId,
      }),
    );
    await this.eventWords.renew(panel?.id ?? panelId, this.wordsBefore, this.eventWords.of(this.form));
    return true;
  }

  private async editRecurrenceRule(): Promise<true> {
    const { recurrenceRuleId, recurrenceRule, calendarId } = this.event;
    if (!recurrenceRuleId || !recurrenceRule) throw new Error('The event comes without its series');
    const startDate = combineDateAndTime(this.seriesDay, recurrenceRule.startDate);
    const words = this.eventWords.of(this.form);
    // Earlier occurrences go on saying what holds for them.
    const hasEarlier = this.seriesDay > combineDateAndTime(new Date(recurrenceRule.startDate), recurrenceRule.endTime);
    const isCopied = hasEarlier && words.join() !== this.wordsBefore.join();
    const { id: panelId } = isCopied ? await this.copyPanel(recurrenceRule.panelId) : { id: recurrenceRule.panelId };
    const rule = this.form.toRule(startDate, { calendarId, panelId });
    await this.newPanel.giveTo(this.calendarService.updateCalendarRecurrenceRule(recurrenceRuleId, rule));
    await this.eventWords.renew(panelId, this.wordsBefore, words);
    return true;
  }

  private copyPanel(panelId: number): Promise<Panel> {
    return this.newPanel.create((parentGridId) => this.panelCreation.copy(panelId, { row: 0, column: 0, parentGridId }, true));
  }

  /** All that stands in the form. */
  private written(): string {
    return JSON.stringify([this.form.eventDate(), this.form.toRule(this.seriesDay, this.event)]);
  }
}
