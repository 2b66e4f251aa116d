import { ChangeDetectionStrategy, Component, type ElementRef, effect, inject, input, output, signal, viewChild } from '@angular/core';
import { NEVER } from 'rxjs';
import { Presses } from '../../../core/platform/browser/presses';
import { Dialogs } from '../../../core/dialogs/dialogs';
import { AccessibilityService } from '../../../core/session/accessibility/accessibility.service';
import { OpenEndedQuestionAnswerService } from '../../../core/resources/tasks/open-ended-question-answer.service';
import type { OpenEndedQuestionContent } from '../../../model/tasks/open-ended-question-content';
import { ConfirmCancelFooterComponent } from '../../../shell/confirm-dialog/confirm-cancel-footer.component';
import { IconComponent } from '../../../shell/icon/icon.component';
import { CategoryAssignmentTaskDisplayComponent } from '../../category-assignment/category-assignment-task-display.component';
import { H5pPlayerDisplayComponent } from '../../h5p/h5p-player-display.component';
import { LabelingTaskDisplayComponent } from '../../labeling/labeling-task-display.component';
import { MultipleChoiceContentDisplayComponent } from '../../multiple-choice/multiple-choice-content-display.component';
import { OrderingTaskContentDisplayComponent } from '../../ordering/ordering-task-content-display.component';
import { SpotTheErrorsTaskDisplayComponent } from '../../spot-the-errors/spot-the-errors-task-display.component';
import { OpenEndedQuestionEvaluationDisplayComponent } from '../evaluation/open-ended-question-evaluation-display.component';
import type { OpenEndedQuestionAnswerData } from '../open-ended-result';
import type { ShownResult } from '../results';
import { ReachableDirective } from '../../../interaction/reachable.directive';

/** Seconds without input until the dialog closes. */
const SHOWN_FOR = 15;

/** Shows a task as it was answered, together with its solution, until nobody looks at it any more. */
@Component({
  selector: 'frontend-task-guess-dialog',
  imports: [
    CategoryAssignmentTaskDisplayComponent,
    ConfirmCancelFooterComponent,
    H5pPlayerDisplayComponent,
    IconComponent,
    LabelingTaskDisplayComponent,
    MultipleChoiceContentDisplayComponent,
    OpenEndedQuestionEvaluationDisplayComponent,
    OrderingTaskContentDisplayComponent,
    ReachableDirective,
    SpotTheErrorsTaskDisplayComponent,
  ],
  templateUrl: './task-guess-dialog.component.html',
  styleUrl: './task-guess-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskGuessDialogComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly openEndedQuestionAnswerService = inject(OpenEndedQuestionAnswerService);

  readonly task = input<ShownResult>();
  /** Somebody looks at it who may give points for answers to open-ended questions. */
  readonly canEvaluate = input(false);
  readonly isSaving = input(false);
  readonly evaluated = output<{ task: OpenEndedQuestionContent; data: OpenEndedQuestionAnswerData }>();
  readonly closed = output<void>();

  /** An exercise that shows its result has nothing more to save or to finish. */
  protected readonly never = NEVER;
  protected readonly wheelchairMode = inject(AccessibilityService).wheelchairMode;
  protected readonly guessDialogTimeLeft = signal(SHOWN_FOR);
  private readonly dialog = viewChild<ElementRef<HTMLDialogElement>>('dialog');

  constructor() {
    const presses = inject(Presses);
    // The second touch of a trembling hand would press something in it, or close it.
    effect(() => this.task() && presses.screenHasChanged());
    effect((onCleanup) => {
      const dialog = this.dialog()?.nativeElement;
      if (!dialog) return;
      dialog.showModal();
      // Staff read as long as they like.
      if (this.canEvaluate()) return;
      this.keepOpen();
      const timer = setInterval(() => this.countDown(), 1000);
      const noteClosed = this.dialogs.noteOpen();
      onCleanup(() => {
        clearInterval(timer);
        noteClosed();
      });
    });
  }

  protected ownAnswersTo({ questions }: OpenEndedQuestionContent): { text: string }[] {
    // The service remembers those of the person at this screen, and teachers look at others'.
    const own = this.canEvaluate() ? [] : this.openEndedQuestionAnswerService.answers();
    return questions.map(({ id }) => ({ text: own.find(({ questionId }) => questionId === id)?.answer ?? '' }));
  }

  protected keepOpen(): void {
    this.guessDialogTimeLeft.set(SHOWN_FOR);
  }

  protected closeOnBackdrop({ target, currentTarget }: Event): void {
    if (target === currentTarget) this.closed.emit();
  }

  private countDown(): void {
    if (this.guessDialogTimeLeft() === 0) this.closed.emit();
    else this.guessDialogTimeLeft.update((seconds) => seconds - 1);
  }
}
