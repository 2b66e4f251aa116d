import { Injectable } from '@angular/core';
import dayjs, { type Dayjs } from 'dayjs';
import 'dayjs/locale/de';
import utc from 'dayjs/plugin/utc';

dayjs.extend(utc);

/** The time zone of this device. */
export function ownTimezone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone;
}

@Injectable({ providedIn: 'root' })
export class DateFactory {
  /**
   * The present moment, by the clocks of a time zone and with German names. It is for showing: as an instant it is another.
   * @param timezone IANA name; in place of one that this device doesn't know, its own counts
   */
  now(timezone: string): Dayjs {
    const now = dayjs().locale('de');
    try {
      const offset = minutesFromUtc(timezone || ownTimezone(), now.toDate());
      // In the calendar of UTC, which knows all hours; in that of this device one is missing when summer time begins.
      const shown = dayjs.utc(now.valueOf() + offset * 60_000).locale('de');
      return Object.assign(shown, { utcOffset: () => offset });
    } catch {
      return now;
    }
  }
}

function minutesFromUtc(timeZone: string, date: Date): number {
  const parts = Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' }).formatToParts(date);
  const name = parts.find(({ type }) => type === 'timeZoneName')?.value ?? '';
  const [, sign, hours, minutes] = /([+-])(\d+):(\d+)/.exec(name) ?? [];
  return hours ? Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes)) : 0;
}
