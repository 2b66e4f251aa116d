import { ChangeDetectionStrategy, Component, ElementRef, afterNextRender, computed, inject, input, signal } from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { formatTime } from './date-format';
import { runningTime } from './running-time';

@Component({
  selector: 'widget-clock-text',
  template: `{{ text() }}`,
  styles: `
    :host {
      display: block;
      max-width: 100%;
      font-size: var(--font-size-large);
      font-variant-numeric: tabular-nums;
      line-height: normal;
      text-align: center;
      white-space: pre-wrap;
    }
  `,
  host: {
    '[style.font-family]': 'typeSettings().font',
    '[style.color]': 'typeSettings().color',
    '[style.font-size.px]': 'fontSize()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextClockWidgetComponent {
  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();
  /** The page's cell. Its height sets the size of the text. */
  readonly container = input.required<Element>();

  private readonly time = runningTime(this.timezone, () => this.typeSettings().format);
  protected readonly text = computed(() => formatTime(this.time(), this.typeSettings().format));
  protected readonly fontSize = signal<number | undefined>(undefined);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      const size = this.container().clientHeight * 0.135 * this.typeSettings().scale;
      element.style.fontSize = `${size}px`;
      // In a narrow cell a long word would be cut off.
      this.fontSize.set(size * Math.min(1, element.clientWidth / element.scrollWidth || 1));
    });
  }
}
