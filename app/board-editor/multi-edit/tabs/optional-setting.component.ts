/*
 * Puts a checkbox in front of whatever control the parent places inside. The tick is a two-way
 * model, so the parent is told by isOnChange. The control inside is not disabled from here; the
 * parent has to do that from the same switch.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';
import { Tooltip } from 'primeng/tooltip';

/** A control with the box that says whether its value is written. */
@Component({
  selector: 'frontend-optional-setting',
  imports: [Checkbox, FormsModule, Tooltip],
  template: `
    <p-checkbox size="large" [ariaLabel]="(name() || label()) + ' ändern'" [binary]="true" [pTooltip]="label()" [(ngModel)]="isOn" />
    <div><ng-content /></div>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-height: calc(var(--target) + var(--space-2));
      padding: var(--space) 0;
      border-bottom: 1px solid var(--line);
    }
    div {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space) var(--space-2);
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptionalSettingComponent {
  /**
   * Serves as the tooltip, and also names the box for screen readers when no name is given.
   */
  readonly label = input.required<string>();
  /** Where the label alone doesn't tell it from others. */
  readonly name = input('');
  /**
   * Required, so there is no state of its own to fall back on: the parent's switch decides from
   * the start.
   */
  readonly isOn = model.required<boolean>();
}
