import { DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { BehaviorSubject, distinctUntilChanged, fromEvent } from 'rxjs';
import { Weekdays } from '../../../model/options/weekdays';

/** Timers stand still while a device sleeps, so the clock is read again from time to time (seconds). */
const LONGEST_WAIT = 600;

/**
 * The day for which boards and pages are shown: today, or another one that staff look ahead to.
 * At midnight it moves on to the new day by itself.
 */
@Injectable({ providedIn: 'root' })
export class DateTimeProvider {
  private readonly zone = inject(NgZone);
  private readonly day = new BehaviorSubject(this.createCurrentDate());
  private timer?: ReturnType<typeof setTimeout>;
  private readClock: () => void = () => undefined;

  /** Always at 0:00 local time. */
  readonly currentDate$ = this.day.pipe(distinctUntilChanged());

  constructor() {
    this.prepareDayChange();
    // Whoever wakes a device that has slept over midnight finds the new day.
    const waking = this.zone.runOutsideAngular(() => fromEvent(document, 'visibilitychange').subscribe(() => this.readClock()));
    inject(DestroyRef).onDestroy(() => {
      waking.unsubscribe();
      clearTimeout(this.timer);
    });
  }

  get currentDate(): Date {
    return this.day.value;
  }

  /** Today, whatever day is set. */
  createCurrentDate(): Date {
    return startOfDay(new Date());
  }

  /** Moves the given date itself to the start of its day. */
  setCurrentDate(date: Date): void {
    this.day.next(startOfDay(date));
  }

  returnToToday(): void {
    const today = this.createCurrentDate();
    // Every change of the day loads the board anew.
    if (this.currentDate.getTime() !== today.getTime()) this.day.next(today);
  }

  /** @param weekday as `Date` counts: 0 Sunday to 6 Saturday */
  mapDay(weekday: number): string {
    return Weekdays[(((weekday - 1) % 7) + 7) % 7].code;
  }

  prepareDayChange(): void {
    clearTimeout(this.timer);
    const now = new Date();
    const seconds = 86_400 - now.getHours() * 3600 - now.getMinutes() * 60 - now.getSeconds();
    this.readClock = () => {
      if (new Date().toDateString() === now.toDateString()) this.prepareDayChange();
      else this.zone.run(() => this.startNewDay());
    };
    // Outside the zone: the application would else wait for midnight until it counts as stable.
    this.timer = this.zone.runOutsideAngular(() => setTimeout(() => this.readClock(), Math.min(seconds, LONGEST_WAIT) * 1000));
  }

  private startNewDay(): void {
    this.day.next(this.createCurrentDate());
    this.prepareDayChange();
  }
}

function startOfDay(date: Date): Date {
  date.setHours(0, 0, 0, 0);
  return date;
}
