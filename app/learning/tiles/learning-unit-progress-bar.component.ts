/*
 * Draws a percentage as a bar whose width and printed number come from the same rounded value.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** How far somebody has come, along the lower edge of a tile. */
@Component({
  selector: 'learningpath-learning-unit-progress-bar',
  template: '<div [style.width.%]="shownPercent()">{{ shownPercent() }}%</div>',
  styles: `
    :host {
      display: block;
      overflow: hidden;
      height: 24px;
      border-radius: 0 0 var(--radius-tile) var(--radius-tile);
      background: var(--surface);
      forced-color-adjust: none;
    }
    div {
      /* The number can be read from the start. */
      min-width: 3.5em;
      padding-left: var(--space-2);
      background: var(--success-dark);
      color: var(--text-on-blue);
      font-size: 16px;
      line-height: 24px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningUnitProgressBarComponent {
  readonly percent = input.required<number>();

  /**
   * Rounds down, so 99.9 shows as 99 and 100 appears only when it is reached. The limits keep the
   * bar inside the tile: 130 becomes 100 and -5 becomes 0.
   */
  protected readonly shownPercent = computed(() => Math.min(100, Math.max(0, Math.floor(this.percent()))));
}
