/*
 * Asks a question with two radio buttons and reports the answer through `choose`. It doesn't keep
 * the answer itself: the parent sets `value` again.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RadioButton } from 'primeng/radiobutton';

/**
 * Counts across all instances on the page, so that no two questions share an id.
 */
let questions = 0;

/** A question that is answered by "Ja" or "Nein". */
@Component({
  selector: 'frontend-yes-no',
  imports: [FormsModule, RadioButton],
  template: `
    <strong [id]="id">{{ label() }}</strong>
    <label><p-radiobutton [name]="id" [value]="true" [ngModel]="value()" (onClick)="choose.emit(true)" /> Ja</label>
    <label><p-radiobutton [name]="id" [value]="false" [ngModel]="value()" (onClick)="choose.emit(false)" /> Nein</label>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--space-3);
    }
    strong {
      font-weight: var(--font-weight-strong);
    }
    label {
      display: inline-flex;
      align-items: center;
      gap: var(--space);
      min-height: var(--target);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'radiogroup', '[attr.aria-labelledby]': 'id' },
})
export class YesNoComponent {
  readonly label = input.required<string>();
  readonly value = input.required<boolean>();
  /** Also when the answer is chosen again. */
  readonly choose = output<boolean>();

  /**
   * Serves as the buttons' `name` too: with the same one, two questions would form a single group,
   * and answering one would clear the other. The first is "yes-no-1".
   */
  protected readonly id = `yes-no-${++questions}`;
}
