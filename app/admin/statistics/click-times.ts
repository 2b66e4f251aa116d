/*
 * Turns a view into its bars and finds the clicks for each of them. Each bar has a caption for
 * people and a label for matching the service's records, so both functions must be used with the
 * same bars for captions and numbers to stay in line.
 */
import type { ClickFrequency } from '../../core/resources/administration/terminal-records';

/** What clicks are gathered by. */
export enum ClickView {
  Day,
  Week,
  Month,
  Year,
}

interface Time {
  caption: string;
  /** How the service labels it. */
  label: string;
}

const weekdays: Time[] = [
  { caption: 'Montag', label: 'Monday' },
  { caption: 'Dienstag', label: 'Tuesday' },
  { caption: 'Mittwoch', label: 'Wednesday' },
  { caption: 'Donnerstag', label: 'Thursday' },
  { caption: 'Freitag', label: 'Friday' },
  { caption: 'Samstag', label: 'Saturday' },
  { caption: 'Sonntag', label: 'Sunday' },
];
const months = ['Jan', 'Feb', 'Mrz', 'Apr', 'Mai', 'Jun', 'Jul', 'Aug', 'Sep', 'Okt', 'Nov', 'Dez'];

/** The bars of a view, in order. */
export function timesOf(view: ClickView, start: Date, end: Date): Time[] {
  switch (view) {
    case ClickView.Day:
      // The service counts hours from 1: "1:00" is the one that begins at midnight.
      return Array.from({ length: 24 }, (_, hour) => ({ caption: `${String(hour).padStart(2, '0')}:00`, label: `${hour + 1}:00` }));
    case ClickView.Week:
      return weekdays;
    case ClickView.Month:
      return months.map((caption, index) => ({ caption, label: String(index + 1) }));
    case ClickView.Year:
      // From 2022 to 2024 this gives 2024 - 2022 + 1 = 3 bars, both ends included. A start in a
      // later year gives none.
      return Array.from({ length: end.getFullYear() - start.getFullYear() + 1 }, (_, index) => {
        const year = String(start.getFullYear() + index);
        return { caption: year, label: year };
      });
    default:
      return [];
  }
}

export function clicksAt(times: readonly Time[], frequencies: readonly ClickFrequency[]): number[] {
  // Labels must match exactly. Times without a record get 0, so the result is as long as the bars.
  return times.map((time) => frequencies.find(({ label }) => label === time.label)?.count ?? 0);
}
