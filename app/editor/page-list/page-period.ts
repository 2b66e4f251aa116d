import { createDisplayTimeData, createTimingString } from '../../core/boards/display-time-rules';

/** When a page is shown, in a few letters: "Mo, Mi", "24.12.25-26.12.25", "Ab 01.05.25". Empty: always. */
export function createDisplayTimeDescription(displayTime: string | null | undefined): string {
  const { option, startDate, endDate, weekdays } = createDisplayTimeData(displayTime);
  if (weekdays.length) return weekdays.map(({ label }) => label.slice(0, 2)).join(', ');
  const isYearly = option === 'Anzeigen zwischen (Jährlich)';
  const [start, end] = [startDate, endDate].map((date) => date && shortDate(date, !isYearly));
  if (start && end) return start === end ? start : `${start}-${end}`;
  if (start) return `Ab ${start}`;
  return end ? `Bis ${end}` : '';
}

/**
 * For a page behind one that is shown in a certain period: the period after it, of the same kind and length. Working weeks
 * are followed by working weeks, whole months by whole months. Null where there is no period.
 */
export function followUpPeriod(displayTime: string | null | undefined): string | null {
  const data = createDisplayTimeData(displayTime);
  const { option, startDate: start, endDate: end } = data;
  if ((option !== 'Anzeigen zwischen' && option !== 'Anzeigen zwischen (Jährlich)') || !start || !end) return null;
  if (end < start) end.setFullYear(end.getFullYear() + 1); // each year over New Year
  [data.startDate, data.endDate] = nextPeriod(start, end);
  return createTimingString(data);
}

function nextPeriod(start: Date, end: Date): [Date, Date] {
  // Rounded: a day on which the clocks change is an hour shorter or longer.
  const days = Math.round((end.getTime() - start.getTime()) / 86_400_000);
  if (start.getDay() === 1 && end.getDay() === 5) {
    const weeks = Math.ceil(days / 7);
    return [addDays(start, weeks * 7), addDays(end, weeks * 7)];
  }
  const [year, month] = [end.getFullYear(), end.getMonth()];
  if (start.getDate() === 1 && end.getDate() === lastDayInMonth(year, month)) {
    const months = (year - start.getFullYear()) * 12 + month - start.getMonth() + 1;
    return [new Date(year, month + 1, 1), new Date(year, month + months + 1, 0)];
  }
  return [addDays(end, 1), addDays(end, days + 1)];
}

function lastDayInMonth(year: number, month: number): number {
  return new Date(year, month + 1, 0).getDate();
}

function addDays(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
}

function shortDate(date: Date, withYear: boolean): string {
  const [day, month, year] = [date.getDate(), date.getMonth() + 1, date.getFullYear() % 100].map((part) => String(part).padStart(2, '0'));
  return `${day}.${month}.${withYear ? year : ''}`;
}
