import { Injectable } from '@angular/core';
import dayjs from 'dayjs';

type PeriodKind = 'year' | 'month' | 'week' | 'day';

/**
 * Splits a range into days, weeks, months or years. A list of periods is flat: the first and the last instant of the
 * first period, then those of the second …
 */
@Injectable({ providedIn: 'root' })
export class TerminalLogDateService {
  /** Whole units, so the first and the last may reach beyond the range. */
  determineTimePeriods(start: Date, end: Date): Date[] {
    const kind = periodKind(start, end);
    const periods: Date[] = [];
    let first = dayjs(kind === 'week' ? this.calcWeekStart(start) : start).startOf(kind === 'week' ? 'day' : kind);
    while (!first.isAfter(end)) {
      const next = first.add(1, kind);
      periods.push(first.toDate(), next.subtract(1, 'millisecond').toDate());
      first = next;
    }
    return periods;
  }

  createLabelsForTimePeriod(periods: readonly Date[]): string[] {
    return periods.flatMap((first, index) => (index % 2 ? [] : this.createLabelForSingleTimePeriod(first, periods[index + 1])));
  }

  createLabelForSingleTimePeriod(first: Date, last: Date): string {
    if (first.getDate() === last.getDate()) return first.toLocaleDateString('de-DE', { day: 'numeric', month: 'short' });
    if (this.checkIfWeek(first, last)) return `KW ${this.calcCalendarWeek(first)}`;
    if (dayjs(first).isSame(last, 'month')) return first.toLocaleDateString('de-DE', { month: 'short', year: '2-digit' });
    return dayjs(first).isSame(last, 'year') ? String(first.getFullYear()) : 'n/a';
  }

  checkIfWeek(first: Date, last: Date): boolean {
    return dayjs(first).add(6, 'day').date() === last.getDate();
  }

  /** The Monday of a date's week, at the same time of day. */
  calcWeekStart(date: Date): Date {
    return dayjs(date)
      .subtract((date.getDay() + 6) % 7, 'day')
      .toDate();
  }

  /** By ISO 8601: the week with 4 January is the first. */
  calcCalendarWeek(date: Date): number {
    const thursday = dayjs(this.calcWeekStart(date)).add(3, 'day');
    const firstThursday = dayjs(this.calcWeekStart(thursday.month(0).date(4).toDate())).add(3, 'day');
    // Rounded: a change of the clocks may lie between them.
    return 1 + Math.round(thursday.diff(firstThursday, 'day', true) / 7);
  }

  /** How many days a date's month has. */
  calcEndOfMonth(date: Date): number {
    return dayjs(date).daysInMonth();
  }
}

function periodKind(start: Date, end: Date): PeriodKind {
  const months = end.getMonth() - start.getMonth() + 12 * (end.getFullYear() - start.getFullYear());
  // Rounded: the end is a moment short of midnight, and a day may have 23 or 25 hours.
  const days = Math.round(dayjs(end).diff(start, 'day', true));
  if (months >= 12) return 'year';
  if (days > 65) return 'month';
  return days > 12 ? 'week' : 'day';
}
