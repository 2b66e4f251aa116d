/*
 * Ties a toggle switch to a label by an id of its own, so that pressing the text flips the switch;
 * the new state goes out through `checked`.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ToggleSwitch } from 'primeng/toggleswitch';

/**
 * Shared by all rows of the page, since two equal ids would make a label flip another row's
 * switch.
 */
let count = 0;

/** A switch with its text, which can be pressed, too. What else belongs to it goes behind. */
@Component({
  selector: 'frontend-switch-row',
  imports: [FormsModule, ToggleSwitch],
  template: `
    <p-toggleswitch [inputId]="id" [disabled]="disabled()" [ngModel]="checked()" (ngModelChange)="checked.set($event)" />
    <label [for]="id">{{ label() }}</label>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      min-height: var(--target);
    }
    p-toggleswitch {
      flex: none;
    }
    label {
      padding: var(--space) var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SwitchRowComponent {
  readonly label = input.required<string>();
  readonly checked = model.required<boolean>();
  readonly disabled = input(false, { transform: booleanAttribute });

  /**
   * Set once per row: the first gets `switch-row-0`, the next `switch-row-1`.
   */
  protected readonly id = `switch-row-${count++}`;
}
