import { ChangeDetectionStrategy, Component, input, model, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';

/** A hidden text that can be made visible: a password or a PIN. It stands in a `frontend-form-field`. */
@Component({
  selector: 'frontend-secret-input',
  imports: [Button, FormsModule, InputText],
  template: `
    <input
      pInputText
      [attr.autocomplete]="autocomplete()"
      [attr.inputmode]="keys()"
      [type]="isVisible() ? 'text' : 'password'"
      [(ngModel)]="value"
    />
    <p-button
      severity="secondary"
      [text]="true"
      [icon]="isVisible() ? 'custom-icon-visibility-off' : 'custom-icon-visibility'"
      [ariaLabel]="name() + (isVisible() ? ' verbergen' : ' anzeigen')"
      (onClick)="isVisible.set(!isVisible())"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      gap: var(--space-half);
      min-width: 0;
    }
    input {
      flex: 1;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SecretInputComponent {
  readonly value = model.required<string>();
  /** What it is, for the button that shows it. */
  readonly name = input.required<string>();
  /** Tells the browser what to offer, and whether it may remember the text. */
  readonly autocomplete = input('new-password');
  /** Which keys a touch screen offers. */
  readonly keys = input<'text' | 'numeric'>('text');

  protected readonly isVisible = signal(false);
}
