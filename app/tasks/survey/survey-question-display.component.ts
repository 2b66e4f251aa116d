/*
 * Lays out a question above a grid of its answers and stands between them and the survey, without
 * keeping any answer itself. Choices and texts come in as lists that follow the order of
 * answerOptions; the template picks each option's share by its index. What an option emits goes up
 * again with that index added, and the new state comes back through the inputs. The display style
 * decides the shape of the grid and is handed on to the options.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { SurveyDisplayStyle } from '../../model/contents/survey-display-style';
import type { SurveyQuestion } from '../../model/surveys/survey';
import { ScrollEdgesDirective } from '../../shell/scrollbar/scroll-edges.directive';
import { CommonTextSizeDirective } from '../shared/common-text-size.directive';
import { QuestionTileComponent } from '../shared/question-tile.component';
import { SurveyContentOptionComponent } from './survey-content-option.component';

/** A question of a survey, and its answers below. */
@Component({
  selector: 'frontend-survey-question-display',
  imports: [CommonTextSizeDirective, QuestionTileComponent, SurveyContentOptionComponent],
  template: `
    <frontend-question-tile class="question" [question]="question().content" />
    <div
      class="options"
      role="group"
      commonTextSize
      [attr.aria-label]="question().content.textContent?.text || 'Frage'"
      [style.grid-template-columns]="'repeat(' + shape().columns + ', minmax(0, 1fr))'"
      [style.grid-template-rows]="'repeat(' + shape().rows + ', auto)'"
    >
      @for (option of question().answerOptions; track option; let index = $index) {
        <frontend-survey-content-option
          [option]="option"
          [selected]="selectedAnswers().includes(index)"
          [displayStyle]="displayStyle()"
          [disabled]="answeringDisabled()"
          [timeLockedUntil]="timeLockedUntil()"
          [text]="texts()[index]"
          (textChange)="updateAnswerText.emit({ text: $event, index })"
          (toggleSelection)="toggleAnswer.emit(index)"
        />
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: 0.5rem;
      height: 100%;
      /* For the shadows of the tiles. */
      padding: 0 var(--space) var(--space) 0;
      overflow-y: auto;
    }
    .question {
      flex: 1 0 5rem;
      min-height: 0;
    }
    /* Answers keep a height at which they can be read and touched. Where there isn't enough for all, the page scrolls. */
    .options {
      display: grid;
      flex: none;
      gap: 0.5rem;
      min-height: 60%;
    }
    /* Phones that are held sideways have room beside the question. */
    @media (min-width: 560px) and (max-height: 500px) {
      :host {
        flex-direction: row;
        align-items: start;
      }
      .question {
        position: sticky;
        top: 0;
        flex: 2 0 0;
        height: 100%;
      }
      .options {
        flex: 3 0 0;
        min-height: 100%;
      }
    }
    /* Answers fade out where there are more. */
    :host(:not(.at-start)) {
      mask: linear-gradient(transparent, black 32px);
    }
    :host(:not(.at-end)) {
      mask: linear-gradient(black calc(100% - 32px), transparent);
    }
    :host(:not(.at-start, .at-end)) {
      mask: linear-gradient(transparent, black 32px calc(100% - 32px), transparent);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  hostDirectives: [ScrollEdgesDirective],
})
export class SurveyQuestionDisplayComponent {
  readonly question = input.required<SurveyQuestion>();
  /** The survey's, for questions without one of their own. */
  readonly defaultStyle = input.required<SurveyDisplayStyle>();
  /**
   * Closes all the options at once, also when timeLockedUntil has passed or is missing.
   */
  readonly answeringDisabled = input.required<boolean>();
  /** Places of the chosen options. */
  readonly selectedAnswers = input.required<readonly number[]>();
  /** The participant's own words, one text for each option. */
  readonly texts = input.required<readonly string[]>();
  /**
   * One time for the whole question: each option receives it and works out its own lock.
   */
  readonly timeLockedUntil = input<Date>();
  /**
   * The option's index in answerOptions, counted from 0 as in selectedAnswers. Choosing and taking
   * back emit the same, so the receiver has to tell them apart by what is selected.
   */
  readonly toggleAnswer = output<number>();
  /**
   * The index says which entry of texts to replace. For a first text, this comes before
   * toggleAnswer, because the option sets its text before it toggles.
   */
  readonly updateAnswerText = output<{ text: string; index: number }>();

  /**
   * Only null or undefined falls back to the survey's style; a style of the question's own wins
   * even if its value is 0.
   */
  protected readonly displayStyle = computed(() => this.question().displayStyle ?? this.defaultStyle());
  /**
   * Columns and rows for the grid template, worked out again when the question or the style
   * changes.
   */
  protected readonly shape = computed(() => {
    const count = this.question().answerOptions.length;
    switch (this.displayStyle()) {
      case SurveyDisplayStyle.List:
        return { columns: 1, rows: count };
      case SurveyDisplayStyle.Row:
        return { columns: count, rows: 1 };
      default:
        // Two answers to a row: 3 or 4 answers get 2 rows, 5 or 6 get 3. With 7, the grid adds a
        // fourth row by itself, as the template sets no limit.
        return { columns: 2, rows: count > 4 ? 3 : 2 };
    }
  });
}
