import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, model } from '@angular/core';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { SecretInputComponent } from '../../staff-kit/form/secret-input.component';

/** A password for somebody else: it can be made visible, and what is wrong with it stands below. */
@Component({
  selector: 'frontend-password-field',
  imports: [FormFieldComponent, SecretInputComponent],
  template: `
    <frontend-form-field label="Passwort" [error]="shownErrors()" [live]="live() && errors().length > 0">
      <div class="row">
        <frontend-secret-input name="Passwort" [(value)]="password" />
        <ng-content />
      </div>
    </frontend-form-field>
  `,
  styles: `
    .row {
      display: flex;
      gap: var(--space-half);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordFieldComponent {
  readonly password = model.required<string>();
  readonly errors = input<readonly string[]>([]);
  /** The errors appear while people type. */
  readonly live = input(true, { transform: booleanAttribute });
  /** Nothing can be saved without one. */
  readonly required = input(false, { transform: booleanAttribute });

  protected readonly shownErrors = computed(() => (this.required() && !this.password() ? ['Passwort ist erforderlich.'] : this.errors()));
}
