import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal, viewChild } from '@angular/core';
import { Subject } from 'rxjs';
import type { Action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import type { SpokenText } from '../../core/media/sound/spoken-text';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { TtsComponent } from './tts.component';

/** What the dialog begins with: as a rule the settings of the present sound, as far as it has any. */
export interface SpeechDialogData {
  text?: string;
  voice?: string;
  speed?: number;
  /** Of a panel's own sound: it may speak the panel's name. `isChosen` says that it does. */
  panelName?: { isChosen: boolean };
}

/** Makes a sound file of a text. */
@Component({
  selector: 'frontend-tts-dialog',
  imports: [DialogFrameComponent, TtsComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" withIcons [confirmDisabled]="!isValid()" [action]="apply">
      <frontend-tts
        [panelMode]="!!data.panelName"
        [apply$]="apply$"
        [stop$]="stop$"
        [initialTranscription]="data.text"
        [initialVoice]="data.voice"
        [initialSpeed]="data.speed"
        [initialPanelNameTranscription]="!!data.panelName?.isChosen"
        (hasValidData)="isValid.set($event)"
        (ttsAudioApplied)="dialog.close($event)"
      />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TtsDialogComponent {
  protected readonly dialog = injectDialog<SpeechDialogData | undefined, SpokenText>();
  protected readonly data = this.dialog.data ?? {};
  protected readonly isValid = signal(false);
  protected readonly apply$ = new Subject<void>();
  protected readonly stop$ = new Subject<void>();
  private readonly editor = viewChild(TtsComponent);
  protected readonly apply: Action = {
    run: () => this.apply$.next(),
    isRunning: computed(() => !!this.editor()?.isApplying()),
  };

  constructor() {
    protectChanges(() => !!this.editor()?.hasChanges());
    inject(DestroyRef).onDestroy(() => this.stop$.next());
  }
}
