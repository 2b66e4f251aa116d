/*
 * Runs display-time texts through the day search under a clock fixed on a Wednesday afternoon and
 * compares the days found as local date and time. The list of view entries stays empty, so page
 * texts alone decide.
 */
import { TestBed } from '@angular/core/testing';
import { GridTimeSimulationService } from './grid-time-simulation.service';

describe('the days on which a board changes', () => {
  const daysOf = (...texts: (string | null)[]) =>
    TestBed.inject(GridTimeSimulationService)
      .calculateEventfulDays(
        texts.map((displayTimeString) => ({ displayTimeString })),
        [],
      )
      .map((day) => `${day.toLocaleDateString('sv')} ${day.toTimeString().slice(0, 5)}`);

  // A Wednesday; summer time begins on 30 March.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 5, 14, 30) }));

  it('begin with today', () => {
    expect(daysOf()).toEqual([]);
    expect(daysOf(null, null)).toEqual(['2025-03-05 00:00']);
  });

  // The search includes its last day: three months from 5 March is 5 June, so a change on 6 June
  // is left out.
  it('reach from tomorrow to three months ahead', () => {
    expect(daysOf('AFTER:2025-03-06', 'AFTER:2025-06-05', 'AFTER:2025-06-06')).toEqual([
      '2025-03-05 00:00',
      '2025-03-06 00:00',
      '2025-06-05 00:00',
    ]);
  });

  // On 11 April one item is still shown, but another one, so comparing mere counts would miss the
  // change.
  it('name the day once when one thing takes the place of another', () => {
    expect(daysOf('UNTIL:2025-04-10', 'AFTER:2025-04-11')).toEqual(['2025-03-05 00:00', '2025-04-11 00:00']);
  });

  it('follow weekdays in and out', () => {
    expect(daysOf('EVERY:MO').slice(0, 5)).toEqual([
      '2025-03-05 00:00',
      '2025-03-10 00:00',
      '2025-03-11 00:00',
      '2025-03-17 00:00',
      '2025-03-18 00:00',
    ]);
  });
});
