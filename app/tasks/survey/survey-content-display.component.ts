/*
 * Loads a survey for a link, restores earlier answers and leads through the questions along a path
 * that depends on what has been chosen. `load` resets the state, fetches the survey and lets
 * `restore` fill in answers and locks before the survey is shown. From then on every change of a
 * choice or text goes through `record` to the answer service, which keeps it under the panel, the
 * survey and the link's name. The page moves through the questions by `next` and `previous`, which
 * return false when there is no further question in that direction.
 */
import { ChangeDetectionStrategy, Component, ElementRef, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { type SurveyAnswerRequest, SurveyAnswerService } from '../../core/resources/surveys/survey-answer.service';
import { getReachableQuestions } from '../../core/resources/surveys/survey-label-helpers';
import { type SelectedAnswers, questionOrder, toggled } from '../../core/resources/surveys/survey-path';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { UserService } from '../../core/session/current-user/user.service';
import type { CellDisplay, CellSteps } from '../../content-display/cell-kinds/cell-display';
import { SurveyDisplayStyle } from '../../model/contents/survey-display-style';
import type { SurveyReference } from '../../model/contents/survey-reference';
import type { Survey, SurveyAnswer } from '../../model/surveys/survey';
import { GroupKind } from '../../model/users/group-kind';
import { pointTo } from '../shared/point-to';
import { SurveyQuestionDisplayComponent } from './survey-question-display.component';

/** On narrower windows (pixels) answers stand one below the other. */
const NARROW = 900;
/** The longest time (milliseconds) that a timer can wait for. */
const LONGEST_WAIT = 2 ** 31 - 1;

/** A survey in a page cell, one question after the other. The answers go out after the last page. */
@Component({
  selector: 'frontend-survey-content-display',
  imports: [SurveyQuestionDisplayComponent],
  template: `
    @if (hasFailed()) {
      <div class="state">
        <p>Die Umfrage kann gerade nicht gezeigt werden.</p>
        <button type="button" class="notice-button" (click)="load(contentLink())">Nochmal versuchen</button>
      </div>
    } @else if (currentQuestion(); as question) {
      <frontend-survey-question-display
        [question]="question"
        [defaultStyle]="survey()!.displayStyle"
        [answeringDisabled]="answeringDisabled()"
        [selectedAnswers]="selectedAnswers().get(index()) ?? []"
        [texts]="texts().get(index()) ?? []"
        [timeLockedUntil]="timeLockedUntil()"
        (toggleAnswer)="toggleAnswer(index(), $event)"
        (updateAnswerText)="updateAnswerText(index(), $event.index, $event.text)"
      />
    } @else if (survey()) {
      <p class="state">Diese Umfrage hat keine Fragen.</p>
    } @else {
      <div class="state" role="status" aria-label="Die Umfrage wird geladen"><span class="notice-ring"></span></div>
    }
  `,
  styles: `
    :host {
      flex: 1 1 0;
      width: 100%;
      min-height: 0;
      pointer-events: auto;
    }
    .state {
      height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyContentDisplayComponent implements CellDisplay, CellSteps {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly surveyService = inject(SurveyService);
  private readonly surveyAnswerService = inject(SurveyAnswerService);
  private readonly userService = inject(UserService);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;

  readonly contentLink = input.required<SurveyReference>();
  readonly panelId = input.required<number>();

  protected readonly survey = signal<Survey | undefined>(undefined);
  protected readonly hasFailed = signal(false);
  readonly isLoading = computed(() => !this.survey() && !this.hasFailed());
  /** With an answer to this link that was stored on another day, or visit. */
  private readonly alreadyAnswered = signal(false);
  protected readonly selectedAnswers = signal<SelectedAnswers>(new Map());
  /** By question, one text for each of its options. */
  protected readonly texts = signal<ReadonlyMap<number, readonly string[]>>(new Map());
  protected readonly timeLockedUntil = signal<Date | undefined>(undefined);

  /** Somebody has answered a moment ago. */
  readonly isLocked = computed(() => (this.timeLockedUntil()?.getTime() ?? 0) > Date.now());

  private readonly questions = computed(() => this.survey()?.questions ?? []);
  /**
   * Computed anew with each choice, as an answer can change which questions follow.
   */
  private readonly questionOrder = computed(() => questionOrder(this.questions(), this.selectedAnswers()));
  /**
   * A place in the order, not in the survey: with the order 0, 2, 3 and place 1, `index` is 2.
   * Choices and texts are stored by `index`, so they stay with their question when the path
   * changes.
   */
  private readonly questionOrderIndex = signal(0);
  protected readonly index = computed(() => this.questionOrder()[this.questionOrderIndex()] ?? 0);
  protected readonly currentQuestion = computed(() => this.questions().at(this.index()));

  /**
   * The question's own setting wins over the survey's, even when it is false.
   */
  private readonly canSelectMultipleAnswers = computed(
    () => this.currentQuestion()?.canSelectMultipleAnswers ?? this.survey()?.canSelectMultipleAnswers ?? false,
  );
  /** The answer has just been sent: it can't be changed before the service knows it. */
  private readonly isOnItsWay = signal(false);
  protected readonly answeringDisabled = computed(() => {
    const survey = this.survey();
    return !survey || this.isOnItsWay() || (this.alreadyAnswered() && !survey.canEditOldAnswers);
  });

  readonly steps: CellSteps = this;
  /**
   * The link that was asked for last. After waiting, `load` and `restore` compare with it, so that
   * a slow response for an earlier link can't overwrite the current survey.
   */
  private loading?: SurveyReference;

  constructor() {
    effect(() => {
      const link = this.contentLink();
      // Only a new link may start a load, not a signal that happens to be read on the way.
      untracked(() => void this.load(link));
    });
    effect((onCleanup) => {
      // The passing of time doesn't notify a computed signal, so a timer clears the lock when it
      // ends, and `isLocked` is computed again. Longer waits than a timer can hold would make it
      // fire at once; for them none is set.
      const remaining = (this.timeLockedUntil()?.getTime() ?? 0) - Date.now();
      if (remaining <= 0 || remaining > LONGEST_WAIT) return;
      const timer = setTimeout(() => this.timeLockedUntil.set(undefined), remaining);
      onCleanup(() => clearTimeout(timer));
    });
  }

  get hasPrevious(): boolean {
    return this.questionOrderIndex() > 0;
  }

  /** Only a question that can be answered may hold the page. */
  get shouldBlockNext(): boolean {
    // One chosen option is enough to release the page. Questions without options never hold it.
    return !!this.currentQuestion()?.answerOptions.length && !this.answeringDisabled() && !this.selectedAnswers().get(this.index())?.length;
  }

  /** How many questions have been left behind, those on other ways included. */
  get currentIndex(): number {
    const questions = this.questions();
    // With five questions of which three can still be reached, this is 2, whichever way led here.
    return questions.length - getReachableQuestions(this.questionOrder(), this.questionOrderIndex(), questions).length;
  }

  remind(): void {
    pointTo(this.host.querySelectorAll('.box'));
  }

  next(): boolean {
    // Also true for an empty order, where the last place would be -1.
    if (this.questionOrderIndex() >= this.questionOrder().length - 1) return false;
    this.questionOrderIndex.update((index) => index + 1);
    return true;
  }

  previous(): boolean {
    if (!this.hasPrevious) return false;
    this.questionOrderIndex.update((index) => index - 1);
    return true;
  }

  protected toggleAnswer(question: number, option: number): void {
    const chosen = toggled(this.selectedAnswers().get(question) ?? [], option, this.canSelectMultipleAnswers());
    // A new map, because a signal that is given the same object again notifies nobody. `record`
    // reads the signals, so it must come after the update.
    this.selectedAnswers.update((selected) => new Map(selected).set(question, chosen));
    this.record(question);
  }

  protected updateAnswerText(question: number, option: number, text: string): void {
    // `show` has laid out one text per option; a question without such a list gets an empty one,
    // and the text is dropped.
    this.texts.update((texts) =>
      new Map(texts).set(
        question,
        (texts.get(question) ?? []).map((each, index) => (index === option ? text : each)),
      ),
    );
    this.record(question);
  }

  protected async load(link: SurveyReference): Promise<void> {
    this.loading = link;
    // Everything from the previous survey goes before the first wait, so that neither its answers
    // nor its locks show up with the next one.
    this.survey.set(undefined);
    this.hasFailed.set(false);
    this.alreadyAnswered.set(false);
    this.isOnItsWay.set(false);
    this.timeLockedUntil.set(undefined);
    this.questionOrderIndex.set(0);
    this.show();
    try {
      const fetchAnswers = () => firstValueFrom(this.surveyAnswerService.fetchAnswers(link.surveyId, true));
      // Asked for at the same time: on slow networks people wait once. At a terminal everybody's are its own: after years, thousands.
      const early = this.isDesktopShell ? undefined : fetchAnswers();
      // Keeps a failure from being reported as unhandled when nobody waits for the answers.
      // Whoever does wait for `early` still gets the error.
      early?.catch(() => undefined); // often nobody needs them
      const groups = await this.userService.getGroups();
      const survey = await firstValueFrom(this.surveyService.getSurvey(link.surveyId));
      if (this.loading !== link) return;
      // Changed before the survey is set, so the questions start with the right style. The width
      // is read once per load; resizing the window later has no effect.
      if (window.innerWidth < NARROW) survey.displayStyle = SurveyDisplayStyle.List;
      // The survey is set only after this, so questions never appear without their earlier
      // answers. Anyone who isn't a student may repeat any survey.
      await this.restore(link, survey, () => early ?? fetchAnswers(), !groups.includes(GroupKind.student) || survey.canAnswerMultipleTimes);
      if (this.loading === link) this.survey.set(survey);
    } catch (error) {
      if (this.loading !== link) return;
      console.error('A survey is not shown:', error);
      this.hasFailed.set(true);
    }
  }

  /** Finds what the participant has answered before, on this visit or another. */
  private async restore(
    link: SurveyReference,
    survey: Survey,
    fetchAnswers: () => Promise<ReadonlyMap<number, readonly SurveyAnswer[]>>,
    mayRepeat: boolean,
  ): Promise<void> {
    const known = this.surveyAnswerService.getExistingAnswer(this.panelId(), survey, link.name);
    if (known) {
      // Whoever looks back may change what he has just answered.
      this.alreadyAnswered.set(!known.asked && !mayRepeat);
      // An answer that the service won't let be changed right now locks the questions, whatever
      // the other rules say.
      this.isOnItsWay.set(!this.surveyAnswerService.canChange(known));
      this.show(survey, known.request);
      return;
    }
    // Earlier answers matter here neither for a lock nor for display, so the form starts empty
    // without waiting for them.
    if (mayRepeat && !survey.waitingTime) {
      this.show(survey);
      return;
    }
    const answers = (await fetchAnswers()).get(survey.id) ?? [];
    if (this.loading !== link) return;
    if (mayRepeat) {
      // With a waiting time of 3600 seconds and the latest answer at 10:00, the lock lasts until
      // 11:00. A time already past locks nothing, and without answers no lock is set.
      const latest = answers.reduce((last, { answeredAt }) => Math.max(last, answeredAt.getTime()), 0);
      if (answers.length > 0) this.timeLockedUntil.set(new Date(latest + survey.waitingTime * 1000));
      this.show(survey);
      return;
    }
    // Handed to the service first, so that the same lookup as above picks the one that belongs to
    // this panel and link.
    for (const answer of answers) this.surveyAnswerService.addExistingAnswer(survey.id, answer);
    const stored = this.surveyAnswerService.getExistingAnswer(this.panelId(), survey, link.name)?.request;
    // A stored request without any answered question doesn't count as answered.
    this.alreadyAnswered.set(Object.keys(stored?.answers ?? {}).length > 0);
    this.show(survey, stored);
  }

  private show(survey?: Survey, given?: SurveyAnswerRequest): void {
    // Object keys are strings, while the map is asked with numbers. Without arguments both maps
    // end up empty.
    this.selectedAnswers.set(new Map(Object.entries(given?.answers ?? {}).map(([question, chosen]) => [Number(question), chosen])));
    // Turns the sparse stored texts into one per option: with three options and only 'x' stored at
    // index 1, the result is '', 'x', ''.
    const textsOf = (options: readonly unknown[], question: number) =>
      options.map((_, option) => given?.textAnswers[question]?.find(({ index }) => index === option)?.text ?? '');
    this.texts.set(new Map(survey?.questions.map(({ answerOptions }, question) => [question, textsOf(answerOptions, question)])));
  }

  private record(question: number): void {
    const survey = this.survey();
    if (!survey) return;
    // Choice and texts go out together, whichever of them has changed, each text paired with the
    // index of its option.
    const texts = (this.texts().get(question) ?? []).map((text, option) => [text, option] as const);
    this.surveyAnswerService.addOrUpdateAnswer(
      this.panelId(),
      survey,
      this.contentLink().name,
      question,
      this.selectedAnswers().get(question),
      texts,
    );
  }
}
