import { DestroyRef, Injectable, NgZone, computed, effect, inject, signal } from '@angular/core';
import { Subject, interval, map, switchMap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { AudioService } from '../../core/media/sound/audio.service';
import { ActivityService } from '../../core/session/activity/activity.service';
import { AudioStatus } from '../../model/options/audio-status';

/** Seconds without input until the next page comes by itself. */
const LIMIT = 10;
/** Milliseconds for which a result that is still to come holds the page: without a network it may take all night. */
const RESULT_PATIENCE = 60_000;

/** Goes on for people who have seen and heard their result, and do nothing more. */
@Injectable()
export class InactivityAdvance {
  private readonly zone = inject(NgZone);
  private readonly activity$ = inject(ActivityService).getUserActivity();
  private readonly audioService = inject(AudioService);
  private readonly dialogs = inject(Dialogs);

  private readonly isArmed = signal(false);
  readonly shouldInactivityBeChecked = this.isArmed.asReadonly();
  private readonly seconds = signal(0);
  /** Since the last input. Steps before the ring in the next button begins to fill don't matter to anybody. */
  readonly inactiveSeconds = computed(() => Math.max(this.seconds(), LIMIT / 2));

  /** The points are being told, which the audio player doesn't know of. */
  readonly isResultSpoken = signal(false);
  /** Somebody has been told that his result comes later. */
  readonly isResultAwaited = signal(false);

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
    let lastOccupied = 0;
    const secondsSince = (lastActivity: number) => {
      const isAwaited = this.isResultAwaited() && Date.now() - lastActivity < RESULT_PATIENCE;
      if (isAwaited || this.isOccupied()) lastOccupied = Date.now();
      return (Date.now() - Math.max(lastActivity, lastOccupied)) / 1000;
    };
    return this.activity$
      .pipe(switchMap((lastActivity) => interval(50).pipe(map(() => secondsSince(lastActivity)))))
      .subscribe((seconds) => {
        this.seconds.set(seconds);
        if (seconds <= LIMIT) return;
        this.disarm();
        this.zone.run(() => this.timeUp.next());
      });
  }

  /** Somebody looks at an answer, or listens. */
  private isOccupied(): boolean {
    return this.dialogs.isOpen() || this.isResultSpoken() || this.audioService.currentAudioStatus === AudioStatus.PLAYING;
  }
}
