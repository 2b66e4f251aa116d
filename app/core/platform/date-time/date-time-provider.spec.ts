/*
 * Starts the provider half a second before midnight on a simulated clock and checks which days it
 * publishes as time passes, jumps or is set by hand.
 */
import { TestBed } from '@angular/core/testing';
import { DateTimeProvider } from './date-time-provider';

describe('DateTimeProvider', () => {
  let provider: DateTimeProvider;
  const days: Date[] = [];

  beforeEach(() => {
    // Must precede the injection: the constructor reads the clock and sets its first timer, here
    // for 1 second, as milliseconds are not counted.
    vi.useFakeTimers({ now: new Date(2025, 2, 14, 23, 59, 59, 500) });
    provider = TestBed.inject(DateTimeProvider);
    days.length = 0;
    provider.currentDate$.subscribe((day) => days.push(day));
  });

  it('moves on at midnight, again and again, also from a simulated day', () => {
    provider.setCurrentDate(new Date(2025, 5, 1));
    vi.advanceTimersByTime(999);
    expect(provider.currentDate).toEqual(new Date(2025, 5, 1));
    vi.advanceTimersByTime(1);
    expect(provider.currentDate).toEqual(new Date(2025, 2, 15));
    vi.advanceTimersByTime(24 * 3600 * 1000);
    expect(provider.currentDate).toEqual(new Date(2025, 2, 16));
  });

  it('notices the new day soon after a device has slept through midnight', () => {
    vi.advanceTimersByTime(1000);
    // Moves the clock without firing timers, as sleep does; the timer set after midnight reads it
    // within 600 seconds.
    vi.setSystemTime(new Date(2025, 2, 16, 7));
    vi.advanceTimersByTime(600_000);
    expect(provider.currentDate).toEqual(new Date(2025, 2, 16));
  });

  it('publishes the start of the day once for each date', () => {
    const date = new Date(2025, 2, 15, 14, 30);
    provider.setCurrentDate(date);
    provider.setCurrentDate(date);
    provider.setCurrentDate(new Date(2025, 2, 15, 8));
    expect(date).toEqual(new Date(2025, 2, 15));
    // The second call passes the same object and is held back; the third passes another object for
    // the same day and is published, since identity is compared.
    expect(days).toEqual([new Date(2025, 2, 14), date, date]);
  });

  it('knows the codes of weekdays', () => {
    // The list of weekdays begins with Monday: -1 becomes index 5, Saturday.
    expect([-1, 0, 1, 6, 7].map((weekday) => provider.mapDay(weekday))).toEqual(['SA', 'SU', 'MO', 'SA', 'SU']);
  });
});
