/*
 * Draws a bar chart of any length while the canvas is never wider than the window it is seen
 * through. An inner element has the full width and gives the scrollbar its range; the chart sticks
 * to the left edge and gets only the part of the data for the current scroll position. Window size
 * and scroll position are signals, so resizing or scrolling computes that part anew.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import type { ChartData, ChartOptions } from 'chart.js';
import { ChartComponent, type ChartPick } from '../../staff-kit/chart/chart.component';
import { partInSight } from './part-in-sight';

/** Bars beyond this number get a fixed place each, and the chart can be scrolled sideways. */
const FEW = 25;
/** Width of a chart with few bars, in letters (em). */
const USUAL_WIDTH = 110;
/** Pixels. */
const PLACE = 50;

/** Any number of bars. */
@Component({
  selector: 'frontend-wide-bar-chart',
  imports: [ChartComponent],
  template: `
    <div #view class="view" role="group" tabindex="0" [attr.aria-label]="label()" (scroll)="left.set(view.scrollLeft)">
      <div class="whole" [style.width.px]="width()">
        @if (part(); as part) {
          <frontend-chart
            type="bar"
            [label]="label()"
            [style.width.px]="window()?.width"
            [data]="part.data"
            [options]="part.options"
            (pick)="choose($event)"
          />
        }
      </div>
    </div>
  `,
  styles: `
    :host {
      display: block;
      height: clamp(15rem, 48vh, 100vh - 27.5rem); /* without the bars above and below it */
    }
    .view {
      height: 100%;
      overflow: auto hidden;
    }
    .whole {
      height: 100%;
    }
    frontend-chart {
      position: sticky;
      left: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WideBarChartComponent {
  readonly label = input.required<string>();
  readonly data = input.required<ChartData<'bar', number[]>>();
  readonly options = input.required<ChartOptions<'bar'>>();
  /** Which bar was touched, counted from 0. */
  readonly pick = output<{ index: number; event: MouseEvent }>();

  private readonly view = viewChild.required<ElementRef<HTMLElement>>('view');
  protected readonly left = signal(0);
  /** Pixels, also the size of a letter. */
  protected readonly window = signal<{ width: number; em: number } | undefined>(undefined);

  /** At least as wide as the window. */
  protected readonly width = computed(() => {
    // 30 bars take 30 * 50 = 1500 pixels, while 10 bars at 16 pixels a letter take 110 * 16 =
    // 1760. A window of 1900 pixels widens both to 1900. Until it is measured, a width of 0 and 16
    // pixels a letter stand in.
    const count = this.data().labels?.length ?? 0;
    const { width, em } = this.window() ?? { width: 0, em: 16 };
    return Math.max(width, count > FEW ? count * PLACE : USUAL_WIDTH * em);
  });
  protected readonly part = computed(() => {
    // Undefined before the first measurement and while the element has no width; the template then
    // draws no chart.
    const width = this.window()?.width;
    return width ? partInSight(this.data(), this.options(), { whole: this.width(), window: width, left: this.left() }) : undefined;
  });

  constructor() {
    // Fetched here because `inject` no longer works in the callback below, which runs after
    // rendering.
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const view = this.view().nativeElement;
      // The observer also reports once right after `observe`, which gives the first measurement
      // without a separate call.
      const observer = new ResizeObserver(() =>
        this.window.set({ width: view.clientWidth, em: parseFloat(getComputedStyle(view).fontSize) }),
      );
      observer.observe(view);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }

  protected choose({ index, event }: ChartPick): void {
    // The touched index counts within the drawn part, while the bar's `x` holds its place among
    // all bars: the second one drawn may be number 12. The check is against null because 0 is a
    // valid place.
    const bar = this.part()?.data.datasets[0].data[index];
    if (bar?.x != null) this.pick.emit({ index: bar.x, event });
  }
}
