import dayjs from 'dayjs';
import { noonOf } from '../../core/platform/date-time/noon-of';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import { combineDateAndTime } from '../events/wall-clock';

export type ViewType = 'day' | 'week' | 'month';

/** A day with what takes place on it, in order. */
export interface EventDay {
  readonly date: Date;
  readonly calendarEvents: readonly CalendarEvent[];
}

/** By the calendar: the time of day stays, also where the clocks change. */
export function daysLater(date: Date, days: number): Date {
  const later = new Date(date);
  later.setDate(later.getDate() + days);
  return later;
}

/** On a Sunday the week that ends with it. */
export function mondayOf(date: Date): Date {
  return daysLater(date, -((date.getDay() + 6) % 7));
}

export function isSameDay(one: Date, other: Date): boolean {
  return one.toDateString() === other.toDateString();
}

/** The days that a view shows: a month comes in whole weeks. */
export function shownDays(viewType: ViewType, date: Date): readonly Date[] {
  const days = (first: Date, count: number) => Array.from({ length: count }, (_, index) => daysLater(first, index));
  if (viewType === 'day') return [date];
  if (viewType === 'week') return days(mondayOf(date), 7);
  const firstOfMonth = new Date(date.getFullYear(), date.getMonth(), 1);
  const lastOfMonth = new Date(date.getFullYear(), date.getMonth() + 1, 0);
  const before = (firstOfMonth.getDay() + 6) % 7;
  return days(daysLater(firstOfMonth, -before), Math.ceil((before + lastOfMonth.getDate()) / 7) * 7);
}

/** The moments between which the service is asked for events: a month without the days of its neighbours. */
export function askedRange(viewType: ViewType, date: Date): { start: Date; end: Date } {
  const noon = noonOf(date);
  if (viewType === 'day') return { start: noon, end: noon };
  if (viewType === 'week') return { start: mondayOf(noon), end: daysLater(mondayOf(noon), 6) };
  const [year, month] = [date.getFullYear(), date.getMonth()];
  return { start: new Date(year, month, 1), end: new Date(year, month + 1, 0, 23, 59, 59, 999) };
}

/** The day that is shown after a step forward (1) or back (-1). */
export function movedDate(viewType: ViewType, date: Date, step: 1 | -1): Date {
  if (viewType === 'day') return daysLater(date, step);
  if (viewType === 'week') return daysLater(mondayOf(date), 7 * step);
  const moved = new Date(date.getFullYear(), date.getMonth() + step, 1);
  const now = new Date();
  return moved.getFullYear() === now.getFullYear() && moved.getMonth() === now.getMonth() ? now : moved;
}

/** Events without a start come first. */
export function withEvents(date: Date, events: readonly CalendarEvent[]): EventDay {
  const start = ({ startTime }: CalendarEvent) => (startTime ? combineDateAndTime(date, startTime).getTime() : -Infinity);
  const calendarEvents = events
    .filter((event) => isSameDay(new Date(event.date), date))
    .sort((one, other) => (start(one) === start(other) ? 0 : start(one) - start(other)));
  return { date, calendarEvents };
}

/** From when to when, absent for a whole day: that ends at midnight. */
export function eventTime({ startTime, endTime }: CalendarEvent): string | undefined {
  const [start, end] = [startTime, endTime].map((time) => dayjs(time).format('HH:mm'));
  return end === '00:00' ? undefined : `${start} - ${end}`;
}
