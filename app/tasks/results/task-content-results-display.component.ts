/*
 * Shows how a set of tasks went, speaks the outcome to participants and saves the points that
 * staff give to open-ended answers. Lists of records, matched to the contents by index, are
 * followed for changes and turned into results, from which the sentence, the pages of tiles and
 * the waiting state derive. Whether a participant name is given decides which kind of reader is
 * served. Speech starts with the first results and is repeated for new sentences until the outcome
 * is no longer open. Points from grading flow back into the answers and so into the results.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
} from '@angular/core';
import { map } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { answersLost, refusalText } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type {
  CategoryAssignmentGuessData,
  H5pGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  SpotTheErrorsGuessData,
} from '../../core/resources/tasks/guess-data';
import { OpenEndedQuestionAnswerService } from '../../core/resources/tasks/open-ended-question-answer.service';
import { TaskRecordChanges } from '../../core/resources/tasks/task-record-changes';
import type { CompositionContent } from '../../model/contents/composition-content';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import type { OpenEndedQuestionContent } from '../../model/tasks/open-ended-question-content';
import type { OpenEndedQuestionTextAnswer } from '../../model/tasks/task-result';
import { IconComponent } from '../../shell/icon/icon.component';
import { AnswerMarkComponent } from '../shared/answer-mark.component';
import { SimpleCommonContentPanelDisplayComponent } from '../shared/simple-common-content-panel-display.component';
import { TaskGuessDialogComponent } from './guess-dialog/task-guess-dialog.component';
import type { OpenEndedQuestionAnswerData } from './open-ended-result';
import { pointsText } from './points-text';
import { resultsOf } from './results';
import { SpokenResult } from './spoken-result';

/**
 * The index is that of the content, so gaps have to stay as undefined: leaving one out would shift
 * the later records to the wrong contents.
 */
type ByContent<Data> = readonly (Data | undefined)[];

/** Tiles shown at once. */
const PAGE_SIZE = 6;

/**
 * The first three keys are those of TaskResultClass. A task without a score has no such class,
 * which is why 'open' stands beside them.
 */
const looks = {
  correct: { color: PanelColorPresets.green, mark: 'green-answer', text: 'Richtig' },
  'half-correct': { color: PanelColorPresets.lightYellow, mark: 'half-right', text: 'Teilweise richtig' },
  wrong: { color: PanelColorPresets.red, mark: 'red-answer', text: 'Falsch' },
  open: { color: PanelColorPresets.grey, mark: 'grey-answer', text: 'Noch nicht ausgewertet' },
} as const;

/** What came out of the tasks of one way through a panel's pages: for the participant, and for staff who look back at it. */
@Component({
  selector: 'frontend-task-content-results-display',
  imports: [AnswerMarkComponent, IconComponent, SimpleCommonContentPanelDisplayComponent, TaskGuessDialogComponent],
  templateUrl: './task-content-results-display.component.html',
  styleUrl: './task-content-results-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [SpokenResult],
})
export class TaskContentResultsDisplayComponent {
  private readonly changes = inject(TaskRecordChanges);
  private readonly openEndedQuestionAnswerService = inject(OpenEndedQuestionAnswerService);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);

  /** The lists that follow hold a record for each content that has a task of their kind. */
  readonly contents = input<readonly CompositionContent[]>([]);
  readonly multipleChoiceData = input<ByContent<MultipleChoiceGuessData>>([]);
  readonly orderingTaskData = input<ByContent<OrderingGuessData>>([]);
  readonly categoryAssignmentTaskData = input<ByContent<CategoryAssignmentGuessData>>([]);
  readonly spotTheErrorsTaskData = input<ByContent<SpotTheErrorsGuessData>>([]);
  readonly labelingTaskData = input<ByContent<LabelingGuessData>>([]);
  readonly h5PContentData = input<ByContent<H5pGuessData>>([]);
  /**
   * Two-way, as grading changes the answers here and the parent has to get the new list.
   */
  readonly openEndedQuestionAnswers = model.required<readonly OpenEndedQuestionTextAnswer[]>();
  /** Absent: participants see their own results. */
  readonly participantName = input<string>();
  /** -1: to be worked out from the contents. */
  readonly totalPoints = input(-1);
  /** The points of an open-ended task that has been graded: from now on the total holds them. */
  readonly totalPointsEvaluated = output<number>();
  /** Whether the points are being told. */
  readonly speaking = output<boolean>();
  /** Whether participants have been told that their result is still to come. */
  readonly waiting = output<boolean>();
  /** What participants read, for screen readers. Whoever hears it spoken needn't hear it twice. */
  readonly unspoken = output<string>();

  /**
   * An empty or shorter list simply gives undefined at the index, which reads as no record of that
   * kind.
   */
  private readonly records = computed(() =>
    this.contents().map((_, index) => ({
      multipleChoiceData: this.multipleChoiceData()[index],
      orderingTaskData: this.orderingTaskData()[index],
      categoryAssignmentTaskData: this.categoryAssignmentTaskData()[index],
      spotTheErrorsTaskData: this.spotTheErrorsTaskData()[index],
      labelingTaskData: this.labelingTaskData()[index],
      h5pData: this.h5PContentData()[index],
    })),
  );
  /**
   * Results are built from these, while isRefused asks with the records as they came in.
   */
  private readonly judgedRecords = this.changes.follow(this.records);
  /**
   * Undefined without contents, so that a panel still loading isn't taken for one with 0 points.
   * The effect that speaks waits for this, too.
   */
  protected readonly results = computed(() => {
    const contents = this.contents();
    return contents.length > 0 ? resultsOf(contents, this.judgedRecords(), this.openEndedQuestionAnswers(), this.totalPoints()) : undefined;
  });
  /** Participants may be quicker than the service, or without a network. */
  protected readonly isWaiting = computed(() => !this.participantName() && !!this.results()?.isOpen);
  /**
   * One refused record is enough. Kinds of task that a content doesn't have are undefined and
   * skipped.
   */
  private readonly isRefused = computed(() =>
    this.records().some((records) => Object.values(records).some((record) => record && this.changes.wasRefused(record))),
  );
  /** Participants aren't told of points where there are none. */
  protected readonly isWithoutPoints = computed(() => !this.participantName() && this.results()?.totalPoints === 0);
  /** Only with a protocol somebody gets to read it. */
  private readonly hasWritten = computed(() => {
    // Answers made of nothing but spaces don't count as written.
    const written = this.openEndedQuestionAnswerService.answers().filter(({ answer }) => answer.trim());
    const questions = this.contents().flatMap(({ openEndedQuestion }) => openEndedQuestion?.questions ?? []);
    return this.totalPoints() !== -1 && questions.some(({ id }) => written.some(({ questionId }) => questionId === id));
  });
  /**
   * The order of the checks matters. Refused answers are a case of waiting, so they have to be
   * asked for first, or their text would never show. The noun follows the total and not the points
   * gained: "Punkt" for a total of 1, otherwise "Punkten".
   */
  protected readonly sentence = computed(() => {
    const { gainedPoints = 0, totalPoints = 0 } = this.results() ?? {};
    const name = this.participantName();
    if (this.isWaiting() && this.isRefused()) return answersLost.detail;
    if (this.isWaiting()) return 'Deine Antworten werden noch ausgewertet. Das Ergebnis kommt später.';
    if (this.isWithoutPoints()) return this.hasWritten() ? 'Du bist fertig. Jemand liest deine Antworten.' : 'Du bist fertig.';
    return `${name ? `${name} hat` : 'Du hast'} ${pointsText(gainedPoints)} von ${pointsText(totalPoints)} ${totalPoints === 1 ? 'Punkt' : 'Punkten'} erreicht`;
  });

  private readonly tasks = computed(() => this.results()?.tasks ?? []);
  /**
   * 6 tasks fit on one page, 7 need two, and none give 0 pages.
   */
  protected readonly pageCount = computed(() => Math.ceil(this.tasks().length / PAGE_SIZE));
  /**
   * Goes back to the first page when other contents come in, since a page kept from a longer list
   * could lie past the end.
   */
  protected readonly questionPage = linkedSignal({ source: this.contents, computation: () => 0 });
  /**
   * Pages count from 0: page 1 takes the tasks at 6 to 11, or fewer if the list ends before.
   */
  protected readonly shownTasks = computed(() =>
    this.tasks().slice(PAGE_SIZE * this.questionPage(), PAGE_SIZE * (this.questionPage() + 1)),
  );

  protected readonly guessToShow = signal<CompositionContent | undefined>(undefined);
  /**
   * Only the content is remembered and its task looked up anew, so that what is shown follows
   * later judgements and points. Contents are compared by identity; one that is no longer among
   * the tasks gives undefined.
   */
  protected readonly shownGuess = computed(() => this.tasks().find(({ content }) => content === this.guessToShow()));

  protected readonly saveOpenEndedQuestionData = action(
    (task: OpenEndedQuestionContent, { answers, points }: OpenEndedQuestionAnswerData) => {
      // Answers and points belong together by index. An answer without points is saved with 0.
      const evaluations = answers.map(({ id }, index) => ({ id, points: points[index] ?? 0 }));
      // Hands on what was sent, since the steps after success need the task and its points, not
      // the reply.
      return this.openEndedQuestionAnswerService.evaluateMultiple(evaluations).pipe(map(() => ({ task, evaluations })));
    },
    {
      failure: (error) => ({
        summary: 'Fehler bei Auswertung',
        detail: refusalText(error) ?? 'Die Frage konnte nicht ausgewertet werden',
      }),
      done: ({ task, evaluations }) => {
        this.toastService.success('Frage ausgewertet', 'Die Frage wurde erfolgreich ausgewertet');
        // Looked up by id, because the model holds the answers to other questions as well. Those
        // stay the same objects, while graded ones are replaced by copies with the new points.
        const pointsById = new Map(evaluations.map(({ id, points }) => [id, points]));
        this.openEndedQuestionAnswers.update((answers) =>
          answers.map((answer) => (pointsById.has(answer.id) ? { ...answer, points: pointsById.get(answer.id) } : answer)),
        );
        // The points of the task itself, not the sum of those just given.
        this.totalPointsEvaluated.emit(task.points);
        if (this.guessToShow()?.openEndedQuestion === task) this.closeGuess(); // somebody may have gone on to the next one
      },
    },
  );

  protected readonly looks = looks;
  protected readonly iconSize = 100;

  constructor() {
    const spokenResult = inject(SpokenResult);
    // Later changes, as of points for answers in own words, are only shown.
    const speaking = effect(() => {
      // Leaves the effect alive, so that it runs again once results are there.
      if (!this.results()) return;
      // Reading the sentence here makes the effect run again when it changes, and the new one then
      // replaces what is being said.
      if (!this.participantName()) void this.tell(this.sentence(), spokenResult);
      // Participants who have to wait hear that first and their points later, after which the
      // effect ends. With a name given isWaiting is false, so it ends at the first results without
      // a word.
      if (!this.isWaiting()) speaking.destroy();
    });
    effect(() => this.speaking.emit(spokenResult.isSpeaking()));
    // After a refusal no result is to come, so this is false although the results are still open.
    effect(() => this.waiting.emit(this.isWaiting() && !this.isRefused()));
  }

  private async tell(sentence: string, spokenResult: SpokenResult): Promise<void> {
    // May take a while, and the component can be gone by then: emitting from a destroyed output
    // throws, hence the check that follows.
    const isHeard = await spokenResult.speak(sentence);
    // By now another sentence may stand there.
    if (!isHeard && !this.destroyRef.destroyed && sentence === this.sentence()) this.unspoken.emit(sentence);
  }

  /**
   * Doesn't check the bounds: callers have to keep the page between 0 and pageCount - 1, as no
   * tasks show outside of them.
   */
  protected turnPage(pages: 1 | -1): void {
    this.questionPage.update((page) => page + pages);
  }

  protected closeGuess(): void {
    this.guessToShow.set(undefined);
  }
}
