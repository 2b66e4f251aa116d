import type { NgZone } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import type { UserPresence } from './user-presence';

/** Counts whole seconds down to an action; it starts over as long as somebody is there. */
export class Countdown {
  private readonly remaining = new BehaviorSubject(-1);
  private end?: () => void;

  /** The seconds left, told once a second; -1 while nothing is counted. */
  readonly remaining$: Observable<number> = this.remaining.asObservable();

  constructor(
    private readonly presence: UserPresence,
    private readonly zone: NgZone,
  ) {}

  start(seconds: number, action: () => void): void {
    this.stop();
    const start = Date.now();
    // A tenth for timers that are late.
    const left = () => seconds + 1 - Math.ceil((Date.now() - Math.max(start, this.presence.latest)) / 1000 - 0.1);
    let isOver = false;
    this.zone.runOutsideAngular(() => {
      // Timers stand still while a device sleeps. Whoever wakes it too late doesn't take over from the one who left it.
      const signs = this.presence.sign$.subscribe(() => (isOver ||= left() <= 0));
      const timer = setInterval(() => {
        if (!isOver && left() > 0) {
          this.remaining.next(Math.min(left(), seconds));
        } else {
          this.stop();
          this.zone.run(action);
        }
      }, 1000);
      this.end = () => {
        clearInterval(timer);
        signs.unsubscribe();
      };
    });
  }

  stop(): void {
    this.end?.();
    this.end = undefined;
    if (this.remaining.value !== -1) this.remaining.next(-1);
  }
}
