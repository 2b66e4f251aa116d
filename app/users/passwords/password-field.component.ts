import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, model, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { FormFieldComponent } from '../../shell/admin/form/form-field.component';

/** A password for somebody else: it can be made visible, and what is wrong with it stands below. */
@Component({
  selector: 'frontend-password-field',
  imports: [Button, FormFieldComponent, FormsModule, InputText],
  template: `
    <frontend-form-field label="Passwort" [error]="shownErrors()" [live]="live() && errors().length > 0">
      <div class="row">
        <input pInputText autocomplete="new-password" [type]="isVisible() ? 'text' : 'password'" [(ngModel)]="password" />
        <p-button
          severity="secondary"
          [text]="true"
          [icon]="isVisible() ? 'custom-icon-visibility-off' : 'custom-icon-visibility'"
          [ariaLabel]="isVisible() ? 'Passwort verbergen' : 'Passwort anzeigen'"
          (onClick)="isVisible.set(!isVisible())"
        />
        <ng-content />
      </div>
    </frontend-form-field>
  `,
  styles: `
    .row {
      display: flex;
      gap: var(--space-half);
    }
    input {
      flex: 1;
      min-width: 0;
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

  protected readonly isVisible = signal(false);
  protected readonly shownErrors = computed(() => (this.required() && !this.password() ? ['Passwort ist erforderlich.'] : this.errors()));
}
