/*
 * Shows the picture for the part of the day that the settings assign to the present hour in the
 * widget's zone.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { DaytimeImageSetService } from '../../image-sets/image-set.services';
import { Daytimes, daytimeAt } from '../daytimes';
import { pictureOfTime } from './picture-of-time';

@Component({
  selector: 'widget-daytime',
  template: `
    @if (picture(); as url) {
      <img alt="Image representing the current daytime" [src]="url" />
    }
  `,
  styleUrl: './pictures.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DaytimeWidgetComponent {
  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();

  /**
   * An hour whose code matches no part gets the picture of the first one, Morgen, while the spoken
   * text stays empty there.
   */
  protected readonly picture = pictureOfTime(
    DaytimeImageSetService,
    this,
    (time, { daytimeHours }) => (daytimeAt(time.hour(), daytimeHours) ?? Daytimes[0]).picture,
  );
}
