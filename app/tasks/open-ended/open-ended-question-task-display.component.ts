import { ChangeDetectionStrategy, Component, computed, inject, input, signal, viewChildren } from '@angular/core';
import type { CellDisplay, CellSteps } from '../../content-display/cell-kinds/cell-display';
import { OpenEndedQuestionAnswerService } from '../../core/resources/tasks/open-ended-question-answer.service';
import type { OpenEndedQuestionContent } from '../../model/tasks/open-ended-question-content';
import { DictationComponent } from './dictation.component';
import { OpenEndedQuestionDisplayComponent } from './open-ended-question-display.component';

/** Questions that people answer in their own words. What they write is kept until it is sent after the last page. */
@Component({
  selector: 'frontend-open-ended-question-task-content-display',
  imports: [DictationComponent, OpenEndedQuestionDisplayComponent],
  template: `
    @for (question of content().questions; track question.id; let index = $index) {
      @let entry = entries()[index];
      <frontend-open-ended-question-display
        [content]="question"
        [disabled]="!!entry?.posted"
        [text]="entry?.answer ?? ''"
        (textChange)="updateAnswer($event, index)"
      >
        @if (hasMicrophone() && !entry?.posted) {
          <frontend-dictation (heard)="addToAnswer($event, index)" />
        }
      </frontend-open-ended-question-display>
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
    @media (max-width: 700px) and (orientation: portrait) {
      :host {
        flex-direction: column;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenEndedQuestionTaskDisplayComponent implements CellDisplay {
  private readonly openEndedQuestionAnswerService = inject(OpenEndedQuestionAnswerService);

  readonly content = input.required<OpenEndedQuestionContent>();

  protected readonly entries = computed(() => {
    const answers = this.openEndedQuestionAnswerService.answers();
    return this.content().questions.map(({ id }) => answers.find(({ questionId }) => questionId === id));
  });

  protected readonly hasMicrophone = signal(false);
  private readonly dictations = viewChildren(DictationComponent);

  /** Who goes on while he is speaking ends the recording first, so that his words aren't lost. */
  readonly steps: CellSteps;

  constructor() {
    // Pages from insecure addresses have no devices.
    navigator.mediaDevices
      ?.enumerateDevices()
      .then((devices) => this.hasMicrophone.set(devices.some(({ kind }) => kind === 'audioinput')))
      .catch((error: unknown) => console.error(error));
    const isWriting = computed(() => this.dictations().some((dictation) => dictation.isWriting()));
    this.steps = {
      next: () => this.endRecordings(),
      previous: () => this.endRecordings(),
      hasPrevious: false,
      currentIndex: 0,
      get shouldBlockNext() {
        return isWriting();
      },
    };
  }

  updateAnswer(text: string, index: number): void {
    this.openEndedQuestionAnswerService.setAnswer(this.content().questions[index].id, text);
  }
  protected addToAnswer(words: string, index: number): void {
    this.updateAnswer([this.entries()[index]?.answer.trim(), words].filter(Boolean).join(' '), index);
  }

  /** Tells whether there was one. */
  private endRecordings(): boolean {
    const recordings = this.dictations().filter((dictation) => dictation.isListening());
    for (const recording of recordings) recording.stop();
    return recordings.length > 0;
  }
}
