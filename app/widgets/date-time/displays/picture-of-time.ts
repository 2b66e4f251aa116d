import { type Signal, type Type, computed } from '@angular/core';
import type { Dayjs } from 'dayjs';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import type { ImageSetLoader } from '../../image-sets/image-set-loader';
import { shownImageSet } from '../../image-sets/shown-image-set';
import { runningTime } from './running-time';

/** The inputs of every display. */
interface Display {
  readonly timezone: Signal<string>;
  readonly typeSettings: Signal<DateTimeTypeSettings>;
}

/**
 * The address of the one picture that says what time it is.
 * @param slotAt names it
 */
export function pictureOfTime(
  service: Type<ImageSetLoader>,
  display: Display,
  slotAt: (time: Dayjs, settings: DateTimeTypeSettings) => string,
): Signal<string | undefined> {
  const set = shownImageSet(service, display.typeSettings);
  const time = runningTime(display.timezone, () => 'YYYY-MM-DD HH');
  return computed(() => set()?.[slotAt(time(), display.typeSettings())]);
}
