/*
 * Checks the date arithmetic behind the calendar view with fixed days. `at` makes a moment at half
 * past ten and `days` prints both ends of a range to the minute, so a shifted time of day fails a
 * test just as a wrong date does. The ranges that one function makes are then handed to the next,
 * as the view does when it moves on or changes its type.
 */
import { registerLocaleData } from '@angular/common';
import de from '@angular/common/locales/de';
import { RecurrenceKind } from '../model/options/recurrence-kind';
import { type DateRange, NavigationDirection, dayInRange, fittingRange, movedRange, rangeAround, rangeText } from './date-range';

/**
 * Without an offset the text is read as local time, in which the ranges are counted too.
 */
const at = (text: string) => new Date(`${text}T10:30`);
const days = ({ from, to }: DateRange) => [from, to].map((date) => date.toLocaleString('sv').slice(0, 16));
// `rangeText` formats in 'de', and `formatDate` throws for a locale that is not registered.
registerLocaleData(de);

const { Day, Week, WeekDays, WeekEnds } = RecurrenceKind;

// Sunday the 20th counts as 0, so the 1 and 7 of a week lead to the 21st and 27th; Saturday the
// 26th is 6, so 1 - 6 and 5 - 6 lead back to the 21st and 25th.
it.each([
  ['a day', Day, '2026-12-23', '2026-12-23', '2026-12-23'],
  ['the week around a Wednesday', Week, '2026-12-23', '2026-12-21', '2026-12-27'],
  ['the coming week on a Sunday', Week, '2026-12-20', '2026-12-21', '2026-12-27'],
  ['the weekdays that have just passed on a Saturday', WeekDays, '2026-12-26', '2026-12-21', '2026-12-25'],
  ['the coming weekend on a Sunday', WeekEnds, '2026-12-20', '2026-12-26', '2026-12-27'],
])('shows %s', (_name, viewType, day, from, to) => {
  expect(days(rangeAround(at(day), viewType))).toEqual([`${from} 10:30`, `${to} 10:30`]);
});

it('moves by a day or a week, also where the clocks change', () => {
  const saturday = rangeAround(at('2026-03-28'), Day);
  const sunday = movedRange(saturday, Day, NavigationDirection.Forward);
  // Where the clocks go forward that night, adding 24 hours would give 11:30.
  expect(days(sunday)[0]).toBe('2026-03-29 10:30');
  expect([dayInRange(saturday, sunday.to), dayInRange(sunday, saturday.from)]).toEqual([1, -1]);
  const week = rangeAround(at('2026-03-26'), Week);
  expect(days(movedRange(week, Week, NavigationDirection.Backward))).toEqual(['2026-03-16 10:30', '2026-03-22 10:30']);
  expect(() => movedRange(week, 7 as RecurrenceKind, NavigationDirection.Forward)).toThrow('Invalid CalendarViewType');
});

it('names the year once', () => {
  const turnOfTheYear = { from: at('2026-12-29'), to: at('2027-01-04') };
  expect(rangeText(turnOfTheYear, Week)).toBe('29. Dezember - 04. Januar 2027');
  expect(rangeText(turnOfTheYear, Day)).toBe('04. Januar 2027');
});

it('keeps the days that somebody has turned to when the screen is turned', () => {
  const week = rangeAround(at('2026-11-11'), Week);
  // The very same object comes back, as its last day is already 7 - 1 = 6 days after its first.
  expect(fittingRange(week, Week)).toBe(week);
  const day = fittingRange(week, Day);
  expect(days(day)).toEqual(['2026-11-09 10:30', '2026-11-09 10:30']);
  expect(days(fittingRange(day, Week))).toEqual(days(week));
});
