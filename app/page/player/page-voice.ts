/*
 * Carries out spoken commands on the pages and offers the recognised text for display for four
 * seconds. Commands arrive as a stream and are passed on to the steps, the exit, the playback or
 * the volume. The volume is handled in steps of ten, worked out anew from the base volume each
 * time, so no second copy has to be kept in line.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { filter, map, startWith, switchMap, timer } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { VolumeService } from '../../core/media/sound/volume.service';
import { InteractionService } from '../../interaction/interaction.service';
import { openByName } from '../../interaction/voice/open-by-name';
import { SpeakingService } from '../../interaction/voice/speaking.service';
import { VoiceCommand } from '../../interaction/voice/voice-command';
import { PageExit } from './page-exit';
import { PageSteps } from './page-steps';
import { PlaybackControl } from './playback-control';

/** Milliseconds for which a recognised text is shown. */
const SHOWN_FOR = 4000;

/** Turns pages and plays them for people who say what they want. */
@Injectable()
export class PageVoice {
  private readonly pageSteps = inject(PageSteps);
  private readonly pageExit = inject(PageExit);
  private readonly playbackControl = inject(PlaybackControl);
  /**
   * Has to stand above recognisedText, whose initialiser reads displayText$ from it at once.
   */
  private readonly speakingService = inject(SpeakingService);
  private readonly interactionService = inject(InteractionService);
  private readonly volumeService = inject(VolumeService);
  private readonly accessibilityService = inject(AccessibilityService);

  /** What was understood last, for a moment. */
  readonly recognisedText = toSignal(
    this.speakingService.displayText$.pipe(
      filter((text) => !!text && this.accessibilityService.getIsActive()),
      switchMap((text) =>
        timer(SHOWN_FOR).pipe(
          map(() => ''),
          startWith(text),
        ),
      ),
    ),
    { initialValue: '' },
  );

  constructor() {
    this.speakingService.voiceCommand$.pipe(takeUntilDestroyed()).subscribe((command) => this.obey(command));
    this.accessibilityService.isActive$
      .pipe(filter(Boolean), takeUntilDestroyed())
      .subscribe(() => this.accessibilityService.startAccessibilityDisableTimer());
  }

  private obey(command: VoiceCommand): void {
    switch (command) {
      case VoiceCommand.MoveBack:
        // Where no step back is left, as on the first page, the same command leaves the pages.
        return void (this.pageSteps.canStepBack() ? this.pageSteps.previousContent() : this.pageExit.navigateBackToGrid());
      case VoiceCommand.Open:
        if (!openByName(this.interactionService, this.speakingService.openCommandText$.value ?? '')) {
          void this.interactionService.playSound('Befehl nicht erkannt');
        }
        return;
      case VoiceCommand.NextPage:
        // Without an event, but still through the double click check, and a missing answer is
        // asked for as after a press.
        return void this.pageSteps.nextContent();
      case VoiceCommand.VolumeUp:
        return this.setVolumeStep(this.volumeStep + 1);
      case VoiceCommand.VolumeDown:
        // While muted, only this command is ignored; louder and a spoken number still change the
        // base volume.
        return this.volumeService.isMuted ? undefined : this.setVolumeStep(this.volumeStep - 1);
      case VoiceCommand.VolumeByNumber:
        // Without a number the current step is set again, which rounds the volume: 47 becomes 50.
        return this.setVolumeStep(this.speakingService.desiredVolume$.value ?? this.volumeStep);
      case VoiceCommand.VideoStart:
        return this.playbackControl.start();
      case VoiceCommand.VideoPause:
      case VoiceCommand.Stop:
        return this.playbackControl.pause();
    }
  }

  /** 0 to 10. */
  private get volumeStep(): number {
    // Rounding comes before the step is added: from 34, which is step 3, louder leads to 40 and
    // quieter to 20.
    return Math.round(this.volumeService.baseVolume / 10);
  }

  private setVolumeStep(step: number): void {
    // Steps past either end stop there: 12 gives 100, and -1 gives 0.
    this.volumeService.baseVolume = Math.min(Math.max(step, 0), 10) * 10;
  }
}
