/*
 * Shows the questions of a page next to each other and ties each to its answer in the service.
 * Nothing written is held here: a change goes to `setAnswer`, and what the fields show is read
 * from the service's `answers`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { OpenEndedQuestionAnswerService } from '../../core/resources/tasks/open-ended-question-answer.service';
import type { OpenEndedQuestionContent } from '../../model/tasks/open-ended-question-content';
import { OpenEndedQuestionDisplayComponent } from './open-ended-question-display.component';

/** Questions that people answer in their own words. What they write is kept until it is sent after the last page. */
@Component({
  selector: 'frontend-open-ended-question-task-content-display',
  imports: [OpenEndedQuestionDisplayComponent],
  template: `
    @for (question of content().questions; track question.id; let index = $index) {
      @let entry = entries()[index];
      <frontend-open-ended-question-display
        [content]="question"
        [disabled]="!!entry?.posted || isOnItsWay()"
        [text]="entry?.answer ?? ''"
        (textChange)="updateAnswer($event, index)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 0;
      gap: 0.5rem;
      width: 100%;
      height: 100%;
      min-height: 0;
      pointer-events: auto;
    }
    frontend-open-ended-question-display {
      flex: 1 1 0;
    }
    /* Side by side there would be no room to write. */
    @media (max-width: 560px), (max-width: 700px) and (orientation: portrait) {
      :host {
        flex-direction: column;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenEndedQuestionTaskDisplayComponent {
  private readonly openEndedQuestionAnswerService = inject(OpenEndedQuestionAnswerService);

  readonly content = input.required<OpenEndedQuestionContent>();
  /**
   * Locks all fields of the page together, whereas `posted` locks the field of one answer.
   */
  protected readonly isOnItsWay = this.openEndedQuestionAnswerService.isOnItsWay;

  /**
   * One place for each question, in the order of the questions, as the template looks them up by
   * index. With questions 7 and 9 and an answer to 9 alone, the first place is `undefined` and its
   * field starts empty.
   */
  protected readonly entries = computed(() => {
    const answers = this.openEndedQuestionAnswerService.answers();
    return this.content().questions.map(({ id }) => answers.find(({ questionId }) => questionId === id));
  });

  /**
   * Answers are stored by the question's id, so the index matters only within this page.
   */
  protected updateAnswer(text: string, index: number): void {
    this.openEndedQuestionAnswerService.setAnswer(this.content().questions[index].id, text);
  }
}
