/*
 * Holds InactivityAdvance back with one occupation after another on a fake clock, and lets it go
 * on only when the last has ended. Input is reported once, at the start, so the waiting afterwards
 * can only come from the occupations.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { AudioService } from '../../core/media/sound/audio.service';
import { ActivityService } from '../../core/session/activity/activity.service';
import { AudioStatus } from '../../model/options/audio-status';
import { InactivityAdvance } from './inactivity-advance';

describe('going on by itself after a result', () => {
  afterEach(() => vi.useRealTimers());

  it('waits until the answer that somebody looks at is closed, and everything has been said', () => {
    vi.useFakeTimers();
    const audio = { currentAudioStatus: AudioStatus.PLAYING };
    TestBed.configureTestingModule({
      providers: [
        InactivityAdvance,
        { provide: ActivityService, useValue: { getUserActivity: () => of(Date.now()) } },
        { provide: AudioService, useValue: audio },
      ],
    });
    const advance = TestBed.inject(InactivityAdvance);
    let hasAdvanced = false;
    advance.timeUp$.subscribe(() => (hasAdvanced = true));
    const closeAnswer = TestBed.inject(Dialogs).noteOpen();
    advance.arm();
    // The watch is started by an effect, which needs this tick to run after arm().
    TestBed.tick();

    const steps = [
      () => (audio.currentAudioStatus = AudioStatus.STOPPED),
      () => (closeAnswer(), advance.isResultSpoken.set(true)),
      () => advance.isResultSpoken.set(false),
    ];
    // Each hold lasts 30 seconds, three times the limit. Time counts from the last moment that was
    // occupied, here second 90, so the page goes on just after second 100.
    for (const end of steps) {
      vi.advanceTimersByTime(30_000);
      expect(hasAdvanced).toBe(false);
      end();
    }
    vi.advanceTimersByTime(11_000);
    expect(hasAdvanced).toBe(true);
  });
});
