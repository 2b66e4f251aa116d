import { ChangeDetectionStrategy, Component, DestroyRef, ViewContainerRef, computed, inject, model } from '@angular/core';
import { action } from '../../core/dialogs/action';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { createSimpleContent } from '../../core/resources/surveys/survey-drafts';
import type { QuestionContent } from '../../model/contents/question-content';
import { ScalingMode } from '../../model/options/scaling-mode';
import { type NewSound, NewMediaService } from '../../editing/simple-contents/new-media.service';
import type { AudioRequest, NewAudioRequest, NewPictureRequest, PictureRequest } from '../../editing/simple-contents/requests';
import { SimpleCommonContentPanelEditorComponent } from '../../editing/simple-contents/simple-common-content-panel-editor.component';

/** Those that aren't stored yet. The content names them by their local addresses. */
export interface PanelFiles {
  audio?: File;
  picture?: File;
}

/** The picture, the text and the sound that show a learning path on boards. */
@Component({
  selector: 'learningpath-learning-path-panel-editor',
  imports: [SimpleCommonContentPanelEditorComponent],
  template: `
    <dadez-ui-simple-common-content-panel-editor
      aria-label="Taste des Lernpfads"
      [(content)]="content"
      [deletable]="false"
      [imageBasePath]="imageBasePath"
      [isPlaying]="isPlaying()"
      (requestAudioChange)="changeAudio($event)"
      (requestPictureChange)="changePicture($event)"
      (requestTextAdd)="addText()"
    />
  `,
  styles: `
    :host,
    dadez-ui-simple-common-content-panel-editor {
      display: block;
      height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathPanelEditorComponent {
  private readonly audio = inject(LearningPathBridge).audio;
  private readonly newMediaService = inject(NewMediaService);
  private readonly view = inject(ViewContainerRef);

  readonly content = model.required<QuestionContent>();
  readonly files = model.required<PanelFiles>();

  protected readonly imageBasePath = inject(CoreHttpService).PictureUrl;
  protected readonly isPlaying = computed(() => {
    const { audioContent } = this.content();
    return !!audioContent && this.audio.currentlyPlaying() === audioContent;
  });

  private readonly newPicture = action(
    (request: NewPictureRequest) => this.newMediaService.getPicture(request, this.content(), this.view, this.files().picture?.name),
    { failure: 'Das Bild konnte nicht übernommen werden.', done: (file) => this.setPicture(file) },
  );
  private readonly newSound = action(
    (request: NewAudioRequest) =>
      this.newMediaService.getSound(request, this.content(), this.view, this.content().audioContent?.transcriptionData?.text),
    {
      failure: 'Die Audiodatei konnte nicht übernommen werden.',
      done: (sound) => this.setAudio(sound),
    },
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.audio.stop(this.content().audioContent);
      this.release(this.content().pictureContent?.filePath);
      this.release(this.content().audioContent?.file);
    });
  }

  protected changePicture(request: PictureRequest): void {
    if (request === 'remove') this.setPicture(undefined);
    else this.newPicture.run(request);
  }

  protected changeAudio(request: AudioRequest): void {
    const { audioContent } = this.content();
    if (request === 'play') this.audio.play(audioContent);
    else if (request === 'stop') this.audio.stop(audioContent);
    else if (request === 'remove') this.setAudio(undefined);
    else this.newSound.run(request);
  }

  protected addText(): void {
    this.content.update((content) => ({ ...content, textContent: createSimpleContent('Neuer Text').textContent }));
  }

  private setPicture(picture: File | undefined): void {
    const former = this.content().pictureContent;
    const style = former?.style ?? { scaleType: ScalingMode.ScaleToFit, size: 100 };
    const pictureContent = picture && { filePath: URL.createObjectURL(picture), style };
    this.files.update((files) => ({ ...files, picture }));
    this.content.update((content) => ({ ...content, pictureContent }));
    this.release(former?.filePath);
  }

  private setAudio(sound: NewSound | undefined): void {
    const former = this.content().audioContent;
    this.audio.stop(former);
    const audioContent = sound && {
      file: URL.createObjectURL(sound.file),
      startsAt: 0,
      volume: 1,
      transcriptionData: sound.transcriptionData,
    };
    this.files.update((files) => ({ ...files, audio: sound?.file }));
    this.content.update((content) => ({ ...content, audioContent }));
    this.release(former?.file);
  }

  private release(address: string | undefined): void {
    if (address?.startsWith('blob:')) URL.revokeObjectURL(address);
  }
}
