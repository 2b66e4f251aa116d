import { ChangeDetectionStrategy, Component, ViewContainerRef, inject, input, model } from '@angular/core';
import { action } from '../../core/dialogs/action';
import type { QuestionContent } from '../../model/contents/question-content';
import type { QuestionFile } from './question-file';
import { MediaAudioPlaybackService } from './media-audio-playback.service';
import { MediaContentService } from './media-content.service';
import { NewMediaService } from './new-media.service';
import type { AudioRequest, NewAudioRequest, NewPictureRequest, PictureRequest } from './requests';

/** Does what a panel asks for. Nothing is to be seen of it but the dialogs that it opens. */
@Component({
  selector: 'frontend-media-management-container',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediaManagementContainerComponent {
  private readonly mediaContentService = inject(MediaContentService);
  private readonly mediaAudioPlaybackService = inject(MediaAudioPlaybackService);
  private readonly newMediaService = inject(NewMediaService);
  private readonly view = inject(ViewContainerRef);

  /** Of the panel. */
  readonly content = model.required<QuestionContent>();
  /** Of all panels that are saved together. */
  readonly mediaInfo = model.required<readonly QuestionFile[]>();
  /** Names the panel in the list of files. */
  readonly identifier = input.required<string>();

  private readonly newPicture = action(
    (request: NewPictureRequest) => this.newMediaService.getPicture(request, this.content(), this.view),
    {
      failure: 'Das Bild konnte nicht übernommen werden.',
      done: (file) => this.mediaContentService.addPicture(file, this.identifier(), this.content, this.mediaInfo),
    },
  );
  private readonly newSound = action((request: NewAudioRequest) => this.newMediaService.getSound(request, this.content(), this.view), {
    failure: 'Die Audiodatei konnte nicht übernommen werden.',
    done: ({ file, transcriptionData }) =>
      this.mediaContentService.addAudio(file, transcriptionData, this.identifier(), this.content, this.mediaInfo),
  });

  addText(): void {
    this.mediaContentService.addText(this.content);
  }

  onRequestPictureChange(request: PictureRequest): void {
    if (request !== 'remove') this.newPicture.run(request);
    else if (this.content().pictureContent) this.mediaContentService.removePicture(this.identifier(), this.content, this.mediaInfo);
  }

  onRequestAudioChange(request: AudioRequest): void {
    const { audioContent } = this.content();
    if (request === 'play') void this.mediaAudioPlaybackService.play(audioContent);
    else if (request === 'stop') void this.mediaAudioPlaybackService.stop(audioContent);
    else if (request !== 'remove') this.newSound.run(request);
    else if (audioContent) {
      void this.mediaAudioPlaybackService.stop(audioContent);
      this.mediaContentService.removeAudio(this.identifier(), this.content, this.mediaInfo);
    }
  }
}
