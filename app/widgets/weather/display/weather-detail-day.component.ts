/*
 * Shows one day's name and, for each of its time ranges, a label, a picture and the average
 * temperature, all read from the two inputs.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { ImageSet } from '../../image-sets/image-set';
import type { WeatherDay } from '../weather-data';

/** A day's morning, noon and evening, one below the other. */
@Component({
  selector: 'widget-detail-weather-day',
  template: `
    <strong>{{ weatherDay().name }}</strong>
    @for (range of weatherDay().ranges; track range.dayTime) {
      <span class="range">
        <span class="label">{{ range.dayTime.description }}</span>
        <img alt="" [attr.src]="iconSet()?.[range.code.value]" />
        <span class="temperature">{{ range.averageTemperature }}°C</span>
      </span>
    }
  `,
  styleUrl: './weather-detail-day.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherDetailDayComponent {
  readonly weatherDay = input.required<WeatherDay>();
  /**
   * Looked up by a range's code value; while the set is absent the image has no source, and label
   * and temperature show all the same.
   */
  readonly iconSet = input<ImageSet>();
}
