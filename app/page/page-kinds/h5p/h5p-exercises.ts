import { Injectable, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom, from, fromEvent, timeout } from 'rxjs';
import type { H5pGuessData } from '../../../core/resources/tasks/guess-data';
import { showFailure } from '../../../core/dialogs/toast/request-failure';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { LearningProgressService } from '../../../core/resources/learning-paths/learning-progress.service';
import { UnsentAnswers } from '../../../core/resources/unsent-answers';
import { H5pTaskGuessService } from '../../../core/resources/tasks/h5p-task-guess.service';
import { TaskRecordChanges } from '../../../core/resources/tasks/task-record-changes';
import { h5pButtons, markAnswerVideo, submitElement, withClass } from '../../../tasks/h5p/h5p-buttons';
import type { XapiDetail } from '../../../tasks/h5p/h5p-runtime';
import { LearningSession } from '../../player/learning-session';
import { waitFor } from '../../player/patience';
import { PageState } from '../../player/page-state';
import { ParticipantLog } from '../../player/participant-log';
import type { PageKind } from '../page-kind';
import { H5pVideos } from './h5p-videos';

/** Longer (milliseconds) nobody waits for a service that doesn't answer. */
const PATIENCE = 5000;

/**
 * Exercises of the H5P service. People go through them with the page's own buttons, which press those of the exercise: one
 * question after the other, and with a result after each question where the panel shows results at once.
 */
@Injectable()
export class H5pExercises implements PageKind {
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly state = inject(PageState);
  private readonly participantLog = inject(ParticipantLog);
  private readonly progressService = inject(LearningProgressService);
  private readonly learningSession = inject(LearningSession);
  private readonly h5pContentService = inject(H5pTaskGuessService);
  private readonly changes = inject(TaskRecordChanges);
  private readonly toastService = inject(ToastService);

  private readonly runs = computed(() => this.state.records().map(({ h5pData }) => h5pData));
  private readonly run = computed(() => this.runs()[this.state.currentIndex()]);

  /** Steps forward inside the exercise. */
  private readonly finishedH5PInQueue = signal(0);
  /** Steps back that haven't been taken forward again. */
  private h5pStepsReturned = 0;
  /** In a set with results at once: the next step checks the question that is shown, and doesn't leave it yet. */
  private h5pStepSkip = true;
  /** `h5pStepSkip` of the question from which somebody has gone back. */
  private wasUnchecked = true;
  /** The result is there; the next step leaves the page. */
  private h5pTaskFinished = false;
  /** What didn't load can't be answered, and holds nobody. */
  private isLoaded = false;
  private sending?: Promise<void>;
  private judging?: Promise<void>;

  readonly canStepBack = computed(() => this.finishedH5PInQueue() > 0);
  readonly player = inject(H5pVideos).player;

  constructor() {
    effect(() => {
      this.state.page();
      this.state.display();
      this.isLoaded = false;
    });
    this.state.h5pLoaded.pipe(takeUntilDestroyed()).subscribe(() => this.onH5PLoaded());
    fromEvent<CustomEvent<XapiDetail>>(window, 'xAPI')
      .pipe(takeUntilDestroyed())
      .subscribe(({ detail }) => this.follow(detail));
  }

  async takeStep(direction: 'next' | 'previous'): Promise<boolean> {
    const run = this.run();
    if (!run || !this.isLoaded || this.state.hasEnded()) return false;
    if (direction === 'previous') return this.viewPreviousH5PContent();
    this.state.saveH5pContentState.next(true);
    return this.changeH5PPages(run);
  }

  async finish(): Promise<void> {
    if (!this.judging && !this.hasResults()) return;
    // Who presses again while a slow network still carries the results doesn't send them twice.
    this.sending ??= this.progressService.keepOpenFor(this.sendResults()).finally(() => (this.sending = undefined));
    await waitFor(this.sending, PATIENCE);
  }

  leave(hasFinished: boolean): void {
    if (!hasFinished) return;
    const run = this.run();
    const isOpen = this.isLoaded && !this.h5pTaskFinished && !this.state.hasEnded();
    // An exercise tells its result when it ends, as it does with the next step.
    if (run?.isBegun && !run.answered && isOpen) {
      this.state.saveH5pContentState.next(true);
      if (!this.state.panel()?.settings.showEachResultImmediately) this.state.finishH5pQuestionSetState.next(true);
      this.judging = this.finishTask(run);
    }
    void this.finish();
  }

  /** That aren't sent yet. */
  private hasResults(): boolean {
    return this.runs().some((run) => run && !run.answered && run.maxScore >= 0);
  }

  private async sendResults(): Promise<void> {
    try {
      const panelLogId = await this.participantLog.panelLogId();
      // What is just being judged is sent again only if that fails.
      const judging = Promise.resolve(this.judging?.catch(() => undefined));
      await firstValueFrom(from(judging).pipe(this.unsentAnswers.untilSent()));
      if (!this.hasResults()) return;
      const trying$ = this.h5pContentService.postGuesses(panelLogId, this.runs()).pipe(this.learningSession.count);
      await firstValueFrom(trying$.pipe(this.unsentAnswers.untilSent()));
    } catch (error) {
      showFailure(this.toastService, 'Das Ergebnis der Übungen konnte nicht gespeichert werden.', error);
    }
  }

  /** Every exercise starts with its first question, also when somebody comes back to it. */
  private onH5PLoaded(): void {
    this.isLoaded = true;
    this.finishedH5PInQueue.set(0);
    this.h5pStepsReturned = 0;
    this.h5pStepSkip = true;
    this.h5pTaskFinished = false;
  }

  private follow({ statement, context }: XapiDetail): void {
    const run = this.run();
    if (!run || run.answered || run.h5pContentId !== context.contentId || this.state.hasEnded()) return;
    const { verb, result, context: surroundings } = statement;
    if (/\/(interacted|answered)$/.test(verb?.id ?? '')) run.isBegun = true;
    // The exercise itself knows its result first. Those of its single questions are no result of the whole.
    const isResult = /\/(completed|answered)$/.test(verb?.id ?? '') && !surroundings?.contextActivities?.parent;
    if (isResult) takeScore(run, result?.score?.raw, result?.score?.max);
  }

  /** Gives true when the step was taken inside the exercise. */
  private async changeH5PPages(run: H5pGuessData): Promise<boolean> {
    if (this.h5pTaskFinished || run.answered) return false;
    const showsResults = this.state.panel()?.settings.showEachResultImmediately;
    if (run.library.includes('QuestionSet')) return showsResults ? this.checkOrMoveOn(run) : this.moveOn(run);
    if (showsResults && !run.library.includes('Summary')) return this.showResult(run);
    await this.finishTask(run);
    return false;
  }

  private async showResult(run: H5pGuessData): Promise<boolean> {
    if (buttons('next').length === 0 && press('check')) {
      this.h5pTaskFinished = true;
      await this.storeResult(run);
      markAnswerVideo(document);
    }
    // What gives no points has no result to show.
    if (run.maxScore < 0) return false;
    try {
      const panelLogId = await this.participantLog.panelLogId();
      this.judging = firstValueFrom(
        this.h5pContentService.postGuess(panelLogId, run).pipe(this.learningSession.count, timeout(PATIENCE)),
      ).then(() => {
        run.answered = true;
        this.changes.report();
      });
      await this.judging;
    } catch (error) {
      console.error('The result of an exercise is sent with the last page', error);
    }
    return true;
  }

  private async checkOrMoveOn(run: H5pGuessData): Promise<boolean> {
    if (this.h5pStepsReturned > 0) return this.takeReturnedStep();
    if (buttons('next').length < this.finishedH5PInQueue()) {
      await this.finishTask(run);
      press('next');
      return false;
    }
    if (this.h5pStepSkip && press('check')) {
      this.h5pStepSkip = false;
      return true;
    }
    this.moveForward();
    const isAtEnd = buttons('next').length < this.finishedH5PInQueue();
    if (this.h5pStepSkip && isAtEnd) this.h5pTaskFinished = true;
    this.h5pStepSkip = true;
    return true;
  }

  private async moveOn(run: H5pGuessData): Promise<boolean> {
    if (this.h5pStepsReturned > 0) return this.takeReturnedStep();
    this.moveForward();
    if (buttons('next').length >= this.finishedH5PInQueue()) return true;
    this.state.finishH5pQuestionSetState.next(true);
    await this.finishTask(run);
    return false;
  }

  private moveForward(): void {
    press('next');
    this.finishedH5PInQueue.update((count) => count + 1);
  }

  private takeReturnedStep(): true {
    this.moveForward();
    this.h5pStepsReturned--;
    if (this.h5pStepsReturned === 0) this.h5pStepSkip = this.wasUnchecked;
    return true;
  }

  private viewPreviousH5PContent(): boolean {
    if (this.finishedH5PInQueue() === 0) return false;
    if (this.h5pTaskFinished || !press('previous')) {
      this.finishedH5PInQueue.set(0);
      return false;
    }
    if (this.h5pStepsReturned === 0) this.wasUnchecked = this.h5pStepSkip;
    this.finishedH5PInQueue.update((count) => count - 1);
    this.h5pStepsReturned++;
    this.h5pStepSkip = false;
    this.state.saveH5pContentState.next(true);
    return true;
  }

  private async finishTask(run: H5pGuessData): Promise<void> {
    this.finishedH5PInQueue.set(0);
    markAnswerVideo(document);
    press('check');
    press('finish');
    submitElement(document)?.click();
    this.h5pTaskFinished = true;
    await this.storeResult(run);
  }

  /** Without the service, the result that the exercise has told counts. */
  private async storeResult(run: H5pGuessData): Promise<void> {
    const { isBegun: _, ...result } = run;
    const storing = this.h5pContentService
      .update('finishedData', result)
      .then(() => this.h5pContentService.getFinishedTaskByTaskId(run.taskId))
      .then(({ score, maxScore }) => takeScore(run, score, maxScore))
      .catch((error: unknown) => console.error('The H5P service has not kept a result', error));
    await waitFor(storing, PATIENCE);
  }
}

/** Services may send numbers as text, and -1 or nothing where they know of none. */
function takeScore(run: H5pGuessData, ...result: unknown[]): void {
  const [score, maxScore] = result.map((value) => Number.parseFloat(String(value)));
  if (!(score >= 0 && maxScore >= 0)) return;
  run.score = score;
  run.maxScore = maxScore;
}

function buttons(name: keyof typeof h5pButtons): HTMLElement[] {
  return withClass(document, h5pButtons[name]);
}

/** Gives false when there is no such button. */
function press(name: keyof typeof h5pButtons): boolean {
  const [button] = buttons(name);
  button?.click();
  return !!button;
}
