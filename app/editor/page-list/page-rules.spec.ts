/*
 * Checks the plain functions behind the page list: which pages a row of clicks chooses, which
 * period follows another, how a period is put in words, and when intervals count as alike. They
 * need no component or service, so each case is just input and expected result.
 */
import { type ClickMode, type PageChoice, choosePage, noChoice } from './page-choice';
import { areIntervalsAlike } from './page-intervals';
import { createDisplayTimeDescription, followUpPeriod } from './page-period';

describe('choosing pages', () => {
  const all = [1, 2, 3, 4, 5];
  /** "ctrl 3": a click on page 3 with Ctrl held. */
  const choose = (current: number, ...clicks: string[]) =>
    clicks.reduce<PageChoice<number>>((choice, click) => {
      const [mode, page] = click.split(' ');
      // Each click gets the choice left by the one before, anchor included, while the current page
      // stays the same throughout.
      return choosePage(mode as ClickMode, Number(page), choice, all, current);
    }, noChoice).pages;

  // In 'ctrl 3', 'shift 5' the first click sets the anchor to 3, so the range runs from index 2 to
  // 4 and page 1 drops out again.
  it.each([
    ['a plain click lets go of all others', 1, ['ctrl 3', 'none 4'], []],
    ['the current page alone is no choice', 1, ['ctrl 1'], []],
    ['the current page is chosen together with another', 1, ['ctrl 3'], [1, 3]],
    ['until only it is left', 1, ['ctrl 3', 'ctrl 3'], []],
    ['a range begins at the page clicked last with Ctrl', 1, ['ctrl 3', 'shift 5'], [3, 4, 5]],
    ['or else at the current one', 4, ['shift 2'], [2, 3, 4]],
    ['and needs two ends', 4, ['shift 4'], []],
  ])('%s', (_, current, clicks, chosen) => {
    expect(choose(current, ...clicks)).toEqual(chosen);
  });
});

// Over New Year the end lies before the start and moves on a year: nine days apart, so 3 to 12
// January follows. Two working weeks are 11 days apart, which rounds up to a shift of 14.
it.each([
  ['a working week', 'BETWEEN:2025-03-03,2025-03-07', 'BETWEEN:2025-03-10,2025-03-14'],
  ['two working weeks', 'BETWEEN:2025-03-03,2025-03-14', 'BETWEEN:2025-03-17,2025-03-28'],
  ['two months', 'BETWEEN:2025-01-01,2025-02-28', 'BETWEEN:2025-03-01,2025-04-30'],
  ['each year over New Year', 'BETWEEN:12-24,01-02', 'BETWEEN:01-03,01-12'],
  ['a month', 'BETWEEN:2025-01-01,2025-01-31', 'BETWEEN:2025-02-01,2025-02-28'],
  ['the last month of the year', 'BETWEEN:2025-12-01,2025-12-31', 'BETWEEN:2026-01-01,2026-01-31'],
  ['some days', 'BETWEEN:2025-04-10,2025-04-12', 'BETWEEN:2025-04-13,2025-04-15'],
  ['days on which the clocks change', 'BETWEEN:2025-03-29,2025-03-30', 'BETWEEN:2025-03-31,2025-04-01'],
  ['days of every year', 'BETWEEN:04-10,04-12', 'BETWEEN:04-13,04-15'],
  ['no end', 'AFTER:2025-05-01', null],
  ['always', null, null],
])('has a page shown after the one before: %s', (_, displayTime, next) => {
  expect(followUpPeriod(displayTime)).toBe(next);
});

// Yearly periods leave out the year but keep the dot after the month, and a period of one day
// names it once.
it.each([
  ['AFTER:2025-05-01', 'Ab 01.05.25'],
  ['UNTIL:2025-06-30', 'Bis 30.06.25'],
  ['BETWEEN:2025-12-24,2025-12-26', '24.12.25-26.12.25'],
  ['BETWEEN:2025-12-24,2025-12-24', '24.12.25'],
  ['BETWEEN:12-24,12-26', '24.12.-26.12.'],
  ['EVERY:MO,FR', 'Mo, Fr'],
  [null, ''],
])('says when a page is shown: %s', (displayTime, text) => {
  expect(createDisplayTimeDescription(displayTime)).toBe(text);
});

it('takes the panel’s interval for that of pages without one', () => {
  // The second page counts as 5 through the panel, so one distinct value is left; with 0 there are
  // two.
  expect(areIntervalsAlike([{ interval: 5 }, {}], 5)).toBe(true);
  expect(areIntervalsAlike([{ interval: 5 }, {}], 0)).toBe(false);
});
