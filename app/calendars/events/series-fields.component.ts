/*
 * Offers the choices for repeating a series and edits the `EventForm` that the parent hands in, so
 * the entered values live in the form and not here. When the first day changes, an effect passes
 * it to the form, which may preselect that weekday. The short day names are the values the form
 * looks up in its mask, so they have to be spelled alike in both places.
 */
import { ChangeDetectionStrategy, Component, effect, input, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';
import { InputNumber } from 'primeng/inputnumber';
import { RadioButton } from 'primeng/radiobutton';
import { Select } from 'primeng/select';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import type { EventForm, Frequency } from './event-form';

const frequencies: readonly { value: Frequency; label: string; unit: string }[] = [
  { value: 'daily', label: 'Jeden', unit: 'Tag' },
  { value: 'weekly', label: 'Jede', unit: 'Woche' },
  { value: 'monthly', label: 'Jeden', unit: 'Monat' },
  { value: 'yearly', label: 'Jedes', unit: 'Jahr' },
];

/** How often a series is repeated, and how long. */
@Component({
  selector: 'frontend-calendar-series-fields',
  imports: [Checkbox, datePicker, FormFieldComponent, FormsModule, InputNumber, RadioButton, Select],
  templateUrl: './series-fields.component.html',
  styleUrl: './series-fields.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeriesFieldsComponent {
  readonly form = input.required<EventForm>();
  /** None while its field is empty. */
  readonly firstDay = input.required<Date | null>();
  /** The earliest day on which the series may end. */
  readonly earliestEnd = input<Date>();

  protected readonly frequencies = frequencies;
  protected readonly days = ['Mo', 'Di', 'Mi', 'Do', 'Fr', 'Sa', 'So'];
  protected readonly weekdays = [
    { label: 'Montag', value: 'Mo' },
    { label: 'Dienstag', value: 'Di' },
    { label: 'Mittwoch', value: 'Mi' },
    { label: 'Donnerstag', value: 'Do' },
    { label: 'Freitag', value: 'Fr' },
    { label: 'Samstag', value: 'Sa' },
    { label: 'Sonntag', value: 'So' },
  ];
  /**
   * The remainder puts the last week at 0, as the form expects: "Ersten" is 1, "Vierten" is 4,
   * "Letzten" is 5 % 5 = 0.
   */
  protected readonly weeks = ['Ersten', 'Zweiten', 'Dritten', 'Vierten', 'Letzten'].map((label, index) => ({
    label,
    value: (index + 1) % 5,
  }));

  constructor() {
    effect(() => {
      const firstDay = this.firstDay();
      // `suggestDay` reads the selected days. If they were tracked, each tick of a checkbox would
      // run the effect again, and a day just cleared could be suggested anew.
      untracked(() => this.form().suggestDay(firstDay));
    });
  }
}
