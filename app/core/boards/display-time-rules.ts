import { DisplayTimeOption, type DisplayTimeChoice } from '../../model/options/display-time-option';
import { Weekdays } from '../../model/options/weekdays';

/**
 * On which days a page, a panel or a view of another board is shown. It is stored as a short text:
 * "AFTER:2025-03-05", "UNTIL:2025-03-05", "BETWEEN:2025-03-05,2025-04-09", "BETWEEN:03-05,04-09" (every year)
 * or "EVERY:MO,FR"; no text means always. Days are local calendar days.
 */

/** The text to store; null for "always" and for a choice that lacks a date or weekday. */
export function createTimingString({ option, startDate, endDate, weekdays }: DisplayTimeOption): string | null {
  switch (option) {
    case 'Anzeigen ab':
      return startDate ? `AFTER:${fullDate(startDate)}` : null;
    case 'Anzeigen bis':
      return endDate ? `UNTIL:${fullDate(endDate)}` : null;
    case 'Anzeigen zwischen':
      return startDate && endDate ? `BETWEEN:${fullDate(startDate)},${fullDate(endDate)}` : null;
    case 'Anzeigen zwischen (Jährlich)':
      return startDate && endDate ? `BETWEEN:${monthAndDay(startDate)},${monthAndDay(endDate)}` : null;
    case 'Anzeigen an Wochentagen':
      return weekdays.length > 0 ? `EVERY:${weekdays.map(({ code }) => code).join(',')}` : null;
    default:
      return null;
  }
}

export function isValidTimingData(data: DisplayTimeOption): boolean {
  return data.option === 'Anzeige nicht begrenzen' || createTimingString(data) !== null;
}

/** Reads a stored text. One that can't be read limits nothing, so that content never vanishes by mistake. */
export function createDisplayTimeData(text: string | null | undefined): DisplayTimeOption {
  if (text == null) return new DisplayTimeOption();
  const colon = text.indexOf(':');
  const value = text.slice(colon + 1);
  switch (colon < 0 ? '' : text.slice(0, colon)) {
    case 'AFTER':
      return choose('Anzeigen ab', { startDate: readDate(value) });
    case 'UNTIL':
      return choose('Anzeigen bis', { endDate: readDate(value) });
    case 'BETWEEN': {
      const [start, end] = value.split(',');
      if (end === undefined) break;
      const isYearly = start.length <= 'MM-DD'.length;
      return choose(isYearly ? 'Anzeigen zwischen (Jährlich)' : 'Anzeigen zwischen', {
        startDate: readDate(start),
        endDate: readDate(end),
      });
    }
    case 'EVERY': {
      const weekdays = value.split(',').flatMap((code) => Weekdays.find((weekday) => weekday.code === code) ?? []);
      return choose('Anzeigen an Wochentagen', { weekdays });
    }
  }
  console.log('Display Data cannot be constructed using default..');
  return new DisplayTimeOption();
}

/** `day` is a date at 00:00; first and last days are included. */
export function shouldBeDisplayed({ option, startDate, endDate, weekdays }: DisplayTimeOption, day: Date): boolean {
  switch (option) {
    case 'Anzeigen ab':
      return !!startDate && startDate <= day;
    case 'Anzeigen bis':
      return !!endDate && endDate >= day;
    case 'Anzeigen zwischen':
      return !!startDate && !!endDate && startDate <= day && endDate >= day;
    case 'Anzeigen zwischen (Jährlich)':
      return !!startDate && !!endDate && isInYearlyRange(monthAndDay(startDate), monthAndDay(endDate), monthAndDay(day));
    case 'Anzeigen an Wochentagen': {
      const today = Weekdays[(day.getDay() + 6) % 7];
      return weekdays.some(({ code }) => code === today.code);
    }
    default:
      return true;
  }
}

/** Whether the last day has passed; yearly times and weekdays always come back. */
export function willNeverBeDisplayedAgain(text: string | null | undefined, today: Date): boolean {
  const { option, endDate } = createDisplayTimeData(text);
  return option !== 'Anzeigen zwischen (Jährlich)' && !!endDate && startOfDay(endDate) < startOfDay(today);
}

export function startOfDay(date: Date): Date {
  const day = new Date(date);
  day.setHours(0, 0, 0, 0);
  return day;
}

/** A range whose end lies before its start goes over the turn of the year. */
function isInYearlyRange(start: string, end: string, day: string): boolean {
  return start <= end ? start <= day && day <= end : start <= day || day <= end;
}

function choose(
  option: DisplayTimeChoice,
  rest: Partial<Pick<DisplayTimeOption, 'startDate' | 'endDate' | 'weekdays'>>,
): DisplayTimeOption {
  return Object.assign(new DisplayTimeOption(), { option, ...rest });
}

function readDate(text: string): Date | undefined {
  const parts = text.split('-').map(Number);
  if (parts.length < 2 || parts.some(Number.isNaN)) return undefined;
  const [year, month, day] = parts.length === 2 ? [yearWith(text), ...parts] : parts;
  return new Date(year, month - 1, day);
}

/** This one, or the next that has this day. */
function yearWith(monthAndDay: string): number {
  const year = new Date().getFullYear();
  return monthAndDay === '02-29' ? Math.ceil(year / 4) * 4 : year;
}

function fullDate(date: Date): string {
  return `${date.getFullYear()}-${monthAndDay(date)}`;
}

function monthAndDay(date: Date): string {
  return [date.getMonth() + 1, date.getDate()].map((number) => String(number).padStart(2, '0')).join('-');
}
