/*
 * Draws a button with only an icon. It declares no output: a click bubbles from the inner button
 * to the host element, where the parent can listen for it.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from '../../../shell/icon/icon.component';

/** Opens an explanation; whoever places it hears its clicks. */
@Component({
  selector: 'widget-help-button',
  imports: [IconComponent],
  template: `
    <button type="button" [attr.aria-label]="label()">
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
      cursor: help;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HelpButtonComponent {
  /**
   * The only name a screen reader gets, as the icon brings no text.
   */
  readonly label = input.required<string>();
}
