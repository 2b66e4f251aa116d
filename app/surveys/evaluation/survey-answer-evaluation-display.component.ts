/*
 * Prepares a table with a row for each answer found and a column for each question worth showing.
 * The parent does the filtering; the filters come in as well only to decide which columns are left
 * out. The optional details, role and link, are judged by the answers at hand.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { SortMeta } from 'primeng/api';
import { TableModule } from 'primeng/table';
import { Tooltip } from 'primeng/tooltip';
import type { SurveyAnswerFilter } from '../../core/resources/surveys/survey-answer-filter';
import { getQuestionLabel } from '../../core/resources/surveys/survey-label-helpers';
import type { Survey, SurveyAnswer } from '../../model/surveys/survey';
import { allowsSeveral, clampToLength, distinct, formatQuestionAnswer } from './evaluation';
import { RoleTagComponent } from './role-tag.component';

/** Every single answer. When, by whom and where it was given stays in sight beside the questions. */
@Component({
  selector: 'frontend-survey-answer-evaluation-display',
  imports: [DatePipe, RoleTagComponent, TableModule, Tooltip],
  templateUrl: './survey-answer-evaluation-display.component.html',
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    td {
      min-width: 9rem;
      max-width: 24rem;
      overflow-wrap: anywhere;
    }
    .time {
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyAnswerEvaluationDisplayComponent {
  readonly survey = input.required<Survey>();
  /** Those that were found. */
  readonly answers = input.required<readonly SurveyAnswer[]>();
  readonly filters = input.required<readonly SurveyAnswerFilter[]>();

  /**
   * Order -1 sorts descending.
   */
  protected readonly newestFirst: SortMeta[] = [{ field: 'answeredAt', order: -1 }];
  /**
   * Looks at the found answers, so filtering down to a single role makes this false.
   */
  protected readonly hasMultipleRoles = computed(() => distinct(this.answers().map(({ role }) => role)).length > 1);
  protected readonly hasLinks = computed(() => this.answers().some(({ name }) => name));
  /** Not the questions whose column would say the same in every row. */
  protected readonly questions = computed(() =>
    this.survey().questions.flatMap((question, index) => {
      // Filters that aren't about an answer carry the questionIndex -1, which matches no question.
      const isLookedFor = this.filters().some(({ questionIndex }) => questionIndex === index);
      // With one choice allowed, all rows found share the answer looked for. Where several are
      // allowed, people may have chosen others besides, so the column stays.
      if (isLookedFor && !allowsSeveral(this.survey(), question)) return [];
      const label = getQuestionLabel(question, index + 1);
      // The head is shortened and the full label kept beside it: 41 characters stay whole, 42
      // become 40 and an ellipsis.
      return { question, index, label, head: `${index + 1}. ${clampToLength(label, 40)}` };
    }),
  );

  /**
   * Made a member because the template can't call an imported function.
   */
  protected readonly formatQuestionAnswer = formatQuestionAnswer;
}
