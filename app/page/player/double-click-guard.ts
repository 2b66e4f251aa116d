import { DestroyRef, Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom, fromEvent, map, merge, race, timer } from 'rxjs';
import { SteadyTouch } from '../../core/platform/browser/steady-touch';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';

const doubleClickDelay = 300;

/** What somebody asks the pages for. */
type PageRequest = 'next' | 'previous' | 'first' | 'leave';

/** Lets two requests at once count as one: hands tremble and touch twice, and switches bounce. */
@Injectable()
export class DoubleClickGuard {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly touch = new SteadyTouch();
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
    return isTap && this.accessibilityService.isGestureControlled ? this.staysAlone() : this.touch.isMeant(request, touch);
  }

  /** The page has turned by itself: whoever presses in this moment wants that page to go, and not the next one, too. */
  pageHasTurned(): void {
    this.dropped.next();
    this.touch.isMeant('next');
  }

  /** With gestures two taps mean "play", wherever they are: one counts when no other follows it. */
  private staysAlone(): Promise<boolean> {
    const now = performance.now();
    const isSecond = now - this.lastTapTime < doubleClickDelay;
    this.lastTapTime = isSecond ? -Infinity : now;
    if (isSecond) return Promise.resolve(false);
    // Captured: the click may be on something that keeps it to itself.
    const otherClick$ = fromEvent(window, 'click', { capture: true });
    return firstValueFrom(race(timer(doubleClickDelay).pipe(map(() => true)), merge(otherClick$, this.dropped).pipe(map(() => false))));
  }
}
