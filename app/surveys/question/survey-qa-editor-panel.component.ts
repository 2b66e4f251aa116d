/*
 * Edits the content of a question or an answer through one of two editors: one for free text, one
 * for text with picture and sound. Both work on the same two-way content, and so does the media
 * container, which is present in either case and carries out the requests for sound, picture and
 * text that the editors emit. The parent gets new content through the model and is told of a
 * removal by an event. It can also ask whether media work is still running.
 */
import { ChangeDetectionStrategy, Component, type WritableSignal, computed, inject, input, model, output, viewChild } from '@angular/core';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { PendingSurveyFile } from '../../core/resources/surveys/pending-survey-file';
import { MediaAudioPlaybackService } from '../../editing/simple-contents/media-audio-playback.service';
import { MediaManagementContainerComponent } from '../../editing/simple-contents/media-management-container.component';
import { SimpleCommonContentPanelEditorComponent } from '../../editing/simple-contents/simple-common-content-panel-editor.component';
import { TextInputPanelEditorComponent } from '../../editing/simple-contents/text-input-panel-editor.component';
import type { PanelColor } from '../../model/board/panel-color';
import type { QuestionContent } from '../../model/contents/question-content';
import { PanelColorPresets } from '../../model/options/panel-color-presets';

/** A question of a survey, or one of its answers. */
@Component({
  selector: 'frontend-survey-qa-editor-panel',
  imports: [MediaManagementContainerComponent, SimpleCommonContentPanelEditorComponent, TextInputPanelEditorComponent],
  template: `
    @if (isFreeText()) {
      <dadez-ui-text-input-panel-editor
        [attr.aria-label]="label()"
        [color]="color()"
        [deletable]="deletable()"
        [isPlaying]="isPlaying()"
        [(content)]="content"
        (requestAudioChange)="media.onRequestAudioChange($event, content())"
        (requestRemoval)="remove.emit()"
        (requestTextAdd)="media.addText()"
      />
    } @else {
      <dadez-ui-simple-common-content-panel-editor
        [attr.aria-label]="label()"
        [color]="color()"
        [deletable]="deletable()"
        [imageBasePath]="imageBasePath"
        [isPlaying]="isPlaying()"
        [(content)]="content"
        (requestAudioChange)="media.onRequestAudioChange($event, content())"
        (requestPictureChange)="media.onRequestPictureChange($event)"
        (requestRemoval)="remove.emit()"
        (requestTextAdd)="media.addText()"
      />
    }
    <frontend-media-management-container #media offersMediaPool [identifier]="identifier()" [(content)]="content" [mediaInfo]="files()" />
  `,
  styles: `
    :host {
      display: grid;
      position: relative;
      min-width: 0;
      min-height: 0;
    }
    frontend-media-management-container {
      position: absolute;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyQaEditorPanelComponent {
  private readonly playback = inject(MediaAudioPlaybackService);
  /**
   * Exists only once the view has been created; reading it earlier throws. That holds for `isBusy`
   * and `soundInPlace` too, which go through it.
   */
  private readonly media = viewChild.required(MediaManagementContainerComponent);

  /**
   * Written from two sides, the visible editor and the media container, so each works on what the
   * other has left.
   */
  readonly content = model.required<QuestionContent>();
  /** Of the whole survey; the panel's own are listed under its identifier. */
  readonly files = input.required<WritableSignal<readonly PendingSurveyFile[]>>();
  /**
   * Tells the media container which of the survey's files belong to this panel, so it has to
   * differ between the panels of a survey.
   */
  readonly identifier = input.required<string>();
  /** For screen readers. */
  readonly label = input.required<string>();
  readonly deletable = input(true);
  /** Participants answer in their own words. */
  readonly isFreeText = input(false);
  readonly color = input<PanelColor>(PanelColorPresets.blue);
  /**
   * Only announces the wish: the panel itself removes nothing, and the owner of the list has to
   * act on it.
   */
  readonly remove = output<void>();

  /**
   * Lets the parent hold back its own confirmation while the container is still at work.
   */
  readonly isBusy = computed(() => this.media().isBusy());
  /**
   * Passes the content as it is at the time of the call, so a caller gets an answer for the latest
   * edit.
   */
  readonly soundInPlace = () => this.media().soundInPlace(this.content());
  protected readonly imageBasePath = inject(CoreHttpService).PictureUrl;
  /**
   * Compares by identity: a copy of the sound with equal values does not count as playing. The
   * first check is needed for content without sound, since two undefined values would be equal and
   * a silent panel would appear to play.
   */
  protected readonly isPlaying = computed(() => {
    const { audioContent } = this.content();
    return !!audioContent && this.playback.currentlyPlaying() === audioContent;
  });
}
