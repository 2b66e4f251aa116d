import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Turns the pages of a panel by itself: each stays as many seconds as it was given. */
@Injectable({ providedIn: 'root' })
export class IntervalService {
  /** Seconds of the pages still to come, the current one first; 0 stays until somebody moves on. */
  private intervals: number[] = [];
  private timer?: ReturnType<typeof setTimeout>;

  private readonly intervalEnds = new Subject<void>();
  /** The current page's time is over. */
  readonly nextIntervalStarts$ = this.intervalEnds.asObservable();

  get isRunning(): boolean {
    return this.timer !== undefined;
  }

  loadIntervalList(seconds: readonly number[]): void {
    this.intervals = [...seconds];
  }

  startNextSegment(): void {
    this.pauseInterval();
    const [seconds] = this.intervals;
    if (!(seconds > 0)) {
      this.intervals.shift();
      return;
    }
    this.timer = setTimeout(() => {
      this.skipCurrent();
      this.intervalEnds.next();
    }, seconds * 1000);
  }

  pauseInterval(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  /** The current page gets its whole time again. */
  resumeInterval(): void {
    this.startNextSegment();
  }

  /** To be called when somebody turns the page, so that the list stays in step. */
  skipCurrent(): void {
    this.pauseInterval();
    this.intervals.shift();
  }

  stopInterval(): void {
    this.pauseInterval();
    this.intervals = [];
  }
}
