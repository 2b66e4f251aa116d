import { Injectable } from '@angular/core';
import dayjs, { type Dayjs } from 'dayjs';
import 'dayjs/locale/de';
import timezones from 'dayjs/plugin/timezone';
import utc from 'dayjs/plugin/utc';

dayjs.extend(utc);
dayjs.extend(timezones);

/** The time zone of this device. */
export function ownTimezone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone;
}

@Injectable({ providedIn: 'root' })
export class DateFactory {
  /**
   * The present moment, by the clocks of a time zone and with German names.
   * @param timezone IANA name; in place of one that this device doesn't know, its own counts
   */
  now(timezone: string): Dayjs {
    const now = dayjs().locale('de');
    try {
      return now.tz(timezone || ownTimezone());
    } catch {
      return now;
    }
  }
}
