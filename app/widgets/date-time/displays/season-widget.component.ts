/*
 * Shows the picture for the present season in the widget's zone, by the reckoning of seasons that
 * the settings choose.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { SeasonImageSetService } from '../../image-sets/image-set.services';
import { seasonOf } from '../seasons';
import { pictureOfTime } from './picture-of-time';

@Component({
  selector: 'widget-season',
  template: `
    @if (picture(); as url) {
      <img alt="Image representing the current season" [src]="url" />
    }
  `,
  styleUrl: './pictures.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeasonWidgetComponent {
  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();

  /**
   * The reckoning matters at the edges: 20 March is still winter where seasons is "calendar".
   */
  protected readonly picture = pictureOfTime(SeasonImageSetService, this, (time, { seasons }) => seasonOf(time, seasons).picture);
}
