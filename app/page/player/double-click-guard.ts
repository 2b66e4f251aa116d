import { DestroyRef, Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom, fromEvent, map, merge, race, timer } from 'rxjs';

const doubleClickDelay = 300;

/** Lets a double click do nothing, for people whose hands tremble: a request counts when no other click follows it. */
@Injectable()
export class DoubleClickGuard {
  private lastClickTime = -Infinity;
  private readonly dropped = new Subject<void>();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.drop());
  }

  /** To be called with every request; tells after a moment whether it counts. */
  async checkForDoubleClick(): Promise<boolean> {
    const now = performance.now();
    if (now - this.lastClickTime < doubleClickDelay) {
      this.lastClickTime = -Infinity;
      this.drop();
      return false;
    }
    this.lastClickTime = now;
    // Captured: the click may be on something that keeps it to itself.
    const otherClick$ = fromEvent(window, 'click', { capture: true });
    return firstValueFrom(race(timer(doubleClickDelay).pipe(map(() => true)), merge(otherClick$, this.dropped).pipe(map(() => false))));
  }

  /** The request that still waits doesn't count. */
  drop(): void {
    this.dropped.next();
  }
}
