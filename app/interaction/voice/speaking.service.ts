import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { BehaviorSubject, EMPTY, type Observable, Subject, catchError, switchMap } from 'rxjs';
import { lazyInstance } from '../../core/platform/lazy-instance';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import type { VoiceCommand, VoiceCommandResult } from './voice-command';

/**
 * What people say to the terminal, for the screens that act on it. Only where somebody uses the voice control is it
 * loaded and the microphone opened; the first screen that asks for this service begins with it.
 */
@Injectable({ providedIn: 'root' })
export class SpeakingService {
  /** The commands that the screens carry out. */
  readonly voiceCommand$ = new Subject<VoiceCommand>();
  /** What was understood, to be shown. */
  readonly voiceCommandResult$ = new Subject<VoiceCommandResult>();
  /** Every recognised text, also an empty one. */
  readonly displayText$ = new Subject<string>();
  /** The text of the last `Open`, which names the tile to open. */
  readonly openCommandText$ = new BehaviorSubject<string | undefined>(undefined);
  /** The number of the last `VolumeByNumber`, 0 to 10. */
  readonly desiredVolume$ = new BehaviorSubject<number | undefined>(undefined);
  /** The question that waits for a yes or no; screens show it in the `SpeakingConfirmationDialogComponent`. */
  readonly currentMessage$ = new BehaviorSubject<string | undefined>(undefined);
  /** Answers, spoken or touched. */
  readonly confirmation$ = new Subject<boolean>();

  constructor() {
    const control$ = lazyInstance(() => import('./voice-control').then((m) => m.VoiceControl));
    const listening$ = control$.pipe(switchMap((control) => control.listen()));
    // Staff may switch it on or off for a terminal, which runs for weeks.
    toObservable(inject(AccessibilityService).hasVoiceControl)
      .pipe(
        switchMap((isWanted) => (isWanted ? listening$.pipe(catchError(logged)) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe();
  }
}

function logged(error: unknown): Observable<never> {
  console.error(error);
  return EMPTY;
}
