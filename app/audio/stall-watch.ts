import { Injectable, NgZone, inject } from '@angular/core';
import { Observable } from 'rxjs';

/** Seconds without progress after which nobody waits any longer. */
const PATIENCE = 20;

/** What can be told of a film while it plays. */
export interface WatchedFilm {
  /** Whatever changes as the film gets on; absent while nothing is known of it. */
  position(): number | undefined;
  isPaused(): boolean;
}

/** Notices films that stand still: a terminal returns home only when nothing plays any more. */
@Injectable({ providedIn: 'root' })
export class StallWatch {
  private readonly zone = inject(NgZone);

  /** Delivers once, when the film hasn't got on for a while though nobody has paused it. */
  watch({ position, isPaused }: WatchedFilm): Observable<void> {
    return new Observable((subscriber) => {
      let last = position();
      let seconds = 0;
      const timer = this.zone.runOutsideAngular(() =>
        setInterval(() => {
          const current = position();
          seconds = isPaused() || current === undefined || current !== last ? 0 : seconds + 1;
          last = current;
          if (seconds < PATIENCE) return;
          clearInterval(timer);
          this.zone.run(() => subscriber.next());
        }, 1000),
      );
      return () => clearInterval(timer);
    });
  }
}
