/*
 * Checks the date arithmetic and the event listing behind the calendar views against fixed dates,
 * without any component.
 */
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import { askedRange, eventTime, movedDate, shownDays, withEvents } from './event-days';

const event = (title: string, date: string, start: string, end = '23:00') =>
  ({ title, date: `${date}T00:00:00`, startTime: `${date}T${start}:00`, endTime: `${date}T${end}:00` }) as CalendarEvent;
/**
 * A list of days is condensed to its length, first day and last day; getMonth counts from 0, hence
 * the + 1.
 */
const days = (dates: readonly Date[]) => [
  dates.length,
  ...[dates[0], dates.at(-1)!].map((date) => `${date.getDate()}.${date.getMonth() + 1}.`),
];

// March 2026 begins on a Sunday, so 6 days come before it: 6 + 31 = 37 needs 6 weeks, 42 days.
// February 2027 begins on a Monday and fills exactly 4.
it.each([
  ['a Sunday ends its week', 'week', new Date(2026, 2, 29), [7, '23.3.', '29.3.']],
  ['a month comes in whole weeks', 'month', new Date(2026, 2, 15), [42, '23.2.', '5.4.']],
  ['four weeks may be a month', 'month', new Date(2027, 1, 10), [28, '1.2.', '28.2.']],
] as const)('%s', (_, view, date, expected) => {
  expect(days(shownDays(view, date))).toEqual(expected);
});

it('asks for the month alone, and moves from its first day to the next', () => {
  const { start, end } = askedRange('month', new Date(2026, 0, 31));
  expect([start, end]).toEqual([new Date(2026, 0, 1), new Date(2026, 0, 31, 23, 59, 59, 999)]);
  // Keeping the 31 would overflow February into March; counting from day 1 cannot.
  expect(movedDate('month', new Date(2030, 0, 31), 1)).toEqual(new Date(2030, 1, 1));
});

it('lists what takes place on a day in its order; midnight as the end means the whole day', () => {
  const events = [
    event('Chor', '2026-03-29', '10:00'),
    event('Markt', '2026-03-30', '08:00'),
    event('Frühstück', '2026-03-29', '08:00', '00:00'),
  ];
  // The 17:00 has no effect, as days are compared without their time.
  const { calendarEvents } = withEvents(new Date(2026, 2, 29, 17), events);
  expect(calendarEvents.map((one) => [one.title, eventTime(one)])).toEqual([
    ['Frühstück', undefined],
    ['Chor', '10:00 - 23:00'],
  ]);
});
