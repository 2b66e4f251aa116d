/*
 * Draws a bar whose filled part is as wide as the percent given, and tells screen readers the same
 * number. `value` feeds the width, the text and `aria-valuenow`; while it is undefined that
 * attribute is missing, and the stylesheet takes this as the sign for a 30% stripe that runs
 * through again and again. 0 is a known value: the bar is empty and stands still.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';

/** How far something has come, or how much of a whole it is. Name it with `aria-label` or `aria-labelledby`. */
@Component({
  selector: 'frontend-progress-bar',
  template: `
    <div class="done" [style.background]="color()" [style.width.%]="value()"></div>
    @if (showValue() && value() !== undefined) {
      <span>{{ value() }}%</span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      height: 1.25rem;
      overflow: hidden;
      border-radius: var(--radius);
      background: var(--line);
    }
    :host > * {
      grid-area: 1 / 1;
    }
    .done {
      background: var(--dadez-blue);
      transition: width var(--motion);
      forced-color-adjust: none;
    }
    span {
      justify-self: center;
      padding: 0 var(--space);
      border-radius: var(--radius);
      background: var(--surface);
      font-size: var(--font-size-small);
      line-height: 1.25rem;
    }
    :host(:not([aria-valuenow])) .done {
      width: 30%;
      animation: pass 1.5s linear infinite;
    }
    @keyframes pass {
      from {
        translate: -100%;
      }
      to {
        translate: 340%;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'progressbar', 'aria-valuemin': '0', 'aria-valuemax': '100', '[attr.aria-valuenow]': 'value()' },
})
export class ProgressBarComponent {
  /** Percent. Absent: nobody knows. */
  readonly value = input<number>();
  /** In place of the usual one. */
  readonly color = input<string>();
  /**
   * Even when this is on, no number appears while `value` is undefined. It is printed as given,
   * without rounding: 33.5 reads "33.5%".
   */
  readonly showValue = input(false, { transform: booleanAttribute });
}
