import { DestroyRef, Injectable, NgZone, computed, effect, inject, signal } from '@angular/core';
import { Subject, interval, map, switchMap } from 'rxjs';
import { ActivityService } from '../../core/session/activity/activity.service';

/** Seconds without input until the next page comes by itself. */
const LIMIT = 10;

/** Goes on for people who have seen their result and do nothing more. */
@Injectable()
export class InactivityAdvance {
  private readonly zone = inject(NgZone);
  private readonly activity$ = inject(ActivityService).getUserActivity();

  private readonly isArmed = signal(false);
  readonly shouldInactivityBeChecked = this.isArmed.asReadonly();
  private readonly seconds = signal(0);
  /** Since the last input. Steps before the ring in the next button begins to fill don't matter to anybody. */
  readonly inactiveSeconds = computed(() => Math.max(this.seconds(), LIMIT / 2));

  private readonly timeUp = new Subject<void>();
  readonly timeUp$ = this.timeUp.asObservable();

  constructor() {
    effect((onCleanup) => {
      if (!this.isArmed()) return;
      const watching = this.zone.runOutsideAngular(() => this.watch());
      onCleanup(() => watching.unsubscribe());
    });
    inject(DestroyRef).onDestroy(() => this.timeUp.complete());
  }

  arm(): void {
    this.seconds.set(0);
    this.isArmed.set(true);
  }

  disarm(): void {
    this.isArmed.set(false);
  }

  private watch() {
    return this.activity$
      .pipe(switchMap((lastActivity) => interval(50).pipe(map(() => (Date.now() - lastActivity) / 1000))))
      .subscribe((seconds) => {
        this.seconds.set(seconds);
        if (seconds <= LIMIT) return;
        this.disarm();
        this.zone.run(() => this.timeUp.next());
      });
  }
}
