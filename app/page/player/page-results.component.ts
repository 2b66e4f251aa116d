/*
 * Hands the pages' contents and the records of what was answered to the results display, as
 * parallel arrays with one entry a page. Contents and records are read once, when the component is
 * created, so the state must hold the panel by then; only the open-ended answers and the points
 * follow later changes. What the display reports goes back to the inactivity advance and to the
 * page news.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, afterNextRender, computed, inject, signal } from '@angular/core';
import { OpenEndedQuestionAnswerService } from '../../core/resources/tasks/open-ended-question-answer.service';
import { CompositionContent } from '../../model/contents/composition-content';
import { TaskContentResultsDisplayComponent } from '../../tasks/results/task-content-results-display.component';
import { InactivityAdvance } from './inactivity-advance';
import { PageNews } from './page-news';
import { PageState } from './page-state';
import { ParticipantLog } from './participant-log';

/** What came out of the tasks, after the last page. */
@Component({
  selector: 'frontend-page-results',
  imports: [TaskContentResultsDisplayComponent],
  template: `
    <frontend-task-content-results-display
      [contents]="contents"
      [multipleChoiceData]="multipleChoiceData"
      [orderingTaskData]="orderingTaskData"
      [categoryAssignmentTaskData]="categoryAssignmentTaskData"
      [spotTheErrorsTaskData]="spotTheErrorsTaskData"
      [labelingTaskData]="labelingTaskData"
      [h5PContentData]="h5PContentData"
      [openEndedQuestionAnswers]="openEndedQuestionAnswers()"
      [totalPoints]="participantLog.totalPoints()"
      (waiting)="inactivityAdvance.isResultAwaited.set($event)"
      (speaking)="inactivityAdvance.isResultSpoken.set($event)"
      (unspoken)="tell($event)"
    />
  `,
  styles: `
    :host {
      flex: 1;
      min-height: 0;
    }
    @media (max-width: 560px) and (max-height: 350px) {
      :host {
        flex: none;
        height: 26rem;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageResultsComponent {
  /**
   * Stays above the contents and records, whose initializers read it while the instance is being
   * built.
   */
  private readonly state = inject(PageState);
  protected readonly inactivityAdvance = inject(InactivityAdvance);
  private readonly pageNews = inject(PageNews);
  protected readonly participantLog = inject(ParticipantLog);

  /**
   * Stays -1 until the log's promise resolves in the constructor; being a signal, it then makes
   * the answers below filter anew.
   */
  private readonly panelLogId = signal(-1);
  private readonly postedAnswers = inject(OpenEndedQuestionAnswerService).postedAnswers;
  protected readonly openEndedQuestionAnswers = computed(() =>
    this.postedAnswers().filter(({ panelLogId }) => panelLogId === this.panelLogId()),
  );

  /** One a page, also for pages that hold nothing. */
  protected readonly contents = this.state
    .pages()
    .map(({ layoutContent }) => layoutContent.cells[0]?.content ?? new CompositionContent(-1));
  /**
   * Created by the state from the same pages in the same order, so entry 2 here belongs to entry 2
   * of the contents. A page without a given kind of task leaves undefined in that array; filtering
   * those out would shift the later pages' answers.
   */
  private readonly records = this.state.records();
  protected readonly multipleChoiceData = this.records.map((record) => record.multipleChoiceData);
  protected readonly orderingTaskData = this.records.map((record) => record.orderingTaskData);
  protected readonly categoryAssignmentTaskData = this.records.map((record) => record.categoryAssignmentTaskData);
  protected readonly spotTheErrorsTaskData = this.records.map((record) => record.spotTheErrorsTaskData);
  protected readonly labelingTaskData = this.records.map((record) => record.labelingTaskData);
  protected readonly h5PContentData = this.records.map((record) => record.h5pData);

  /** Whoever wants no sounds for his answers may still have the "Sprachassistent". */
  protected tell(sentence: string): void {
    // The sound resolves at once to something other than 'stopped', so tellResult goes straight on
    // to the words.
    void this.pageNews.tellResult(sentence, async () => undefined);
  }

  constructor() {
    void this.participantLog.panelLogId().then((id) => this.panelLogId.set(id));
    // The flags live in the injected service, and the display sends no more events once it is
    // gone: one left true would stay so after this screen.
    inject(DestroyRef).onDestroy(() => {
      this.inactivityAdvance.isResultSpoken.set(false);
      this.inactivityAdvance.isResultAwaited.set(false);
    });
    // Not before: on a slow network this screen takes its time, and people want to see it.
    afterNextRender(() => this.inactivityAdvance.arm());
  }
}
