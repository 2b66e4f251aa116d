import { ChangeDetectionStrategy, Component, ViewContainerRef, computed, inject, input, model, output } from '@angular/core';
import type { Observable } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { MediaPoolInsertService } from '../../core/media/files/media-pool-insert.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import { createSimpleContent } from '../../core/resources/surveys/survey-drafts';
import { MediaAudioPlaybackService } from '../../editing/simple-contents/media-audio-playback.service';
import { type NewSound, NewMediaService } from '../../editing/simple-contents/new-media.service';
import type { AudioRequest, NewAudioRequest, NewPictureRequest, PictureRequest } from '../../editing/simple-contents/requests';
import { SimpleCommonContentPanelEditorComponent } from '../../editing/simple-contents/simple-common-content-panel-editor.component';
import { TextInputPanelEditorComponent } from '../../editing/simple-contents/text-input-panel-editor.component';
import type { PanelColor } from '../../model/board/panel-color';
import type { QuestionContent } from '../../model/contents/question-content';
import type { TextContent } from '../../model/contents/text-content';
import { PanelColorPresets } from '../../model/options/panel-color-presets';

/** A question of a survey or one of its answers. It has files chosen, taken and spoken; its holder puts them into the content. */
@Component({
  selector: 'frontend-survey-qa-editor-panel',
  imports: [SimpleCommonContentPanelEditorComponent, TextInputPanelEditorComponent],
  template: `
    @if (isFreeText()) {
      <dadez-ui-text-input-panel-editor
        [attr.aria-label]="label()"
        [color]="color()"
        [deletable]="deletable()"
        [isPlaying]="isPlaying()"
        [(content)]="content"
        (requestAudioChange)="changeAudio($event)"
        (requestRemoval)="remove.emit()"
        (requestTextAdd)="addText()"
      />
    } @else {
      <dadez-ui-simple-common-content-panel-editor
        [attr.aria-label]="label()"
        [color]="color()"
        [deletable]="deletable()"
        [imageBasePath]="imageBasePath"
        [isPlaying]="isPlaying()"
        [(content)]="content"
        (requestAudioChange)="changeAudio($event)"
        (requestPictureChange)="changePicture($event)"
        (requestRemoval)="remove.emit()"
        (requestTextAdd)="addText()"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      min-width: 0;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyQaEditorPanelComponent {
  private readonly newMediaService = inject(NewMediaService);
  private readonly mediaPoolInsertService = inject(MediaPoolInsertService);
  private readonly playback = inject(MediaAudioPlaybackService);
  private readonly view = inject(ViewContainerRef);
  private readonly usesMediaPool = inject(UserSettingsService).get('UseMediaPoolForFileSelection') ?? false;

  readonly content = model.required<QuestionContent>();
  /** For screen readers. */
  readonly label = input.required<string>();
  readonly deletable = input(true);
  /** Participants answer in their own words. */
  readonly isFreeText = input(false);
  readonly color = input<PanelColor>(PanelColorPresets.blue);

  readonly newPicture = output<File>();
  readonly removePicture = output<void>();
  readonly newAudio = output<NewSound>();
  readonly removeAudio = output<void>();
  readonly newText = output<TextContent>();
  readonly remove = output<void>();

  protected readonly imageBasePath = inject(CoreHttpService).PictureUrl;
  protected readonly isPlaying = computed(() => {
    const { audioContent } = this.content();
    return !!audioContent && this.playback.currentlyPlaying() === audioContent;
  });

  private readonly pictures = action((request: NewPictureRequest) => this.pictureFor(request), {
    failure: 'Das Bild konnte nicht übernommen werden.',
    done: (picture) => this.newPicture.emit(picture),
  });
  private readonly sounds = action((request: NewAudioRequest) => this.soundFor(request), {
    failure: 'Die Audiodatei konnte nicht übernommen werden.',
    done: (sound) => this.newAudio.emit('file' in sound ? sound : { file: sound }),
  });
  /** A picture or a sound is on its way. */
  readonly isBusy = computed(() => this.pictures.isRunning() || this.sounds.isRunning());

  protected changePicture(request: PictureRequest): void {
    if (request === 'remove') this.removePicture.emit();
    else this.pictures.run(request);
  }

  protected changeAudio(request: AudioRequest): void {
    const { audioContent } = this.content();
    if (request === 'play') void this.playback.play(audioContent);
    else if (request === 'stop') void this.playback.stop(audioContent);
    else if (request === 'remove') {
      void this.playback.stop(audioContent);
      this.removeAudio.emit();
    } else this.sounds.run(request);
  }

  protected addText(): void {
    const { textContent } = createSimpleContent('Neuer Text');
    if (textContent) this.newText.emit(textContent);
  }

  private pictureFor(request: NewPictureRequest): Observable<File> {
    if (request === 'file' && this.usesMediaPool) return this.mediaPoolInsertService.getContent('picture');
    return this.newMediaService.getPicture(request, this.content(), this.view);
  }

  private soundFor(request: NewAudioRequest): Observable<NewSound | File> {
    if (request === 'file' && this.usesMediaPool) return this.mediaPoolInsertService.getContent('audio');
    return this.newMediaService.getSound(request, this.content(), this.view);
  }
}
