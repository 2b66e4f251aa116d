/*
 * Shows the picture for the present month in the widget's zone, and no image while there is no
 * address for it.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { imageSetTypes } from '../../image-sets/image-set-types';
import { MonthImageSetService } from '../../image-sets/image-set.services';
import { pictureOfTime } from './picture-of-time';

@Component({
  selector: 'widget-date-month',
  template: `
    @if (picture(); as url) {
      <img alt="Image representing the current month" [src]="url" />
    }
  `,
  styleUrl: './pictures.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonthWidgetComponent {
  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();

  /**
   * The slots are found by position, and month() counts from 0, so March takes slots[2]: their
   * order has to stay that of the year.
   */
  protected readonly picture = pictureOfTime(MonthImageSetService, this, (time) => imageSetTypes['date-month'].slots[time.month()].value);
}
