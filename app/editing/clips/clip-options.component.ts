/*
 * Draws a checkbox with its label for each option and writes a tick straight into the signal that
 * came with the option. The caller therefore needs no output to listen to: it reads its own
 * signals.
 */
import { ChangeDetectionStrategy, Component, type WritableSignal, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';
import { InfoTagComponent } from '../../staff-kit/info-tag.component';

export interface ClipOption {
  /**
   * Also the key by which rows are tracked and a part of the checkbox's id, so it must be unique
   * among the options. With two equal ones, both labels would point to the same id.
   */
  label: string;
  /**
   * Belongs to the caller and is changed in place.
   */
  isOn: WritableSignal<boolean>;
  /**
   * Without it, or when it is empty, the row has no info tag.
   */
  explanation?: string;
}

/** How a clip is played, in as many columns as there is room for. */
@Component({
  selector: 'frontend-clip-options',
  imports: [Checkbox, FormsModule, InfoTagComponent],
  template: `
    @for (option of options(); track option.label) {
      <div>
        <p-checkbox binary [inputId]="'clip-option-' + option.label" [ngModel]="option.isOn()" (ngModelChange)="option.isOn.set($event)" />
        <label [for]="'clip-option-' + option.label">{{ option.label }}</label>
        @if (option.explanation; as explanation) {
          <frontend-info-tag [text]="explanation" />
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(14rem, 100%), 1fr));
      column-gap: var(--space-2);
    }
    div {
      display: flex;
      align-items: center;
      min-height: var(--target);
    }
    label {
      padding: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ClipOptionsComponent {
  readonly options = input.required<readonly ClipOption[]>();
}
