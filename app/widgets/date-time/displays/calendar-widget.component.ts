/*
 * Builds a calendar sheet from four pictures of one image set: the base, the weekday, the day and
 * the month. The list is computed anew when the date in the widget's zone or the set changes, and
 * the template draws the pictures in this order.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { CalendarImageSetService } from '../../image-sets/image-set.services';
import { shownImageSet } from '../../image-sets/shown-image-set';
import { runningTime } from './running-time';

/** A sheet of a calendar. Its pictures are as large as the sheet, each with its own part filled. */
@Component({
  selector: 'widget-date-calendar',
  template: `
    @for (picture of pictures(); track $index) {
      <img alt="" [src]="picture" />
    }
  `,
  styleUrl: './pictures.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarWidgetComponent {
  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();

  private readonly imageSet = shownImageSet(CalendarImageSetService, this.typeSettings);
  private readonly time = runningTime(this.timezone, () => 'YYYY-MM-DD');
  protected readonly pictures = computed(() => {
    const set = this.imageSet();
    const time = this.time();
    // Sunday is 0 in dayjs but 7 in the slots: 1 March 2026 gives base, wd_7, d_01 and m_03.
    return set ? ['base', `wd_${time.day() || 7}`, `d_${time.format('DD')}`, `m_${time.format('MM')}`].map((slot) => set[slot]) : [];
  });
}
