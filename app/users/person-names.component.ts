/*
 * Shows three labelled inputs and keeps no copy of what is typed. The values are read from the
 * signal user() of the PersonForm it is given, and each edit goes straight back through change()
 * with just the field concerned. An emptied e-mail field is written as null, while an emptied name
 * stays an empty string.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { FormFieldComponent } from '../staff-kit/form/form-field.component';
import type { PersonForm } from './person-form';

/** First and last name, and the e-mail address. */
@Component({
  selector: 'frontend-person-names',
  imports: [FormFieldComponent, FormsModule, InputText],
  template: `
    @let person = form().user();
    <frontend-form-field label="Vorname" [error]="missing().firstName">
      <input pInputText autocomplete="off" [ngModel]="person.firstName" (ngModelChange)="form().change({ firstName: $event })" />
    </frontend-form-field>
    <frontend-form-field label="Nachname" [error]="missing().lastName">
      <input pInputText autocomplete="off" [ngModel]="person.lastName" (ngModelChange)="form().change({ lastName: $event })" />
    </frontend-form-field>
    <frontend-form-field label="E-Mail" [error]="missing().eMail ?? ''">
      <input
        pInputText
        type="email"
        autocomplete="off"
        [ngModel]="person.eMail"
        (ngModelChange)="form().change({ eMail: $event || null })"
      />
    </frontend-form-field>
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonNamesComponent {
  /**
   * The same object that the parent holds, so edits made here reach it without an output.
   */
  readonly form = input.required<PersonForm>();
  /** What is wrong with them. */
  readonly missing = input.required<{ firstName: string; lastName: string; eMail?: string }>();
}
