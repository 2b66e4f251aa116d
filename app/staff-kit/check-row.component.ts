/*
 * Joins a check box and its label through an id made here, and passes the ticked state both ways
 * through the `checked` model.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';

/**
 * Shared by all rows and never lowered, so that a destroyed row's id isn't given out again.
 */
let count = 0;

/** A check box with its text, which can be pressed, too. What else belongs to it goes behind. */
@Component({
  selector: 'frontend-check-row',
  imports: [Checkbox, FormsModule],
  template: `
    <p-checkbox binary [inputId]="id" [disabled]="disabled()" [ngModel]="checked()" (ngModelChange)="checked.set($event)" />
    <label [for]="id">{{ label() }}</label>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      min-height: var(--target);
    }
    label {
      padding: var(--space) var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckRowComponent {
  readonly label = input.required<string>();
  readonly checked = model.required<boolean>();
  readonly disabled = input(false, { transform: booleanAttribute });

  /**
   * The first row gets "check-row-0", the next "check-row-1". Label and input need the same one,
   * or pressing the text would do nothing.
   */
  protected readonly id = `check-row-${count++}`;
}
