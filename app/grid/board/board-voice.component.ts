/*
 * Carries out spoken commands on the board and reports what was recognised. Both come as separate
 * streams from SpeakingService: `follow` passes commands on to the scan or to BoardNavigation,
 * while `show` only displays a message and changes nothing on the board. The component itself
 * renders just the confirmation dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { InteractionService } from '../../interaction/interaction.service';
import { SpeakingConfirmationDialogComponent } from '../../interaction/voice/speaking-confirmation-dialog.component';
import { SpeakingService } from '../../interaction/voice/speaking.service';
import { VoiceCommand, type VoiceCommandResult } from '../../interaction/voice/voice-command';
import { BoardNavigation } from './board-navigation';

/** Lets people steer the board by voice. Only boards of those who do have it. */
@Component({
  selector: 'frontend-board-voice',
  imports: [SpeakingConfirmationDialogComponent],
  template: '<frontend-speaking-confirmation-dialog />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoardVoiceComponent {
  private readonly boardNavigation = inject(BoardNavigation);
  private readonly interactionService = inject(InteractionService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly speakingService = inject(SpeakingService);
  private readonly toastService = inject(ToastService);

  /**
   * Without an argument `takeUntilDestroyed` needs an injection context, so these calls must stay
   * in the constructor; in a later method they would throw.
   */
  constructor() {
    const { voiceCommand$, voiceCommandResult$ } = this.speakingService;
    voiceCommand$.pipe(takeUntilDestroyed()).subscribe((command) => this.follow(command));
    voiceCommandResult$.pipe(takeUntilDestroyed()).subscribe((result) => this.show(result));
  }

  private follow(command: VoiceCommand): void {
    // Commands without a case, such as Unknown, leave the board as it is; `show` has the words for
    // them.
    switch (command) {
      case VoiceCommand.ReadAll:
        void this.interactionService.startGridScan('Alle Tasten werden vorgelesen.');
        break;
      case VoiceCommand.Stop:
        this.interactionService.stopGridScan();
        break;
      case VoiceCommand.MoveBack:
        // The scan ends before the way back begins, so that it doesn't run on while the board is
        // being left.
        this.interactionService.endScan();
        this.boardNavigation.navigateBack();
        break;
      case VoiceCommand.Open: {
        // Read at the moment of the command, so the text has to be in place before Open is
        // emitted. A sentence without a tile's name, such as "Robo, öffne", is passed on too:
        // during a scan it opens the tile being read.
        const text = this.speakingService.openCommandText$.value;
        if (text) this.boardNavigation.tryToOpenPanelByName(text);
      }
    }
  }

  private show({ detectedCommand, recognizedText }: VoiceCommandResult): void {
    // This holds back the messages only; commands are followed either way.
    if (!this.accessibilityService.getIsActive()) return;
    const title = 'Ergebnis der Spracherkennung:';
    // Undefined for commands that have no entry in the map, which then get the plain info message.
    const problem = problems.get(detectedCommand);
    if (problem) this.toastService.warn(problem, `${title}\n${recognizedText}`, 4000);
    else this.toastService.info(title, recognizedText, 4000);
  }
}

/**
 * Can stand below the class because it is read only when a result arrives, after the module has
 * been evaluated.
 */
const problems = new Map([
  [VoiceCommand.ActivationWordNotProvided, 'Aktivierungswort fehlt'],
  [VoiceCommand.Unknown, 'Befehl nicht erkannt'],
]);
