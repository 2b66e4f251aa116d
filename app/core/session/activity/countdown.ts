import type { NgZone } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';

/** Counts whole seconds down to an action; any input makes it start over. */
export class Countdown {
  private readonly remaining = new BehaviorSubject(-1);
  private end?: () => void;

  /** The seconds left, told once a second; -1 while nothing is counted. */
  readonly remaining$: Observable<number> = this.remaining.asObservable();

  constructor(
    private readonly activity$: Observable<unknown>,
    private readonly zone: NgZone,
  ) {}

  start(seconds: number, action: () => void, onInput?: () => void): void {
    this.stop();
    this.zone.runOutsideAngular(() => {
      let left = seconds;
      const input = this.activity$.subscribe(() => {
        left = seconds;
        onInput?.();
      });
      const timer = setInterval(() => {
        if (left >= 1) {
          this.remaining.next(left--);
        } else {
          this.stop();
          this.zone.run(action);
        }
      }, 1000);
      this.end = () => {
        clearInterval(timer);
        input.unsubscribe();
      };
    });
  }

  stop(): void {
    this.end?.();
    this.end = undefined;
    if (this.remaining.value !== -1) this.remaining.next(-1);
  }
}
