/*
 * Connects speech recognition with the board. Two streams of the speaking service are followed
 * independently of each other: commands lead to reading aloud, stopping or navigation, while
 * results only become toasts that tell people what was understood. Both subscriptions end with the
 * injector that created the service.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';
import { AccessibilityService } from '../../core/accessibility/accessibility.service';
import { ToastService } from '../../core/toast/toast.service';
import { InteractionService } from '../interaction/interaction.service';
import { SpeakingService } from '../voice/speaking.service';
import { VoiceCommand, type VoiceCommandResult } from '../voice/voice-command';
import { BoardNavigation } from './board-navigation';

/** Milliseconds for which people see what was understood. */
const RESULT_LIFE = 4000;

/** Carries out what people say to a board. */
@Injectable()
export class VoiceCommands {
  private readonly speakingService = inject(SpeakingService);
  private readonly interactionService = inject(InteractionService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly boardNavigation = inject(BoardNavigation);
  private readonly toastService = inject(ToastService);

  constructor() {
    this.speakingService.voiceCommand$.pipe(takeUntilDestroyed()).subscribe((command) => this.execute(command));
    // Activity is asked for anew with each result, so switching accessibility on or off takes
    // effect without a new subscription.
    this.speakingService.voiceCommandResult$
      .pipe(
        filter(() => this.accessibilityService.getIsActive()),
        takeUntilDestroyed(),
      )
      .subscribe((result) => this.showResult(result));
  }

  /** "Homepage" never gets here: who understands it goes home at once. */
  private execute(command: VoiceCommand): void {
    // A command without a case here has no effect.
    switch (command) {
      case VoiceCommand.ReadAll:
        void this.interactionService.startGridScan('Alle Tasten werden vorgelesen.');
        break;
      case VoiceCommand.MoveBack:
        // The scan is stopped before the board is left.
        this.interactionService.stopGridScan(false);
        this.boardNavigation.navigateBack();
        break;
      case VoiceCommand.Stop:
        this.interactionService.stopGridScan();
        break;
      case VoiceCommand.Open: {
        // The command itself carries no name. The text is read at this moment, so it must have
        // been set before the command was sent; with an empty one nothing is opened.
        const text = this.speakingService.openCommandText$.value;
        if (text) this.boardNavigation.tryToOpenPanelByName(text);
      }
    }
  }

  private showResult({ detectedCommand, recognizedText }: VoiceCommandResult): void {
    // Each result that gets here starts the timer, also one that was not understood.
    this.accessibilityService.startAccessibilityDisableTimer();
    const heading = 'Ergebnis der Spracherkennung:';
    // The warnings need their title for what went wrong, so the heading moves into the text, on a
    // line above the recognized words. The plain result has it as its title.
    const detail = `${heading}\n${recognizedText}`;
    if (detectedCommand === VoiceCommand.ActivationWordNotProvided) {
      this.toastService.warn('Aktivierungswort fehlt', detail, RESULT_LIFE);
    } else if (detectedCommand === VoiceCommand.Unknown) {
      this.toastService.warn('Befehl nicht erkannt', detail, RESULT_LIFE);
    } else {
      this.toastService.info(heading, recognizedText, RESULT_LIFE);
    }
  }
}
