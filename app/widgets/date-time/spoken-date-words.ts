import { Weekdays } from '../../model/options/weekdays';

/** The words in which widgets speak of dates. A number that stands for nothing gives an empty text. */

const ordinals = [
  ...['erste', 'zweite', 'dritte', 'vierte', 'fünfte', 'sechste', 'siebte', 'achte', 'neunte', 'zehnte', 'elfte', 'zwölfte'],
  ...['dreizehnte', 'vierzehnte', 'fünfzehnte', 'sechzehnte', 'siebzehnte', 'achtzehnte', 'neunzehnte', 'zwanzigste'],
  ...['ein', 'zwei', 'drei', 'vier', 'fünf', 'sechs', 'sieben', 'acht', 'neun'].map((ones) => `${ones}undzwanzigste`),
  ...['dreißigste', 'einunddreißigste'],
];

/** As `Date` counts them. */
const weekdays = [...Weekdays.slice(-1), ...Weekdays.slice(0, -1)];
const months = [
  ...['Januar', 'Februar', 'März', 'April', 'Mai', 'Juni'],
  ...['Juli', 'August', 'September', 'Oktober', 'November', 'Dezember'],
];

/** @param day of the month */
export function dayOrdinalWord(day: number): string {
  return ordinals[day - 1] ?? '';
}

/** @param weekday 0 is Sunday */
export function weekdayName(weekday: number): string {
  return weekdays[weekday]?.label ?? '';
}

/** @param month 1 is January */
export function monthName(month: number): string {
  return months[month - 1] ?? '';
}

/** How many days lie between today and a date, by the calendar of this device: 1 is tomorrow. */
export function daysFromToday(date: Date): number {
  const dayNumber = (day: Date) => Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) / 86_400_000;
  return dayNumber(date) - dayNumber(new Date());
}

export function weatherDayHeading(date: Date): string {
  return ['Das heutige Wetter', 'Das morgige Wetter'][daysFromToday(date)] ?? `Das Wetter am ${weekdayName(date.getDay())}`;
}
