import { DestroyRef, Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom, fromEvent, map, merge, race, timer } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';

const doubleClickDelay = 300;

/** What somebody asks the pages for. */
type PageRequest = 'next' | 'previous' | 'first' | 'leave';

/** Lets two requests at once count as one, also those that come by a key, a gesture and a voice. */
@Injectable()
export class DoubleClickGuard {
  private readonly accessibilityService = inject(AccessibilityService);
  private last?: { request: PageRequest; time: number };
  private lastTapTime = -Infinity;
  private readonly dropped = new Subject<void>();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.dropped.next());
  }

  /**
   * To be called with every request; tells whether it counts.
   * @param touch the click that asks; absent where somebody uses keys, gestures or his voice
   */
  async checkForDoubleClick(request: PageRequest, touch?: Event): Promise<boolean> {
    const isTap = touch instanceof MouseEvent && touch.detail > 0;
    return isTap && this.accessibilityService.isGestureControlled ? this.staysAlone() : this.isFirst(request, touch?.timeStamp);
  }

  /** The page has turned by itself: whoever presses in this moment wants that page to go, and not the next one, too. */
  pageHasTurned(): void {
    this.dropped.next();
    this.last = { request: 'next', time: performance.now() };
  }

  /** One that doesn't count keeps nobody waiting for longer. */
  private isFirst(request: PageRequest, time = performance.now()): boolean {
    if (this.last?.request === request && Math.abs(time - this.last.time) < doubleClickDelay) return false;
    this.last = { request, time };
    return true;
  }

  /** With gestures two taps mean "play", wherever they are: one counts when no other follows it. */
  private staysAlone(): Promise<boolean> {
    const now = performance.now();
    const isSecond = now - this.lastTapTime < doubleClickDelay;
    this.lastTapTime = isSecond ? -Infinity : now;
    if (isSecond) return Promise.resolve(false);
    // Not its click: on the same place that is taken for the echo of this one.
    const otherTap$ = fromEvent(window, 'pointerdown', { capture: true });
    return firstValueFrom(race(timer(doubleClickDelay).pipe(map(() => true)), merge(otherTap$, this.dropped).pipe(map(() => false))));
  }
}
