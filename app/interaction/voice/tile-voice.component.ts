/*
 * Carries out voice commands on a screen with tiles and shows as toasts what was understood. Both
 * arrive through subjects of the `SpeakingService`. Reading aloud, stopping and going back are
 * handed to the `InteractionService`, while opening takes its text from `openCommandText$` and
 * leaves the search to the `openByName` input, which a screen can replace.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { InteractionService } from '../interaction.service';
import { openByName } from './open-by-name';
import { SpeakingConfirmationDialogComponent } from './speaking-confirmation-dialog.component';
import { SpeakingService } from './speaking.service';
import { VoiceCommand, type VoiceCommandResult } from './voice-command';

/** Lets people steer a screen with tiles by voice. Only screens of those who do have it. */
@Component({
  selector: 'frontend-tile-voice',
  imports: [SpeakingConfirmationDialogComponent],
  template: '<frontend-speaking-confirmation-dialog />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TileVoiceComponent {
  private readonly interactionService = inject(InteractionService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly speakingService = inject(SpeakingService);
  private readonly toastService = inject(ToastService);

  /** Opens what a text names and tells whether there is such a thing, where that isn't as if somebody had touched it. */
  readonly openByName = input<(text: string) => Promise<boolean>>(async (text) => openByName(this.interactionService, text));

  constructor() {
    const { voiceCommand$, voiceCommandResult$ } = this.speakingService;
    voiceCommand$.pipe(takeUntilDestroyed()).subscribe((command) => this.follow(command));
    voiceCommandResult$.pipe(takeUntilDestroyed()).subscribe((result) => this.show(result));
  }

  /**
   * Commands without a case, such as `VolumeUp`, do nothing here.
   */
  private follow(command: VoiceCommand): void {
    switch (command) {
      case VoiceCommand.ReadAll:
        void this.interactionService.startGridScan('Alle Tasten werden vorgelesen.');
        break;
      case VoiceCommand.Stop:
        this.interactionService.stopGridScan();
        break;
      case VoiceCommand.MoveBack:
        this.interactionService.endScan();
        this.interactionService.moveBack$.next();
        break;
      case VoiceCommand.Open:
        // The subject already holds the text of this very command, because `VoiceControl` sets it
        // before it forwards `Open`.
        void this.tryToOpen(this.speakingService.openCommandText$.value ?? '');
    }
  }

  /**
   * `VoiceControl` sends no result for `Open`, since only the screen finds out whether the thing
   * exists. So a failure is reported from here, in the same way as an unknown command, and a
   * success shows no toast.
   */
  private async tryToOpen(text: string): Promise<void> {
    if (await this.openByName()(text)) return;
    this.show({ detectedCommand: VoiceCommand.Unknown, recognizedText: text });
    void this.interactionService.playSound('Befehl nicht erkannt');
  }

  private show({ detectedCommand, recognizedText }: VoiceCommandResult): void {
    if (!this.accessibilityService.getIsActive()) return;
    const title = 'Ergebnis der Spracherkennung:';
    // Only commands with an entry in `problems` have a text here; the others become a plain
    // notice.
    const problem = problems.get(detectedCommand);
    if (problem) this.toastService.warn(problem, `${title}\n${recognizedText}`, 4000);
    else this.toastService.info(title, recognizedText, 4000);
  }
}

/**
 * Standing below the class does no harm: the map is read when a result arrives, long after the
 * module was evaluated.
 */
const problems = new Map([
  [VoiceCommand.ActivationWordNotProvided, 'Aktivierungswort fehlt'],
  [VoiceCommand.Unknown, 'Befehl nicht erkannt'],
]);
