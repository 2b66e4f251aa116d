/*
 * Checks the rules for display times in both directions: a choice becomes a short text, the text
 * becomes a choice again, and the choice then decides about single days. Choices that lack a date,
 * texts that cannot be read and times that are over for good are covered as well.
 */
import { DisplayTimeOption } from '../../model/options/display-time-option';
import { Weekdays } from '../../model/options/weekdays';
import {
  createDisplayTimeData,
  createTimingString,
  isValidTimingData,
  shouldBeDisplayed,
  willNeverBeDisplayedAgain,
} from './display-time-rules';

/**
 * The list starts with Monday; the three gaps skip Tuesday to Thursday.
 */
const [monday, , , , friday] = Weekdays;
/**
 * Starts from a fresh DisplayTimeOption, so fields that a row leaves out keep their defaults and
 * the result can be compared with what the reader builds.
 */
const choice = (fields: Partial<DisplayTimeOption>) => Object.assign(new DisplayTimeOption(), fields);

describe('display times', () => {
  // Yearly texts carry no year and are read into the current one, hence the computed dates in that
  // row. FR before MO shows that weekdays keep the order of the text.
  it.each([
    ['AFTER:2025-03-05', { option: 'Anzeigen ab', startDate: new Date(2025, 2, 5) }],
    ['UNTIL:2025-12-31', { option: 'Anzeigen bis', endDate: new Date(2025, 11, 31) }],
    ['BETWEEN:2025-03-05,2026-04-09', { option: 'Anzeigen zwischen', startDate: new Date(2025, 2, 5), endDate: new Date(2026, 3, 9) }],
    [
      'BETWEEN:03-05,04-09',
      {
        option: 'Anzeigen zwischen (Jährlich)',
        startDate: new Date(new Date().getFullYear(), 2, 5),
        endDate: new Date(new Date().getFullYear(), 3, 9),
      },
    ],
    ['EVERY:FR,MO', { option: 'Anzeigen an Wochentagen', weekdays: [friday, monday] }],
    [null, { option: 'Anzeige nicht begrenzen' }],
  ] as const)('%s is written and read back', (text, fields) => {
    const data = choice(fields as Partial<DisplayTimeOption>);
    expect(createTimingString(data)).toBe(text);
    expect(createDisplayTimeData(text)).toEqual(data);
    expect(isValidTimingData(data)).toBe(true);
  });

  // In a common year a Date for 29 February rolls over to 1 March and would be written back as
  // 03-01. The reader therefore takes the next leap year, for example 2028 when it is 2025.
  it('keep 29 February in every year', () => {
    expect(createTimingString(createDisplayTimeData('BETWEEN:02-01,02-29'))).toBe('BETWEEN:02-01,02-29');
  });

  it('are not valid while a date or weekday is missing', () => {
    for (const option of ['Anzeigen ab', 'Anzeigen bis', 'Anzeigen zwischen', 'Anzeigen an Wochentagen'] as const) {
      expect(isValidTimingData(choice({ option }))).toBe(false);
    }
  });

  it('that nobody can read limit nothing', () => {
    // The reader logs whenever it falls back to the default. Two of these texts have no colon, one
    // lacks its second date and one starts with an unknown word.
    vi.spyOn(console, 'log').mockReturnValue();
    for (const text of ['', 'always', 'BETWEEN:2025-03-05', 'SOMETIMES:1']) {
      expect(createDisplayTimeData(text)).toEqual(new DisplayTimeOption());
    }
    // An unknown code is dropped while the rest of the list still counts.
    expect(createDisplayTimeData('EVERY:MO,XX').weekdays).toEqual([monday]);
  });

  it.each([
    [null, '2025-03-05', true],
    ['AFTER:2025-03-05', '2025-03-04', false],
    ['AFTER:2025-03-05', '2025-03-05', true],
    ['UNTIL:2025-03-05', '2025-03-05', true],
    ['UNTIL:2025-03-05', '2025-03-06', false],
    ['BETWEEN:2025-03-05,2025-03-05', '2025-03-04', false],
    ['BETWEEN:2025-03-05,2025-03-05', '2025-03-05', true],
    ['BETWEEN:2025-03-05,2025-03-05', '2025-03-06', false],
    ['BETWEEN:03-05,04-09', '2031-04-09', true],
    ['BETWEEN:03-05,04-09', '2031-04-10', false],
    ['BETWEEN:12-20,01-06', '2031-01-06', true],
    ['BETWEEN:02-01,02-29', '2031-02-28', true],
    ['BETWEEN:02-01,02-29', '2031-03-01', false],
    ['BETWEEN:12-20,01-06', '2031-12-19', false],
    ['EVERY:MO,SU', '2025-03-09', true],
    ['EVERY:MO,SU', '2025-03-11', false],
  ])('%s on %s: %s', (text, day, isShown) => {
    // A string with a time but no zone is parsed as local, a bare date as UTC. The added T00:00
    // gives the local midnight that the rules compare with.
    expect(shouldBeDisplayed(createDisplayTimeData(text), new Date(`${day}T00:00`))).toBe(isShown);
  });

  // The time of 14:30 matters: both sides are cut to the start of their day, so a text that ends
  // on 5 March is not over that afternoon.
  it('are over only when their last day has passed for good', () => {
    const today = new Date(2025, 2, 5, 14, 30);
    const over = ['UNTIL:2025-03-04', 'BETWEEN:2020-01-01,2025-03-04'];
    const coming = [null, 'UNTIL:2025-03-05', 'BETWEEN:01-01,01-31', 'AFTER:2020-01-01', 'EVERY:MO'];
    expect(over.map((text) => willNeverBeDisplayedAgain(text, today))).toEqual([true, true]);
    expect(coming.some((text) => willNeverBeDisplayedAgain(text, today))).toBe(false);
  });
});
