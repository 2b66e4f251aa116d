/*
 * Offers voice and speed, each behind a box that decides whether it is written. A control is
 * disabled while its box is empty, but its value stays and is shown. Choices and ticks both go
 * through setIn, which replaces the record in the model, and from there the parent hears of it.
 */
import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { SpeedSelectionComponent } from '../../../audio/speech/speed-selection.component';
import { VoiceSelectionComponent } from '../../../audio/speech/voice-selection.component';
import type { BulkVoice, BulkVoiceSwitches } from '../../../core/boards/bulk-changes';
import { setIn } from './changing-record';
import { OptionalSettingComponent } from './optional-setting.component';

/** Who speaks the texts of tiles and pages, and how fast. */
@Component({
  selector: 'frontend-mpe-audio-tab',
  imports: [OptionalSettingComponent, SpeedSelectionComponent, VoiceSelectionComponent],
  template: `
    <frontend-optional-setting label="Stimme anpassen" [isOn]="activateAudio().voice" (isOnChange)="switch('voice', $event)">
      <dadez-ui-voice-selection
        [disabled]="!activateAudio().voice"
        [selectedVoice]="audioSettings().voice"
        (selectedVoiceChange)="set('voice', $event)"
      />
    </frontend-optional-setting>
    <frontend-optional-setting label="Geschwindigkeit anpassen" [isOn]="activateAudio().speed" (isOnChange)="switch('speed', $event)">
      <dadez-ui-speed-selection [disabled]="!activateAudio().speed" [speed]="audioSettings().speed" (speedChange)="set('speed', $event)" />
    </frontend-optional-setting>
  `,
  styles: `
    dadez-ui-voice-selection,
    dadez-ui-speed-selection {
      flex: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultiPanelAudioTabComponent {
  /**
   * Replaced with each choice, never altered in place: the parent learns of a change only by a new
   * object.
   */
  readonly audioSettings = model.required<BulkVoice>();
  /**
   * Its keys match those of the values, so voice and speed each name both the value and its
   * switch.
   */
  readonly activateAudio = model.required<BulkVoiceSwitches>();

  /**
   * The type parameter ties the value to its key, so that a number can't be put in for the voice
   * by mistake.
   */
  protected set<Key extends keyof BulkVoice>(key: Key, value: BulkVoice[Key]): void {
    setIn(this.audioSettings, key, value);
  }

  /**
   * Only the switch changes. Unticking and ticking again brings back the voice chosen before.
   */
  protected switch(key: keyof BulkVoiceSwitches, isOn: boolean): void {
    setIn(this.activateAudio, key, isOn);
  }
}
