import { ChangeDetectionStrategy, Component, booleanAttribute, input, model, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';

let count = 0;

/** A password for somebody else: it can be made visible, and what is wrong with it stands below. */
@Component({
  selector: 'frontend-password-field',
  imports: [Button, FormsModule, InputText],
  template: `
    <label [for]="id">Passwort</label>
    <div class="row">
      <input
        pInputText
        autocomplete="new-password"
        [id]="id"
        [type]="isVisible() ? 'text' : 'password'"
        [attr.aria-invalid]="errors().length > 0 || isMissing()"
        [attr.aria-describedby]="id + '-errors'"
        [(ngModel)]="password"
      />
      <p-button
        severity="secondary"
        [text]="true"
        [icon]="isVisible() ? 'custom-icon-visibility-off' : 'custom-icon-visibility'"
        [ariaLabel]="isVisible() ? 'Passwort verbergen' : 'Passwort anzeigen'"
        (onClick)="isVisible.set(!isVisible())"
      />
      <ng-content />
    </div>
    <div class="errors" aria-live="polite" [id]="id + '-errors'">
      @if (isMissing()) {
        Passwort ist erforderlich.
      } @else if (errors().length) {
        <ul>
          @for (error of errors(); track error) {
            <li>{{ error }}</li>
          }
        </ul>
      }
    </div>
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
    .errors {
      color: var(--danger-dark);
      font-size: var(--font-size-small);
    }
    ul {
      padding-left: var(--space-2);
    }
  `,
  host: { class: 'form-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordFieldComponent {
  readonly password = model.required<string>();
  readonly errors = input<readonly string[]>([]);
  /** Somebody has tried to go on without one. */
  readonly isMissing = input(false, { transform: booleanAttribute });

  protected readonly id = `password-field-${count++}`;
  protected readonly isVisible = signal(false);
}
