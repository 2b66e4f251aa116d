/*
 * Shows the picture for the present day of the month in the widget's zone, and no image while
 * there is no address for it.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { DayImageSetService } from '../../image-sets/image-set.services';
import { pictureOfTime } from './picture-of-time';

@Component({
  selector: 'widget-date-day',
  template: `
    @if (picture(); as url) {
      <img alt="Image representing the current day" [src]="url" />
    }
  `,
  styleUrl: './pictures.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayWidgetComponent {
  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();

  /**
   * pictureOfTime reads both inputs from this at once, so they must be declared above. The fifth
   * of a month gives slot 05.
   */
  protected readonly picture = pictureOfTime(DayImageSetService, this, (time) => time.format('DD'));
}
