/*
 * Wraps the audio editor for a form whose panel is still to be made. A file reaches this component
 * through `takeFile`, which the editor gets as a function, and ends up with newly built content in
 * the two-way `audio` model. A deletion comes back as an event and empties that model. What the
 * editor shows is read from the same model, so no second copy has to be kept in step.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, model } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import { EditorAudioConfigComponent, type TakeSound } from '../../editing/audio-config/editor-audio-config.component';
import { createAudio } from '../../editing/content-kinds/audio/audio-kind';
import { LocalFiles } from '../../editing/media/local-files';
import type { ChosenSound } from '../creation/panel-template.service';

/** The sound of a new panel: chosen, recorded, spoken, or none. */
@Component({
  selector: 'frontend-audio',
  imports: [EditorAudioConfigComponent],
  template: `
    <h2>{{ title() }}</h2>
    <frontend-editor-audio-config
      customLabel="Datei"
      [content]="audio()?.content"
      [fileName]="audio()?.file?.name"
      [textToSpeak]="audio()?.content?.transcriptionData?.text ?? suggestion()"
      [isEditor]="false"
      [forwardDeletion]="true"
      [takeFile]="takeFile"
      (forwardedDeletion)="remove()"
    />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
      width: min(40rem, 100%);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioComponent {
  private readonly audioService = inject(AudioService);
  private readonly localFiles = inject(LocalFiles);

  readonly title = input.required<string>();
  /** To be spoken, unless people write another text. */
  readonly suggestion = input('');
  readonly audio = model<ChosenSound>();

  constructor() {
    // Nothing is left that could stop it.
    inject(DestroyRef).onDestroy(() => this.audioService.stopAudio());
  }

  /** A new sound is as loud as the one before. */
  protected readonly takeFile: TakeSound = (file, transcription) => {
    // Read before the model is replaced. Without a former sound it is 1; a former volume of 0
    // stays 0, since `??` steps in for null and undefined only.
    const volume = this.audio()?.content.volume ?? 1;
    // `volume` stands after the spread, so it wins over one that `createAudio` may have set.
    this.audio.set({ file, content: { ...createAudio(this.localFiles.addressOf(file), transcription), volume } });
  };

  protected remove(): void {
    void this.audioService.stopAudio();
    // With the model empty, the text to speak falls back to `suggestion`.
    this.audio.set(undefined);
  }
}
