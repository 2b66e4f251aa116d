import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DatePicker } from 'primeng/datepicker';
import { InputText } from 'primeng/inputtext';
import { FormFieldComponent } from '../../shell/admin/form/form-field.component';
import type { EventForm } from './event-form';
import { YesNoComponent } from './yes-no.component';

/** What an appointment is called, and when it takes place within its day. */
@Component({
  selector: 'frontend-calendar-event-fields',
  imports: [DatePicker, FormFieldComponent, FormsModule, InputText, YesNoComponent],
  template: `
    @let form = this.form();
    <frontend-form-field label="Titel:" [error]="form.titleError()">
      <input pInputText autocomplete="off" placeholder="Titel des Termins" [(ngModel)]="form.eventTitle" />
    </frontend-form-field>
    <frontend-yes-no label="Ganztags?" [value]="form.fullDay()" (choose)="setFullDay($event)" />
    <frontend-form-field group label="Start und Ende" [error]="form.timeError()">
      <div class="times">
        <label>
          Start:
          <p-datepicker timeOnly appendTo="body" [disabled]="form.fullDay()" [(ngModel)]="form.eventStart" />
        </label>
        <label>
          Ende:
          <p-datepicker timeOnly appendTo="body" [disabled]="form.fullDay()" [(ngModel)]="form.eventEnd" />
        </label>
      </div>
    </frontend-form-field>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }
    .times {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
    }
    .times label {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventFieldsComponent {
  readonly form = input.required<EventForm>();
  /** Who takes back "whole day" gets the usual times; otherwise those of the appointment stay. */
  readonly restoresTimes = input(false, { transform: booleanAttribute });

  protected setFullDay(isFullDay: boolean): void {
    this.form().fullDay.set(isFullDay);
    if (isFullDay || this.restoresTimes()) this.form().resetDate();
  }
}
