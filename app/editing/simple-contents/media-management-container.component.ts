import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  type WritableSignal,
  booleanAttribute,
  computed,
  inject,
  input,
  model,
} from '@angular/core';
import { type Observable, map, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { MediaPoolInsertService } from '../../core/media/files/media-pool-insert.service';
import { type SoundInPlace, wordsOf } from '../../core/media/sound/speech-renewal';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import type { TranscriptionData } from '../../model/contents/audio-content';
import type { QuestionContent } from '../../model/contents/question-content';
import type { TextContent } from '../../model/contents/text-content';
import type { QuestionFile } from './question-file';
import { MediaAudioPlaybackService } from './media-audio-playback.service';
import { MediaContentService } from './media-content.service';
import { type NewAudioRequest, type NewPictureRequest, type NewSound, NewMediaService } from '../media/new-media.service';
import { injectRemoval } from './removal';
import type { AudioRequest, PictureRequest } from './requests';
import { PictureService } from '../../core/media/pictures/picture.service';

/** Does what a panel asks for. Nothing is to be seen of it but the dialogs that it opens. */
@Component({
  selector: 'frontend-media-management-container',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediaManagementContainerComponent implements OnInit {
  private readonly mediaContentService = inject(MediaContentService);
  private readonly mediaAudioPlaybackService = inject(MediaAudioPlaybackService);
  private readonly newMediaService = inject(NewMediaService);
  private readonly mediaPoolInsertService = inject(MediaPoolInsertService);
  private readonly pictureService = inject(PictureService);
  private readonly userSettingsService = inject(UserSettingsService);
  private readonly removal = injectRemoval();

  /** Of the panel. */
  readonly content = model.required<QuestionContent>();
  /** Of all panels that are saved together. The list itself, since several panels may get a file before any is drawn anew. */
  readonly mediaInfo = input.required<WritableSignal<readonly QuestionFile[]>>();
  /** Names the panel in the list of files. */
  readonly identifier = input.required<string>();
  /** Whoever prefers the media pool chooses files there. */
  readonly offersMediaPool = input(false, { transform: booleanAttribute });

  private readonly newPicture = action(
    (request: NewPictureRequest) => {
      const isNew = ({ type, targetIdentifier }: QuestionFile) => type === 'picture' && targetIdentifier === this.identifier();
      const name = this.mediaInfo()().find(isNew)?.file.name;
      if (this.asksMediaPool(request)) {
        return this.mediaPoolInsertService.getContent('picture').pipe(switchMap((file) => this.pictureService.shownByAll(file)));
      }
      return this.newMediaService.getPicture(request, { file: this.content().pictureContent?.filePath, name });
    },
    {
      failure: 'Das Bild konnte nicht übernommen werden.',
      done: (file) => this.mediaContentService.addPicture(file, this.identifier(), this.content, this.mediaInfo()),
    },
  );
  private readonly newSound = action((request: NewAudioRequest, content: QuestionContent) => this.makeSound(request, content), {
    failure: 'Die Audiodatei konnte nicht übernommen werden.',
    done: ({ file, transcriptionData }) => this.takeSound(file, transcriptionData, this.content().textContent),
  });

  /** A picture or a sound is on its way, and would get lost if the panel were saved now. */
  readonly isBusy = computed(() => this.newPicture.isRunning() || this.newSound.isRunning());

  /** As it was when the sound came. */
  private formerText?: TextContent;

  ngOnInit(): void {
    this.formerText = this.content().textContent;
  }

  /**
   * To be spoken anew when the panel is saved with another text.
   * @param content the panel's: what was written a moment ago may not have arrived here
   */
  soundInPlace({ audioContent, textContent }: QuestionContent): SoundInPlace {
    return {
      sound: audioContent,
      texts: [[this.formerText?.text ?? '', textContent?.text ?? '']],
      take: (speech, transcription) => this.takeSound(speech, transcription, textContent),
    };
  }

  addText(): void {
    this.mediaContentService.addText(this.content);
  }

  onRequestPictureChange(request: PictureRequest): void {
    if (request !== 'remove') return this.newPicture.run(request);
    this.removal(!!this.content().pictureContent, () =>
      this.mediaContentService.removePicture(this.identifier(), this.content, this.mediaInfo()),
    );
  }

  /** @param content see `soundInPlace` */
  onRequestAudioChange(request: AudioRequest, content: QuestionContent): void {
    const { audioContent } = content;
    if (request === 'play') void this.mediaAudioPlaybackService.play(audioContent);
    else if (request === 'stop') void this.mediaAudioPlaybackService.stop(audioContent);
    else if (request !== 'remove') this.newSound.run(request, content);
    else if (audioContent) {
      void this.mediaAudioPlaybackService.stop(audioContent);
      this.removal(true, () => this.mediaContentService.removeAudio(this.identifier(), this.content, this.mediaInfo()));
    }
  }

  /** Begins with what is heard already, or else with what can be read. */
  private makeSound(request: NewAudioRequest, content: QuestionContent): Observable<NewSound> {
    if (this.asksMediaPool(request)) return this.mediaPoolInsertService.getContent('audio').pipe(map((file) => ({ file })));
    const text = wordsOf(this.soundInPlace(content)) ?? content.textContent?.text;
    return this.newMediaService.getSound(request, { sound: content.audioContent, text });
  }

  private takeSound(file: File, transcription: TranscriptionData | undefined, text: TextContent | undefined): void {
    this.mediaContentService.addAudio(file, transcription, this.identifier(), this.content, this.mediaInfo());
    this.formerText = text;
  }

  private asksMediaPool(request: NewAudioRequest | NewPictureRequest): boolean {
    return request === 'file' && this.offersMediaPool() && !!this.userSettingsService.get('UseMediaPoolForFileSelection');
  }
}
