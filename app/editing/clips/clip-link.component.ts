/*
 * Shows a labelled address field bound both ways to its parent, which also judges the address and
 * passes the verdict back in. The error text appears only when that verdict is negative and the
 * field has fired a change event.
 */
import { ChangeDetectionStrategy, Component, input, model, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';

/** The field for a clip's address. It complains once somebody has finished writing, not while he does. */
@Component({
  selector: 'frontend-clip-link',
  imports: [FormsModule, InputText],
  template: `
    <label for="clip-link">{{ label() }}</label>
    <input
      pInputText
      id="clip-link"
      type="url"
      autocomplete="off"
      [placeholder]="placeholder()"
      [invalid]="isInputDirty() && !isValid()"
      [attr.aria-invalid]="isInputDirty() && !isValid()"
      [attr.aria-describedby]="isValid() || !isInputDirty() ? null : 'clip-link-problem'"
      [(ngModel)]="link"
      (change)="isInputDirty.set(true)"
    />
    @if (isInputDirty() && !isValid()) {
      <p id="clip-link-problem" role="alert">Der Link ist ungültig.</p>
    }
  `,
  styles: `
    p {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'form-field' },
})
export class ClipLinkComponent {
  readonly label = input.required<string>();
  readonly placeholder = input('');
  /**
   * Has to follow `link`, as nothing here checks the address; otherwise the message goes stale.
   */
  readonly isValid = input.required<boolean>();
  readonly link = model.required<string>();

  /**
   * The browser's change event comes when an edited field is left or Enter is pressed. Nothing
   * resets this, so from then on the message follows `isValid` at once, even during typing.
   */
  protected readonly isInputDirty = signal(false);
}
