import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { formatTime } from './date-format';
import { runningTime } from './running-time';

/** Pixels: on small tiles the text takes more of the height. */
const LEGIBLE = 14;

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
  /** What its width depends on: all digits are equally wide. */
  private readonly letters = computed(() => this.text().replace(/\d/g, '0'));
  private readonly size = signal(0);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const observer = new ResizeObserver(() => this.size.set(this.container().clientWidth + this.container().clientHeight));
    afterNextRender(() => observer.observe(this.container()));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    afterRenderEffect(() => {
      this.letters();
      this.size();
      this.fit(element, Math.max(LEGIBLE, this.container().clientHeight * 0.135 * this.typeSettings().scale));
    });
  }

  /** In a small cell long words would be cut off, and so would many lines. */
  private fit(element: HTMLElement, largest: number): void {
    const setSize = (size: number) => (element.style.fontSize = `${size}px`);
    setSize(largest);
    const size = largest * Math.min(1, element.clientWidth / element.scrollWidth || 1);
    setSize(size);
    const room = element.parentElement?.clientHeight ?? 0;
    if (element.clientHeight > room) setSize((size * room) / element.clientHeight || size);
  }
}
