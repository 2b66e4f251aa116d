/*
 * Turns the hands of an image-set clock to the present time in the chosen zone. The running time
 * feeds three computed angles in degrees, clockwise from twelve, and the template rotates each
 * picture by its own. Without an image set nothing is drawn.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { AnalogClockImageSetService } from '../../image-sets/image-set.services';
import { shownImageSet } from '../../image-sets/shown-image-set';
import { runningTime } from './running-time';

/** A clock with hands. The picture of a hand is as large as the face, and its hand points to twelve. */
@Component({
  selector: 'widget-clock-analog',
  template: `
    @if (imageSet(); as set) {
      <img alt="" [src]="set['face']" />
      <img alt="" [src]="set['hour']" [style.rotate.deg]="hourAngle()" />
      <img alt="" [src]="set['minute']" [style.rotate.deg]="minuteAngle()" />
      <img alt="" [src]="set['second']" [style.rotate.deg]="secondAngle()" />
    }
  `,
  styleUrl: './pictures.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnalogClockWidgetComponent {
  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();

  protected readonly imageSet = shownImageSet(AnalogClockImageSetService, this.typeSettings);
  /**
   * Seconds are in the format, so the signal changes with each of them.
   */
  private readonly time = runningTime(this.timezone, () => 'HH:mm:ss');
  /**
   * The hour hand creeps on by half a degree a minute: 14:30 gives 2 * 30 + 15 = 75 degrees.
   */
  protected readonly hourAngle = computed(() => (this.time().hour() % 12) * 30 + this.time().minute() / 2);
  protected readonly minuteAngle = computed(() => this.time().minute() * 6);
  protected readonly secondAngle = computed(() => this.time().second() * 6);
}
