import { type Signal, effect, inject, signal } from '@angular/core';
import type { Dayjs } from 'dayjs';
import { DateFactory, ownTimezone } from '../date-factory';
import { DateTimeService } from '../date-time.service';

/**
 * The present time in a display's zone. The display is drawn anew only when something changes that it shows.
 * @param shown what that is, as a date format
 */
export function runningTime(timezone: Signal<string>, shown: () => string): Signal<Dayjs> {
  const dateTimeService = inject(DateTimeService);
  const isSame = (before: Dayjs, now: Dayjs) => before.format(shown()) === now.format(shown());
  const time = signal(inject(DateFactory).now(ownTimezone()), { equal: isSame });
  effect((onCleanup) => {
    const ticking = dateTimeService.createTimezoneInterval(timezone(), time);
    onCleanup(() => ticking.unsubscribe());
  });
  return time.asReadonly();
}
