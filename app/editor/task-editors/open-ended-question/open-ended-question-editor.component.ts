/*
 * Shows the panels for one question and its answer, and links each to a media container that
 * handles its pictures, sounds and texts. Panels report requests, the containers carry them out,
 * and both send changed content back through `change`, which replaces the edited object and so
 * informs the parent. New files go into a signal that the parent owns and shares with its other
 * editors. The parent also asks this component whether media are still on their way and which
 * sounds are in place.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type WritableSignal,
  computed,
  inject,
  input,
  model,
  output,
  viewChildren,
} from '@angular/core';
import { CoreHttpService } from '../../../core/platform/http/core-http.service';
import type { QuestionContent } from '../../../model/contents/question-content';
import type { QuestionFile } from '../../../editing/simple-contents/question-file';
import { MediaAudioPlaybackService } from '../../../editing/simple-contents/media-audio-playback.service';
import { MediaManagementContainerComponent } from '../../../editing/simple-contents/media-management-container.component';
import { injectRemoval, isFilledIn } from '../../../editing/simple-contents/removal';
import { SimpleCommonContentPanelEditorComponent } from '../../../editing/simple-contents/simple-common-content-panel-editor.component';
import { TextInputPanelEditorComponent } from '../../../editing/simple-contents/text-input-panel-editor.component';

/**
 * Unlike in stored questions, both parts are always there, so the template can read them without
 * checks.
 */
export interface EditedQuestion {
  id: string;
  question: QuestionContent;
  answer: QuestionContent;
}

/** A question, and below it the place for its answer. */
@Component({
  selector: 'frontend-open-ended-question-editor',
  imports: [MediaManagementContainerComponent, SimpleCommonContentPanelEditorComponent, TextInputPanelEditorComponent],
  template: `
    <dadez-ui-simple-common-content-panel-editor
      [attr.aria-label]="'Frage ' + (index() + 1)"
      [content]="content().question"
      [deletable]="deletable()"
      [imageBasePath]="imageBasePath"
      [isPlaying]="isPlaying(content().question)"
      (contentChange)="change({ question: $event })"
      (requestAudioChange)="questionMedia.onRequestAudioChange($event, content().question)"
      (requestPictureChange)="questionMedia.onRequestPictureChange($event)"
      (requestRemoval)="remove()"
      (requestTextAdd)="questionMedia.addText()"
    />
    <dadez-ui-text-input-panel-editor
      [attr.aria-label]="'Antwort ' + (index() + 1)"
      [content]="content().answer"
      [deletable]="false"
      [isPlaying]="isPlaying(content().answer)"
      (contentChange)="change({ answer: $event })"
      (requestAudioChange)="answerMedia.onRequestAudioChange($event, content().answer)"
      (requestTextAdd)="answerMedia.addText()"
    />
    <frontend-media-management-container
      #questionMedia
      [content]="content().question"
      [identifier]="'q' + index()"
      [mediaInfo]="fileData()"
      (contentChange)="change({ question: $event })"
    />
    <frontend-media-management-container
      #answerMedia
      [content]="content().answer"
      [identifier]="'a' + index()"
      [mediaInfo]="fileData()"
      (contentChange)="change({ answer: $event })"
    />
  `,
  styles: `
    :host {
      display: grid;
      flex: 1;
      grid-template-rows: repeat(2, minmax(0, 1fr));
      gap: var(--space);
      min-width: 0;
      min-height: 0;
    }
    frontend-media-management-container {
      position: absolute;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenEndedQuestionEditorComponent {
  private readonly removal = injectRemoval();
  private readonly mediaAudioPlaybackService = inject(MediaAudioPlaybackService);
  protected readonly imageBasePath = inject(CoreHttpService).PictureUrl;

  /**
   * A model, so setting it here also emits `contentChange`, from which the parent updates its
   * list.
   */
  readonly content = model.required<EditedQuestion>();
  /**
   * An input that holds a signal: `fileData()` is the signal, and calling that gives the files.
   * The parent can thus remove files from the same list.
   */
  readonly fileData = input.required<WritableSignal<readonly QuestionFile[]>>();
  readonly index = input.required<number>();
  readonly deletable = input(false);
  readonly requestRemoval = output<void>();

  /**
   * In the order of the template: the container of the question first, then that of the answer.
   */
  private readonly media = viewChildren(MediaManagementContainerComponent);
  readonly isBusy = computed(() => this.media().some((media) => media.isBusy()));
  readonly soundsInPlace = () => {
    const { question, answer } = this.content();
    // Pairs containers and contents by position. If the two containers changed places in the
    // template, each would be asked about the content of the other.
    return this.media().map((media, index) => media.soundInPlace([question, answer][index]));
  };

  /** Whoever has filled in the question has been asked already. */
  protected remove(): void {
    const { question, answer } = this.content();
    // True only for an empty question with a filled answer. The panel that sends the request knows
    // the question but not the answer, which would be lost along with it.
    this.removal(!isFilledIn(question) && isFilledIn(answer), () => this.requestRemoval.emit());
  }

  protected change(part: Partial<EditedQuestion>): void {
    // Builds a new object from the old one and the changed part: a new answer leaves the id and
    // the question as they were. Altering the object in place would go unnoticed by the signal.
    this.content.update((content) => ({ ...content, ...part }));
  }

  protected isPlaying({ audioContent }: QuestionContent): boolean {
    // The first check makes sure that a part without sound doesn't count as playing, whatever the
    // service reports.
    return !!audioContent && this.mediaAudioPlaybackService.currentlyPlaying() === audioContent;
  }
}
