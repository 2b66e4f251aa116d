import type { CalendarRecurrenceRule } from '../../app/model/calendars/calendar-recurrence-rule';
import { wallClockOf } from './wall-clock';

const dayLength = 24 * 60 * 60 * 1000;

/** Days count in universal time: calendar times are wall-clock times written as such. */
export function dayOf(date: string): number {
  return Math.floor(Date.parse(/[zZ]$/.test(date) || date.length === 10 ? date : `${date}Z`) / dayLength);
}

/** The day on which a moment falls for those who use the system. */
export function localDayOf(moment: string): number {
  return Math.floor(wallClockOf(moment).getTime() / dayLength);
}

/** By how many hours their clocks are ahead of universal time at a moment (milliseconds since the epoch). */
export function localOffset(moment: number): number {
  return Math.round((wallClockOf(new Date(moment).toISOString()).getTime() - moment) / 3_600_000);
}

/** A day with a time of day, as calendars write it: without a zone. */
export function atTimeOf(day: number, time: string): string {
  const timeOfDay = /T([\d:]{8})/.exec(time)?.[1] ?? '00:00:00';
  return `${new Date(day * dayLength).toISOString().slice(0, 10)}T${timeOfDay}`;
}

/** 1 Monday to 7 Sunday. */
export function weekdayOf(day: number): number {
  return new Date(day * dayLength).getUTCDay() || 7;
}

/** Whether an event of the series falls on a day. */
export function fallsOn(
  { frequency, interval, startDate, endDate, daysOfWeek, weekOfMonth }: CalendarRecurrenceRule,
  day: number,
): boolean {
  const first = dayOf(startDate);
  if (day < first || (endDate && day > dayOf(endDate))) return false;
  const [date, start] = [new Date(day * dayLength), new Date(first * dayLength)];
  const months = (date.getUTCFullYear() - start.getUTCFullYear()) * 12 + date.getUTCMonth() - start.getUTCMonth();
  const isEach = (count: number) => count % Math.max(interval, 1) === 0;
  const isWeekday = daysOfWeek?.[date.getUTCDay()] === '1';
  const monday = (anyDay: number) => anyDay - weekdayOf(anyDay);
  const dayOfMonth = date.getUTCDate();
  const isLastWeek = new Date((day + 7) * dayLength).getUTCMonth() !== date.getUTCMonth();
  const isInWeek = weekOfMonth === 0 ? isLastWeek : Math.ceil(dayOfMonth / 7) === weekOfMonth;
  const isDayOfMonth = weekOfMonth == null ? dayOfMonth === start.getUTCDate() : isWeekday && isInWeek;

  switch (frequency) {
    case 'daily':
      return isEach(day - first);
    case 'weekly':
      return isWeekday && isEach((monday(day) - monday(first)) / 7);
    case 'monthly':
      return isDayOfMonth && isEach(months);
    case 'yearly':
      return isDayOfMonth && months % 12 === 0 && isEach(months / 12);
  }
}
