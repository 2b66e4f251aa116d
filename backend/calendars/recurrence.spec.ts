/*
 * Checks on which days a calendar rule recurs and when a list was last due. The two tables lay
 * rules over a basic one, ask `fallsOn` about each day of a stretch and compare the days that
 * remain. The last test turns what `lastDue` finds into universal time, while its cron expressions
 * are meant in Berlin time.
 */
import { expect, it } from 'vitest';
import type { CalendarRecurrenceRule } from '../../app/model/calendars/calendar-recurrence-rule';
import { dayOf, fallsOn } from './recurrence';
import { lastDue } from '../routes/lists';

// `daysOfWeek` starts with Sunday, but weeks start on Monday. So `1100000` with interval 2 gives
// Monday the 2nd and Sunday the 8th of one week, skips the next and goes on with the 16th and
// 22nd.
it.each<[string, Partial<CalendarRecurrenceRule>, string[]]>([
  [
    'every other day',
    { frequency: 'daily', interval: 2 },
    ['02', '04', '06', '08', '10', '12', '14', '16', '18', '20', '22', '24', '26', '28', '30'],
  ],
  ['until its end', { frequency: 'daily', endDate: '2026-03-04T00:00:00.000Z' }, ['02', '03', '04']],
  ['every other week on Monday and Sunday', { frequency: 'weekly', interval: 2, daysOfWeek: '1100000' }, ['02', '08', '16', '22', '30']],
  ['on the day of the month', { frequency: 'monthly', daysOfWeek: '0000000' }, ['02']],
  ['on the last Friday', { frequency: 'monthly', daysOfWeek: '0000010', weekOfMonth: 0 }, ['27']],
  ['on the second Friday', { frequency: 'monthly', daysOfWeek: '0000010', weekOfMonth: 2 }, ['13']],
  ['yearly', { frequency: 'yearly' }, ['02']],
])('repeats %s', (_name, values, expected) => {
  const rule = { interval: 1, startDate: '2026-03-02T00:00:00.000Z', ...values } as CalendarRecurrenceRule; // a Monday
  const days = Array.from({ length: 31 }, (_, index) => String(index + 1).padStart(2, '0'));
  expect(days.filter((day) => fallsOn(rule, dayOf(`2026-03-${day}`)))).toEqual(expected);
});

it.each<[string, Partial<CalendarRecurrenceRule>, string[]]>([
  ['every week over New Year', { frequency: 'weekly', daysOfWeek: '0001000' }, ['2027-12-29', '2028-01-05', '2028-01-12']],
  [
    'on the 31st, where there is one',
    { frequency: 'monthly', startDate: '2027-12-31T00:00:00Z' },
    ['2027-12-31', '2028-01-31', '2028-03-31'],
  ],
  ['on the 29th of February, in leap years', { frequency: 'yearly', startDate: '2024-02-29T00:00:00Z' }, ['2028-02-29', '2032-02-29']],
])('goes on %s', (_name, values, expected) => {
  const rule = { interval: 1, startDate: '2027-12-27T00:00:00Z', ...values } as CalendarRecurrenceRule;
  // The search starts here even where a rule starts earlier, so the yearly one of 2024 first shows
  // up in 2028. 1800 days reach beyond 2032-02-29, which is day 1525.
  const first = dayOf('2027-12-27');
  const days = Array.from({ length: 1800 }, (_, index) => first + index).filter((day) => fallsOn(rule, day));
  // These series have no end, so just as many days are compared as are expected.
  expect(days.slice(0, expected.length).map((day) => new Date(day * 86_400_000).toISOString().slice(0, 10))).toEqual(expected);
});

it('finds when a list was last to empty itself', () => {
  const wednesday = '2026-03-04T05:04:00Z';
  // Where nothing was due yet, `?? 0` gives the start of 1970, as for the execution time below,
  // which is still to come.
  const due = (list: Parameters<typeof lastDue>[0], now = wednesday) =>
    new Date(lastDue(list, Date.parse(now)) ?? 0).toISOString().slice(0, 16);
  // 06:05 in Berlin is 05:05 in universal time in winter, a minute after `now`, so Monday's
  // counts. In the next case `now` is the very minute and counts itself.
  expect(due({ cronExpression: '0 5 6 * * 1,3' })).toBe('2026-03-02T05:05');
  expect(due({ cronExpression: '0 4 6 * * 1,3' })).toBe('2026-03-04T05:04');
  expect(due({ cronExpression: '0 0 6 * * 1' }, '2026-03-30T12:00:00Z')).toBe('2026-03-30T04:00'); // the day after the clocks went forward
  expect(due({ executionTime: '2026-03-05T00:00:00Z' })).toBe('1970-01-01T00:00');
});
