import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  NgZone,
  afterRenderEffect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { ChartData, ChartOptions, ChartType, Point } from 'chart.js';
import { Chart } from './kit';

/** The part of a chart that was touched. */
export interface ChartPick {
  /** Of a ring chart: the slice. */
  index: number;
  datasetIndex: number;
  event: MouseEvent;
}

/**
 * A chart that fills its box, which needs a definite height:
 * `<frontend-chart type="bar" label="Klicks" [data]="data()" [options]="options" (pick)="show($event)" />`
 */
@Component({
  selector: 'frontend-chart',
  template: '<canvas #canvas role="img" [attr.aria-label]="label()"></canvas>',
  styles: `
    :host {
      display: block;
      position: relative;
      height: 100%;
      min-width: 0;
    }
    /* Numbers and lines are drawn for a white ground. */
    @media (forced-colors: active) {
      canvas {
        background: #fff;
        forced-color-adjust: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartComponent<T extends 'bar' | 'doughnut'> {
  readonly type = input.required<T>();
  readonly data = input.required<ChartData<T, (number | Point)[]>>();
  readonly options = input<ChartOptions<T>>();
  /** What it shows, for those who can't see it. */
  readonly label = input.required<string>();
  readonly pick = output<ChartPick>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private chart?: Chart<ChartType, (number | Point)[]>;

  constructor() {
    const zone = inject(NgZone);
    const onClick: ChartOptions['onClick'] = ({ native }, [touched]) => {
      if (!touched) return;
      const { index, datasetIndex } = touched;
      zone.run(() => this.pick.emit({ index, datasetIndex, event: native as MouseEvent }));
    };
    afterRenderEffect(() => {
      const type: ChartType = this.type();
      const data = this.data() as ChartData<ChartType, (number | Point)[]>;
      const options = { ...this.options(), onClick } as ChartOptions;
      // It draws in frames of its own, and follows every move of the pointer.
      zone.runOutsideAngular(() => {
        if (!this.chart) this.chart = new Chart(this.canvas().nativeElement, { type, data, options });
        else {
          Object.assign(this.chart, { data, options });
          this.chart.update();
        }
      });
    });
    inject(DestroyRef).onDestroy(() => this.chart?.destroy());
  }
}
