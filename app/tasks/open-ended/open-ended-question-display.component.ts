import { ChangeDetectionStrategy, Component, inject, input, model } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import type { QuestionContent } from '../../model/contents/question-content';
import type { OpenEndedQuestion } from '../../model/tasks/open-ended-question-content';
import { SimpleCommonContentPanelDisplayComponent } from '../shared/simple-common-content-panel-display.component';
import { TextInputPanelDisplayComponent } from '../shared/text-input-panel-display.component';

/** One question, and below it the answer in somebody's own words. */
@Component({
  selector: 'frontend-open-ended-question-display',
  imports: [SimpleCommonContentPanelDisplayComponent, TextInputPanelDisplayComponent],
  template: `
    @if (content().question; as question) {
      <dadez-ui-simple-common-content-panel-display class="question" [content]="question" (click)="play(question)" />
    }
    <dadez-ui-text-input-panel-display
      class="answer"
      [content]="content().answer ?? {}"
      [question]="content().question?.textContent?.text ?? ''"
      [disabled]="disabled()"
      [(text)]="text"
      (click)="play(content().answer)"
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

  readonly content = input.required<Pick<OpenEndedQuestion, 'question' | 'answer'>>();
  readonly disabled = input.required<boolean>();
  /** The answer. */
  readonly text = model('');

  protected play(item: QuestionContent | undefined): void {
    if (item?.audioContent) void this.audioService.playAudioContent(item.audioContent);
  }
}
