/*
 * Shows the days of a forecast in a row that slides on every ten seconds, with one day in view
 * because the row's default for that is kept. Each day is a button labelled with its full weather
 * text. A click only emits the day; speaking is left to whoever listens.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { ReachableDirective } from '../../../interaction/reachable.directive';
import type { ImageSet } from '../../image-sets/image-set';
import type { WeatherData, WeatherDay } from '../weather-data';
import { getWeatherInfoText } from '../weather-info-text';
import { hostSize } from '../../../core/platform/browser/host-size';
import { SlidingRowComponent } from './sliding-row.component';
import { WeatherOverviewDayComponent } from './weather-overview-day.component';

/** One day after the other. */
@Component({
  selector: 'widget-overview-weather',
  imports: [ReachableDirective, SlidingRowComponent, WeatherOverviewDayComponent],
  template: `
    <widget-sliding-row [items]="data().weatherDays" [interval]="10000" [showButtons]="false" [showIndicators]="size().height > 235">
      <ng-template #item let-day>
        <button type="button" [reachable]="day.name" [attr.aria-label]="textOf(data(), day)" (click)="transcribe.emit(day)">
          <widget-overview-weather-day [weatherDay]="day" [iconSet]="iconSet()" [location]="data().location" />
        </button>
      </ng-template>
    </widget-sliding-row>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      justify-content: center;
      min-height: 0;
    }
    /* Larger tiles would only hold more empty space. */
    widget-sliding-row {
      flex: 0 1 28rem;
    }
    button {
      display: flex;
      width: 100%;
      max-width: 48rem;
      padding: var(--space-half);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherOverviewComponent {
  /**
   * Decides about the row's indicators: a host 235 pixels high hides them, one of 236 shows them.
   */
  protected readonly size = hostSize();
  protected readonly textOf = getWeatherInfoText;

  readonly data = input.required<WeatherData>();
  readonly iconSet = input<ImageSet>();
  /**
   * The click that emits a day also bubbles up to the row, which then waits 30 seconds instead of
   * 10 before it slides on.
   */
  readonly transcribe = output<WeatherDay>();
}
