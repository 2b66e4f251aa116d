/*
 * Checks the spoken texts, the ticking clock and the forecast headings against a faked system
 * time. The text cases go through speech(), which sets the clock and asks the real service for a
 * text in Berlin time. The clock cases subscribe a signal and move timers and system time
 * separately.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import dayjs from 'dayjs';
import type { DateTimeTypeSettings } from '../../model/widgets/date-time-settings';
import { createDefaultDateTimeTypeSettings } from './date-time-options';
import { DateTimeService } from './date-time.service';
import { weatherDayHeading } from './spoken-date-words';

const speech = (time: string, transcriptionTemplate: string, settings: Partial<DateTimeTypeSettings> = {}) => {
  vi.setSystemTime(time);
  return TestBed.inject(DateTimeService).createTtsText('Europe/Berlin', {
    ...createDefaultDateTimeTypeSettings(),
    ...settings,
    transcriptionTemplate,
  });
};

describe('date-time widgets', () => {
  beforeEach(() => vi.useFakeTimers());

  // Numbers are spoken without leading zeros, a placeholder may occur twice, and braces that name
  // nothing known stay as they are.
  it.each([
    ['2026-02-01T08:05:00+01:00', '{hour} Uhr {minute}, wirklich {hour} Uhr ', '8 Uhr 5, wirklich 8 Uhr '],
    ['2026-12-31T12:59:07+01:00', '{dayOfWeek} {day} {month} {year} {second}', 'Donnerstag einunddreißigste Dezember 2026 7'],
    ['2026-03-01T00:30:00+01:00', '{daytime} {season} {words} {}', 'Nacht Frühling {words} {}'],
    ['2026-03-01T12:30:00+01:00', '{daytime}', 'Mittag'],
  ])('fill a text for %s: %s', (time, template, expected) => {
    expect(speech(time, template)).toBe(expected);
  });

  it('say nothing for an hour without a part of the day', () => {
    // Twelve codes cover the hours 0 to 11, so hour 12 finds none and the placeholder becomes
    // empty.
    expect(speech('2026-03-01T12:30:00+01:00', '-{daytime}-', { daytimeHours: '666661112222' })).toBe('--');
  });

  it.each([
    ['03-20', 'Winter'],
    ['03-21', 'Frühling'],
    ['06-20', 'Frühling'],
    ['09-21', 'Herbst'],
    ['12-20', 'Herbst'],
    ['12-31', 'Winter'],
    ['02-25', 'Winter'],
  ])('let the seasons of the calendar begin on the 21st: %s', (day, season) => {
    expect(speech(`2026-${day}T12:00:00+01:00`, '{season}', { seasons: 'calendar' })).toBe(season);
  });

  it('keep to the clock of their zone, also after the machine has slept', () => {
    vi.setSystemTime('2026-07-01T22:59:58.400Z');
    const time = signal(dayjs());
    const ticking = TestBed.inject(DateTimeService).createTimezoneInterval('Asia/Tokyo', time);
    const shown = () => time().format('dddd HH:mm:ss');
    expect(shown()).toBe('Donnerstag 07:59:58');
    // At 58.4 seconds the next full second is 1000 - 400 = 600 ms away.
    vi.advanceTimersByTime(600);
    expect(shown()).toBe('Donnerstag 07:59:59');
    // This moves the clock but fires no timer, as after a sleep; the event is what makes the
    // service read it again.
    vi.setSystemTime('2026-07-02T05:00:00.000Z');
    document.dispatchEvent(new Event('visibilitychange'));
    expect(shown()).toBe('Donnerstag 14:00:00');
    // An hour that clocks in Berlin leave out.
    vi.setSystemTime('2027-03-27T17:30:00.000Z');
    document.dispatchEvent(new Event('visibilitychange'));
    // 17:30 UTC plus nine hours is 02:30 on 28 March in Tokyo.
    expect(shown()).toBe('Sonntag 02:30:00');
    ticking.unsubscribe();
    // The shared timer stops with its last subscriber.
    expect(vi.getTimerCount()).toBe(0);
  });

  it('show the time of this device where the zone is unknown', () => {
    // Beginning at the epoch shows that the target is set at once on subscribing, before any tick.
    const time = signal(dayjs(0));
    TestBed.inject(DateTimeService).createTimezoneInterval('Mars/Olympus', time).unsubscribe();
    expect(time().valueOf()).toBe(Date.now());
  });
});

it('names the day of a forecast', () => {
  // Standing outside the describe block, this test needs its own fake timers. One minute before
  // midnight, tomorrow has to go by the calendar and not by 24 hours.
  vi.useFakeTimers({ now: new Date(2026, 9, 24, 23, 59) });
  const heading = (day: number) => weatherDayHeading(new Date(2026, 9, day));
  // The clocks change in between.
  expect([24, 25, 26].map(heading)).toEqual(['Das heutige Wetter', 'Das morgige Wetter', 'Das Wetter am Montag']);
});
