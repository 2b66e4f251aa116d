/*
 * Edits a multiple choice task in a draft that is changed in place, and keeps its points in step
 * with the answers. While partial points are on, the total is computed from the number of answers
 * marked as right, so whatever changes that number or the partial points has to go through
 * `computePoints`. While they are off, the total is what staff typed. `prepare` does the last
 * tidying and may refuse.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { ContentRequests } from '../../../model/editor/content-requests';
import type { MultipleChoiceAnswerRecord } from '../../../model/mappers/records/task.record';
import { createMultipleChoice, createMultipleChoiceAnswer } from '../../../editing/content-kinds/multiple-choice/multiple-choice-kind';
import { MultipleChoiceService } from '../../../editing/content-kinds/multiple-choice/multiple-choice.service';
import { hasContent } from '../../../tasks/shared/item-content';
import { TaskEditorFrameComponent } from '../frame/task-editor-frame.component';
import { TaskContentEditingPanelComponent } from '../parts/task-content-editing-panel.component';
import { TaskPartToolsComponent } from '../parts/task-part-tools.component';
import { TaskDraft } from '../task-draft';
import type { TaskEditorData } from '../task-editors';
import { multipleChoiceProblem, pointsFor } from './multiple-choice-rules';

type Task = ContentRequests['MultipleChoiceContent'];

const MOST_ANSWERS = 9;

/** Staff build a question with answers of which some are right. */
@Component({
  selector: 'frontend-multiple-choice-editing-dialog',
  imports: [
    Button,
    FormsModule,
    InputNumber,
    TaskContentEditingPanelComponent,
    TaskEditorFrameComponent,
    TaskPartToolsComponent,
    ToggleSwitch,
  ],
  templateUrl: './multiple-choice-editing-dialog.component.html',
  styleUrl: './multiple-choice-editing-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultipleChoiceEditingDialogComponent {
  private readonly multipleChoiceService = inject(MultipleChoiceService);

  protected readonly draft = new TaskDraft<Task>(
    injectDialog<TaskEditorData<Task>>().data,
    createMultipleChoice,
    this.multipleChoiceService,
  );
  protected readonly task = this.draft.task;
  /**
   * A copy, because answers are pushed into the same array and the signal would otherwise see no
   * change.
   */
  protected readonly answers = computed(() => [...this.task().answers]);
  protected readonly mostAnswers = MOST_ANSWERS;
  protected readonly problem = computed(() => multipleChoiceProblem(this.task()));
  protected readonly grid = computed(() => this.multipleChoiceService.getAnswerGridStyle(this.answers().length));
  /** Answers in three columns are narrow: their texts need several lines, and their buttons stand below each other. */
  protected readonly leastHeight = computed(() => (this.answers().length > 6 ? '46rem' : undefined));
  /**
   * Lives outside the content, so it can be on while the partial points are still empty.
   */
  protected readonly enablePartialPoints = signal(!!this.draft.content.partialPoints);
  /** Somebody wanted to apply without them. */
  protected readonly arePartialPointsMissing = signal(false);

  protected readonly prepare = (): boolean => {
    const { content } = this.draft;
    this.arePartialPointsMissing.set(this.enablePartialPoints() && !content.partialPoints);
    // Refuses before anything in the content has been touched.
    if (this.arePartialPointsMissing()) return false;
    // What was emptied after it was marked isn't shown: nobody could choose it.
    const unseen = content.answers.filter((answer) => answer.correct && !hasContent(answer));
    for (const answer of unseen) answer.correct = false;
    // `pointsFor` counts marks, blank answers included. With 2 partial points and three marks, one
    // of them on a blank answer, the total falls from 6 to 4.
    if (unseen.length) this.computePoints();
    // Counted after the unmarking above, so blank answers don't make the task one with several
    // right answers.
    content.hasMultipleCorrectAnswers = content.answers.filter(({ correct }) => correct).length > 1;
    // Dropped only here: switching partial points off and on again while editing brings the old
    // number back.
    if (!this.enablePartialPoints()) content.partialPoints = undefined;
    return true;
  };

  protected addAnswer(): void {
    this.draft.content.answers.push(createMultipleChoiceAnswer());
    this.draft.changed();
  }

  protected removeAnswer(answer: MultipleChoiceAnswerRecord): void {
    this.draft.removePart(answer, this.draft.content.answers);
    // The removed answer may have been a right one, which lowers the total.
    this.computePoints();
  }

  protected setPoints(points: number | null): void {
    // An emptied field gives null, which counts as 1.
    this.draft.content.points = points ?? 1;
    this.draft.changed();
  }

  protected setPartialPoints(points: number | null): void {
    this.draft.content.partialPoints = points;
    // Skipped for an emptied field, since `computePoints` would put a 1 into it at once while
    // somebody is still typing.
    if (points) this.computePoints();
    this.draft.changed();
  }

  protected switchPartialPoints(isOn: boolean): void {
    this.enablePartialPoints.set(isOn);
    // The complaint belongs to the former position of the switch.
    this.arePartialPointsMissing.set(false);
    this.computePoints();
  }

  protected computePoints(): void {
    const { content } = this.draft;
    if (this.enablePartialPoints()) {
      // Null, undefined and 0 all become 1. With 3 partial points and two right answers the total
      // is 6; with no right answer it is 1, the least that `pointsFor` returns.
      content.partialPoints ||= 1;
      content.points = pointsFor(content.partialPoints, content.answers);
    }
    this.draft.changed();
  }
}
