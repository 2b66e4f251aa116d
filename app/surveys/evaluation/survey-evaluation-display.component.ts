/*
 * Narrows the answers of a survey down by filters and a period, and exports the result. The
 * filters signal and the two ends of the period feed found, from which the export is made. The
 * choices of links and roles come from all answers instead, so they don't shrink while somebody
 * filters. The filter dialog gets the current filters and returns the list that takes their place.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { TabsModule } from 'primeng/tabs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { german, saveCsv } from '../../core/media/files/csv';
import { type SurveyAnswerFilter, filterSurveyAnswers } from '../../core/resources/surveys/survey-answer-filter';
import { getAnswerOptionLabels, getQuestionLabel } from '../../core/resources/surveys/survey-label-helpers';
import type { Survey, SurveyAnswer } from '../../model/surveys/survey';
import { PeriodPickerComponent } from '../../staff-kit/period-picker/period-picker.component';
import { distinct, periodFilter, toRows } from './evaluation';
import { RoleTagComponent } from './role-tag.component';
import { SurveyAnswerEvaluationDisplayComponent } from './survey-answer-evaluation-display.component';
import type { EvaluationFilterData } from './survey-evaluation-filter-dialog.component';
import { SurveyQuestionEvaluationDisplayComponent } from './survey-question-evaluation-display.component';

/** The answers to a survey, counted for each question or one by one. Filters hold for both. */
@Component({
  selector: 'frontend-survey-evaluation-display',
  imports: [
    Button,
    PeriodPickerComponent,
    RoleTagComponent,
    SurveyAnswerEvaluationDisplayComponent,
    SurveyQuestionEvaluationDisplayComponent,
    TabsModule,
  ],
  templateUrl: './survey-evaluation-display.component.html',
  styleUrl: './survey-evaluation-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyEvaluationDisplayComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly document = inject(DOCUMENT);

  readonly survey = input.required<Survey>();
  readonly answers = input.required<readonly SurveyAnswer[]>();

  /** All but the period of answering. */
  protected readonly filters = signal<readonly SurveyAnswerFilter[]>([]);
  /**
   * reduce avoids spreading a long list into the arguments of Math.min, which can exceed the
   * engine's limit. It would throw on an empty list, hence the check of the length.
   */
  private readonly firstAnswer = computed(() => {
    const times = this.answers().map(({ answeredAt }) => answeredAt.getTime());
    return times.length ? new Date(times.reduce((first, time) => Math.min(first, time))) : undefined;
  });
  /** The period of answering: at first all of it. */
  protected readonly from = linkedSignal(this.firstAnswer);
  /**
   * Reading firstAnswer ties this end to the answers: when new ones come in, both ends go back to
   * the full period and a chosen one is lost. Without answers both are undefined, and periodFilter
   * then adds no filter.
   */
  protected readonly to = linkedSignal(() => this.firstAnswer() && new Date());
  protected readonly found = computed(() =>
    filterSurveyAnswers(this.answers(), [...this.filters(), ...periodFilter('creationdate', this.from(), this.to())]),
  );

  /**
   * Words for the filters on answers; those of other types are skipped. Each entry keeps its
   * filter object, since removeFilter needs exactly that one.
   */
  protected readonly filtersDisplay = computed(() =>
    this.filters().flatMap((filter) => {
      if (filter.filterType !== 'answer') return [];
      const { questionIndex, answerIndex } = filter;
      const question = this.survey().questions[questionIndex];
      const option = getAnswerOptionLabels(question)[answerIndex];
      return { filter, text: `"${getQuestionLabel(question, questionIndex + 1)}" mit "${option}"` };
    }),
  );
  private readonly links = computed(() => distinct(this.answers().map(({ name }) => name)));
  private readonly roles = computed(() => distinct(this.answers().map(({ role }) => role)));
  /**
   * Without a role filter, or with one whose list is empty, all roles count as chosen.
   */
  protected readonly filteredRoles = computed(() => {
    const chosen = this.filters().find(({ filterType }) => filterType === 'role')?.roleOrLink;
    return chosen?.length ? chosen : this.roles();
  });
  /**
   * False where the dialog would have nothing to tell apart: at most one link, at most one role,
   * and answers that can't be edited.
   */
  protected readonly hasAdvancedFilters = computed(
    () => this.links().length > 1 || this.roles().length > 1 || this.survey().canEditOldAnswers,
  );

  protected removeFilter(filter: SurveyAnswerFilter): void {
    // Compares by identity, so an equal copy of a filter would remove nothing.
    this.filters.update((filters) => filters.filter((other) => other !== filter));
  }

  protected openSettings(): void {
    const data: EvaluationFilterData = {
      filters: this.filters(),
      canBeEdited: this.survey().canEditOldAnswers,
      links: this.links(),
      roles: this.roles(),
    };
    this.dialogs
      .open<readonly SurveyAnswerFilter[]>(
        () => import('./survey-evaluation-filter-dialog.component').then((m) => m.SurveyEvaluationFilterDialogComponent),
        { header: 'Erweiterte Filter', data, width: '32rem' },
      )
      .subscribe((filters) => this.filters.set(filters));
  }

  /** What the screen shows. */
  protected exportQuestion(): void {
    // Built from the found answers, so filters and period shape the counts and shares in the file
    // too.
    saveCsv(this.document, `${this.survey().name}.csv`, toRows(this.survey(), this.found()), german);
  }
}
