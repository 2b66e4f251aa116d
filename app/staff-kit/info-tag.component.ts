/*
 * Shows a text as a tooltip below an info button, on hover as well as on focus. A click focuses
 * the button explicitly, since not every browser does that by itself, and the same text serves as
 * the button's name for screen readers.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import { IconComponent } from '../shell/icon/icon.component';

/** An explanation behind an icon: for the pointer, for a finger and for the keyboard. */
@Component({
  selector: 'frontend-info-tag',
  imports: [IconComponent, Tooltip],
  template: `
    <button
      #tag
      type="button"
      tooltipPosition="bottom"
      tooltipEvent="both"
      [pTooltip]="text()"
      [attr.aria-label]="text()"
      (click)="tag.focus()"
    >
      <frontend-icon name="info" color="dadez-blue" />
    </button>
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      width: var(--target);
      height: var(--target);
      border-radius: var(--radius);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InfoTagComponent {
  readonly text = input.required<string>();
}
