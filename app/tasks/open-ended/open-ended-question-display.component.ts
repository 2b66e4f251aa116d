/*
 * Puts a question above the field for its answer. The text goes both ways through `text`: the
 * parent sets it and hears of each change, so it can keep the answer. A touch on the field also
 * plays the sound that belongs to the answer.
 */
import { ChangeDetectionStrategy, Component, inject, input, model } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import type { OpenEndedQuestion } from '../../model/tasks/open-ended-question-content';
import { QuestionTileComponent } from '../shared/question-tile.component';
import { TextInputPanelDisplayComponent } from '../shared/text-input-panel-display.component';

/** One question, and below it the answer in somebody's own words. */
@Component({
  selector: 'frontend-open-ended-question-display',
  imports: [QuestionTileComponent, TextInputPanelDisplayComponent],
  template: `
    @if (content().question; as question) {
      <!-- Its words are read with the field. -->
      <frontend-question-tile class="question" [question]="question" [isPassedBy]="disabled() || !question.audioContent" />
    }
    <dadez-ui-text-input-panel-display
      class="answer"
      [content]="content().answer ?? {}"
      [question]="content().question?.textContent?.text ?? ''"
      [disabled]="disabled()"
      [(text)]="text"
      (click)="playAnswer()"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: 0.5rem;
      min-width: 0;
      min-height: 0;
      padding: 1rem;
    }
    .question {
      flex: 2 1 0;
      min-height: 0;
    }
    .answer {
      flex: 3 1 0;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenEndedQuestionDisplayComponent {
  private readonly audioService = inject(AudioService);

  /**
   * Only these two parts are needed, and either may be missing: without a question there is no
   * tile, and without an answer the field gets an empty object.
   */
  readonly content = input.required<Pick<OpenEndedQuestion, 'question' | 'answer'>>();
  /**
   * Also has the question's tile passed by, even if it has a sound.
   */
  readonly disabled = input.required<boolean>();
  /** The answer. */
  readonly text = model('');

  /**
   * Does nothing if there is no answer part or it has no sound. Playing isn't waited for.
   */
  protected playAnswer(): void {
    const { audioContent } = this.content().answer ?? {};
    if (audioContent) void this.audioService.playAudioContent(audioContent);
  }
}
