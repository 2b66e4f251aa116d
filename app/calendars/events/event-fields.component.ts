/*
 * Offers the title, the choice of a whole day, and the start and end times, as the part that the
 * dialogs for adding and for editing share. It keeps no values of its own: the inputs write
 * straight into the signals of the form that it is given, and the errors shown are read from there
 * too. The dialog around it therefore sees each change at once, without any output.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import type { EventForm } from './event-form';
import { YesNoComponent } from './yes-no.component';

/** What an appointment is called, and when it takes place within its day. */
@Component({
  selector: 'frontend-calendar-event-fields',
  imports: [datePicker, FormFieldComponent, FormsModule, InputText, YesNoComponent],
  template: `
    @let form = this.form();
    <frontend-form-field label="Titel:" [error]="form.titleError()">
      <input pInputText takesFocus autocomplete="off" placeholder="Titel des Termins" [(ngModel)]="form.eventTitle" />
    </frontend-form-field>
    <frontend-yes-no label="Ganztags?" [value]="form.fullDay()" (choose)="setFullDay($event)" />
    <frontend-form-field group label="Start und Ende" [error]="form.timeError()">
      <div class="times">
        @for (time of times(); track time.label) {
          <label>
            {{ time.label }}
            <p-datepicker
              timeOnly
              appendTo="body"
              icon="custom-icon-schedule"
              [disabled]="form.fullDay()"
              [showIcon]="true"
              [showOnFocus]="false"
              [(ngModel)]="time.value"
            />
          </label>
        }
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
  /**
   * Holds the signals themselves, not their values, so that the two-way binding in the template
   * writes into the form. Calling them here would cut that connection and rebuild the list with
   * each change.
   */
  protected readonly times = computed(() => [
    { label: 'Start:', value: this.form().eventStart },
    { label: 'Ende:', value: this.form().eventEnd },
  ]);

  protected setFullDay(isFullDay: boolean): void {
    const form = this.form();
    // Choosing the same answer again must not reset times that somebody has already entered.
    if (form.fullDay() === isFullDay) return;
    form.fullDay.set(isFullDay);
    // Without other times it would last the whole day again.
    form.resetDate();
  }
}
