import { formatDate } from '@angular/common';
import { RecurrenceKind } from '../model/options/recurrence-kind';

/** The first and the last day; both keep the time of day at which the range was made. */
export interface DateRange {
  readonly from: Date;
  readonly to: Date;
}

export enum NavigationDirection {
  Forward = 0,
  Backward = 1,
}

/** Days of a week that begins with Sunday, 0; 7 is the Sunday after it. */
const weekdays: Partial<Record<RecurrenceKind, [first: number, last: number]>> = {
  [RecurrenceKind.Week]: [1, 7],
  [RecurrenceKind.WeekDays]: [1, 5],
  [RecurrenceKind.WeekEnds]: [6, 7],
};

/** The range of a view to which a day belongs. On a Sunday that is the coming week. */
export function rangeAround(day: Date, viewType: RecurrenceKind): DateRange {
  const days = weekdays[viewType];
  if (!days) return { from: day, to: day };
  const [from, to] = days.map((weekday) => daysLater(day, weekday - day.getDay()));
  return { from, to };
}

/** What a view of this type shows in place of a range that may have been chosen on a screen of another shape. */
export function fittingRange(range: DateRange, viewType: RecurrenceKind): DateRange {
  const [first, last] = weekdays[viewType] ?? [0, 0];
  if (dayInRange(range, range.to) === last - first) return range;
  const today = new Date();
  return rangeAround(holds(range, today) ? today : range.from, viewType);
}

export function movedRange({ from, to }: DateRange, viewType: RecurrenceKind, direction: NavigationDirection): DateRange {
  if (!(viewType in RecurrenceKind)) throw new Error('Invalid CalendarViewType');
  const length = viewType === RecurrenceKind.Day ? 1 : 7;
  const days = direction === NavigationDirection.Forward ? length : -length;
  return { from: daysLater(from, days), to: daysLater(to, days) };
}

/** The range in words; the year of its last day stands for both. */
export function rangeText({ from, to }: DateRange, viewType: RecurrenceKind): string {
  const end = formatDate(to, 'dd. MMMM yyyy', 'de');
  return viewType === RecurrenceKind.Day ? end : `${formatDate(from, 'dd. MMMM', 'de')} - ${end}`;
}

export function holds(range: DateRange, day: Date): boolean {
  return dayInRange(range, day) >= 0 && dayInRange(range, day) <= dayInRange(range, range.to);
}

/** How many days later than the range's first the day is; negative before it. */
export function dayInRange({ from }: DateRange, day: Date): number {
  return Math.round((startOf(day) - startOf(from)) / 86_400_000); // days may last 23 or 25 hours
}

/** By the calendar: the time of day stays, also where the clocks change. */
function daysLater(date: Date, days: number): Date {
  const later = new Date(date);
  later.setDate(later.getDate() + days);
  return later;
}

function startOf(date: Date): number {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();
}
