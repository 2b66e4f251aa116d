/*
 * Offers the acoustic feedback switch and, while that is on, the choice of voice and speed. It
 * stores nothing itself: values come in with the user, and changes go out as partial settings for
 * the parent to merge.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { type TtsSettings, TtsConfigurationComponent } from '../../audio/speech/tts-configuration.component';
import type { UserDetails } from '../../model/users/user-details';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';

/**
 * Partial because the switch sends acousticFeedback alone, while voice and speed travel together.
 */
type SpeechSettings = Partial<Pick<UserDetails, 'acousticFeedback' | 'ttsVoice' | 'ttsSpeed'>>;

/** How a participant is spoken to. */
@Component({
  selector: 'frontend-edit-student-tts-options-dialog',
  imports: [SwitchRowComponent, TtsConfigurationComponent],
  template: `
    <frontend-switch-row
      label="Akustisches Feedback bei Tests"
      [checked]="user().acousticFeedback"
      (checkedChange)="changed.emit({ acousticFeedback: $event })"
    />
    @if (user().acousticFeedback) {
      <frontend-tts-configuration
        [startingVoice]="user().ttsVoice"
        [startingSpeed]="user().ttsSpeed"
        (settings$)="onSettingsChanged($event)"
      />
    }
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditStudentTtsOptionsDialogComponent {
  readonly user = input.required<UserDetails>();
  readonly changed = output<SpeechSettings>();

  /** Also tells what it begins with. */
  protected onSettingsChanged({ selectedVoice: ttsVoice, speed: ttsSpeed }: TtsSettings): void {
    // The configuration reports its starting values too. With a stored speed of 1, a first report
    // of the same voice and 1 emits nothing; a later 1.5 emits both fields. Without the
    // comparison, merely showing the settings would count as a change.
    const { ttsVoice: voice, ttsSpeed: speed } = this.user();
    if (ttsVoice !== voice || ttsSpeed !== speed) this.changed.emit({ ttsVoice, ttsSpeed });
  }
}
