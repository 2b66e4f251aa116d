/*
 * Shows the answers in a grid and writes what is chosen into the participant's record.
 * `toggleAnswer` replaces `selectedAnswers` there and reports the change, while the view reads the
 * record through `data`. Once the record has `correctAnswers`, choosing is closed and the colours
 * compare the choice with the solution.
 */
import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input } from '@angular/core';
import type { CellDisplay } from '../../content-display/cell-kinds/cell-display';
import type { MultipleChoiceGuessData } from '../../core/resources/tasks/guess-data';
import { TaskRecordChanges } from '../../core/resources/tasks/task-record-changes';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { MultipleChoiceContent } from '../../model/tasks/multiple-choice-content';
import { type AnswerColorClass, answerColors } from '../shared/answer-colors';
import { AnswerMarkComponent } from '../shared/answer-mark.component';
import { CommonTextSizeDirective } from '../shared/common-text-size.directive';
import { hasContent, itemName } from '../shared/item-content';
import { ItemZoomComponent } from '../shared/item-zoom.component';
import { PanelColorDirective } from '../shared/panel-color.directive';
import { pointTo } from '../shared/point-to';
import { TaskItemComponent } from '../shared/task-item.component';
import { isNarrow } from '../shared/narrow';
import { answerGridStyle } from './answer-grid';

/** A question with answers to choose from. A strip beside each answer chooses it; the answer itself is heard and enlarged. */
@Component({
  selector: 'frontend-multiple-choice-content-display',
  imports: [AnswerMarkComponent, CommonTextSizeDirective, ItemZoomComponent, PanelColorDirective, ReachableDirective, TaskItemComponent],
  templateUrl: './multiple-choice-content-display.component.html',
  styleUrls: ['../shared/task-tile.css', './multiple-choice-content-display.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultipleChoiceContentDisplayComponent implements CellDisplay {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly changes = inject(TaskRecordChanges);
  private readonly isNarrow = isNarrow();

  readonly content = input.required<MultipleChoiceContent>();
  readonly multipleChoiceData = input.required<MultipleChoiceGuessData>();
  readonly panelSettings = input<PanelSettings>();
  readonly enablePictureZoom = input<boolean>();

  protected readonly data = this.changes.follow(this.multipleChoiceData);
  /**
   * An empty list of correct answers reveals as well, for only its presence is tested.
   */
  protected readonly isRevealed = computed(() => !!this.data().correctAnswers);
  /**
   * Five answers give three columns and two rows, on a narrow screen two columns and three rows.
   */
  protected readonly gridStyle = computed(() => answerGridStyle(this.content().answers.length, this.isNarrow()));
  /** An answer that was left empty is counted, but not shown. */
  protected readonly answers = computed(() =>
    this.content().answers.flatMap((answer, index) =>
      hasContent(answer) ? { answer, index, name: itemName(answer, `Antwort ${index + 1}`) } : [],
    ),
  );
  protected readonly colors = answerColors;
  protected readonly itemName = itemName;

  /**
   * The boxes are looked up at each call, so they are those on the screen at that moment.
   */
  remind(): void {
    pointTo(this.host.querySelectorAll('.box'));
  }

  /**
   * `index` is the place among all answers of the content, including empty ones. With several
   * correct answers, touching 2 turns [0, 2] into [0], and touching 1 turns it into [0, 2, 1].
   * Otherwise a new choice replaces the old one, and touching the chosen answer again leaves none.
   * Nothing changes once the answer is judged or on its way.
   */
  protected toggleAnswer(index: number): void {
    const { selectedAnswers: selected, correctAnswers } = this.multipleChoiceData();
    if (correctAnswers || this.changes.isOnItsWay(this.multipleChoiceData())) return;
    this.multipleChoiceData().selectedAnswers = this.content().hasMultipleCorrectAnswers
      ? selected.includes(index)
        ? selected.filter((each) => each !== index)
        : [...selected, index]
      : selected[0] === index
        ? []
        : [index];
    this.changes.report();
  }

  /**
   * With 1 and 2 correct and 1 and 3 chosen, 1 is green, 3 red, the missed 2 yellow and 0 grey.
   * Before the solution is there, each answer is yellow, so the colour gives nothing away.
   */
  protected getAnswerColorClass(index: number): AnswerColorClass {
    const { selectedAnswers, correctAnswers } = this.data();
    if (!correctAnswers) return 'yellow-answer';
    const isCorrect = correctAnswers.includes(index);
    if (selectedAnswers.includes(index)) return isCorrect ? 'green-answer' : 'red-answer';
    return isCorrect ? 'yellow-answer' : 'grey-answer';
  }
}
