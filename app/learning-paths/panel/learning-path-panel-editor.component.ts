/*
 * Joins the tile editor with the container that manages its media. Both are bound to the same
 * content, so a change made by one reaches the other and the parent. The editor only asks for a
 * new sound, picture or text; the container handles these requests and puts new files into the
 * list. The parent asks this component whether media are busy and for the sound in place before it
 * saves.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, model, viewChild } from '@angular/core';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { MediaAudioPlaybackService } from '../../editing/simple-contents/media-audio-playback.service';
import { MediaManagementContainerComponent } from '../../editing/simple-contents/media-management-container.component';
import type { QuestionFile } from '../../editing/simple-contents/question-file';
import { SimpleCommonContentPanelEditorComponent } from '../../editing/simple-contents/simple-common-content-panel-editor.component';
import type { QuestionContent } from '../../model/contents/question-content';

/** The picture, the text and the sound that show a learning path on boards. */
@Component({
  selector: 'learningpath-learning-path-panel-editor',
  imports: [MediaManagementContainerComponent, SimpleCommonContentPanelEditorComponent],
  template: `
    <dadez-ui-simple-common-content-panel-editor
      aria-label="Taste des Lernpfads"
      [(content)]="content"
      [deletable]="false"
      [imageBasePath]="imageBasePath"
      [isPlaying]="isPlaying()"
      (requestAudioChange)="holder.onRequestAudioChange($event, content())"
      (requestPictureChange)="holder.onRequestPictureChange($event)"
      (requestTextAdd)="holder.addText()"
    />
    <frontend-media-management-container #holder identifier="panel" [(content)]="content" [mediaInfo]="files" />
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
  private readonly playback = inject(MediaAudioPlaybackService);

  readonly content = model.required<QuestionContent>();
  /** Those that aren't stored yet. The content names them by their local addresses. */
  readonly files = model.required<readonly QuestionFile[]>();

  protected readonly imageBasePath = inject(CoreHttpService).PictureUrl;
  /**
   * Identity decides: a copy of the sound with equal fields doesn't count as playing. The test for
   * a sound comes first, or a tile without one might match a player that plays nothing.
   */
  protected readonly isPlaying = computed(() => {
    const { audioContent } = this.content();
    return !!audioContent && this.playback.currentlyPlaying() === audioContent;
  });

  /** What is still on its way would get lost if the panel were saved now. */
  readonly isBusy = computed(() => this.media().isBusy());
  /**
   * The content is read at the time of the call, not when the component is created.
   */
  readonly soundInPlace = () => this.media().soundInPlace(this.content());
  /**
   * Reading this before the view exists throws, so isBusy and soundInPlace can be used only once
   * the template has been drawn.
   */
  private readonly media = viewChild.required(MediaManagementContainerComponent);

  constructor() {
    // The content is read on destruction, which stops the sound that the tile has then, even if it
    // was replaced after opening.
    inject(DestroyRef).onDestroy(() => this.playback.stop(this.content().audioContent));
  }
}
