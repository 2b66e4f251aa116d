/*
 * Turns the answers to one question into a list of options with count, share and bar, and lets
 * each option be switched on or off as a filter. Everything shown is computed from the inputs, so
 * a changed filter or answer list needs no further step. A press writes a new filter list to the
 * two-way `filters`, and the parent decides which answers come back in. The position of an option
 * in the list is its identity throughout.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import type { SurveyAnswerFilter } from '../../core/resources/surveys/survey-answer-filter';
import { getQuestionLabel } from '../../core/resources/surveys/survey-label-helpers';
import type { Survey, SurveyAnswer } from '../../model/surveys/survey';
import { allowsSeveral, answersOfQuestion, resultsOfQuestion, toggleAnswerFilter } from './evaluation';
import { ProgressBarComponent } from '../../staff-kit/progress-bar.component';

/** How often each option of a question was chosen. A press on one shows only the answers of those who chose it. */
@Component({
  selector: 'frontend-survey-question-evaluation-display',
  imports: [ProgressBarComponent, Tooltip],
  template: `
    <h2>{{ questionText() }}</h2>
    <ul>
      @for (option of answersData(); track $index) {
        <li>
          <button
            type="button"
            tooltipEvent="both"
            tooltipPosition="bottom"
            [attr.aria-pressed]="highlightedAnswerOptions().has($index)"
            [pTooltip]="option.texts.length ? texts : undefined"
            (click)="toggleFilter($index)"
          >
            {{ option.name }}
            @if (option.isFreeText) {
              (<img alt="Freitext" src="/assets/icons/edit.svg" />)
            }
          </button>
          <ng-template #texts>
            @for (text of option.texts; track $index) {
              <div class="text">{{ text }}</div>
            }
          </ng-template>
          <frontend-progress-bar [attr.aria-label]="option.name" [color]="option.color" [value]="option.share" />
          <span>{{ option.count }}</span>
          <span>{{ option.share }}%</span>
        </li>
      }
    </ul>
  `,
  styleUrl: './survey-question-evaluation-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyQuestionEvaluationDisplayComponent {
  readonly survey = input.required<Survey>();
  /** Place of the question in the survey. */
  readonly index = input.required<number>();
  /** Those that were found. */
  readonly answers = input.required<readonly SurveyAnswer[]>();
  /**
   * Holds the filters of other questions too; they have to survive a press here.
   */
  readonly filters = model.required<readonly SurveyAnswerFilter[]>();

  /**
   * `index` counts from 0.
   */
  private readonly question = computed(() => this.survey().questions[this.index()]);
  protected readonly questionText = computed(() => {
    // Only exactly one answer takes the singular, so none reads "0 Antworten". The label counts
    // from 1: the question at index 0 is passed on as number 1.
    const count = answersOfQuestion(this.index(), this.answers()).length;
    return `${getQuestionLabel(this.question(), this.index() + 1)} (${count} ${count === 1 ? 'Antwort' : 'Antworten'})`;
  });
  /**
   * The order matters: the template uses the position in this list both to look up the
   * highlighting and to toggle the filter.
   */
  protected readonly answersData = computed(() => resultsOfQuestion(this.question(), this.index(), this.answers()));
  /**
   * Filters of other questions contribute an empty list, which `flatMap` drops. If the filter of
   * this question names options 0 and 3, the set is {0, 3} and those two buttons are shown as
   * pressed.
   */
  protected readonly highlightedAnswerOptions = computed(
    () => new Set(this.filters().flatMap(({ questionIndex, answerIndex }) => (questionIndex === this.index() ? answerIndex : []))),
  );

  /**
   * Whether a second option joins the first depends on the survey and the question together, so
   * `allowsSeveral` is asked on each press.
   */
  protected toggleFilter(option: number): void {
    this.filters.update((filters) => toggleAnswerFilter(filters, this.index(), option, allowsSeveral(this.survey(), this.question())));
  }
}
