/*
 * Joins a labelled form field and a numeric secret input into one control, which passes the PIN
 * both ways and merely shows the hint and error it is given.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { SecretInputComponent } from '../../staff-kit/form/secret-input.component';

/** A terminal's PIN. Browsers don't offer to remember it, as they would with a password. */
@Component({
  selector: 'frontend-pin-field',
  imports: [FormFieldComponent, SecretInputComponent],
  template: `
    <frontend-form-field live [label]="label()" [hint]="hint()" [error]="error()">
      <frontend-secret-input name="PIN" autocomplete="one-time-code" keys="numeric" [(value)]="pin" />
    </frontend-form-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PinFieldComponent {
  /**
   * A string, so that leading zeros survive; the parent has to bind it.
   */
  readonly pin = model.required<string>();
  readonly label = input.required<string>();
  readonly hint = input('');
  readonly error = input('');
}
