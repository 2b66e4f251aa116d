import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom, from } from 'rxjs';
import { answersLost, tellParticipant } from '../../../core/dialogs/toast/request-failure';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { AudioService } from '../../../core/media/sound/audio.service';
import { LearningProgressService } from '../../../core/resources/learning-paths/learning-progress.service';
import { UnsentAnswers } from '../../../core/resources/unsent-answers';
import type { PanelContentDescriptor } from '../../../model/board/panel-content-descriptor';
import type { Point } from '../../../core/resources/tasks/guess-data';
import { SpotTheErrorsTaskGuessService, type SpottedErrors } from '../../../core/resources/tasks/spot-the-errors-task-guess.service';
import { TaskRecordChanges } from '../../../core/resources/tasks/task-record-changes';
import { InactivityAdvance } from '../../player/inactivity-advance';
import { LearningSession } from '../../player/learning-session';
import { PageNews } from '../../player/page-news';
import { PageState } from '../../player/page-state';
import { ParticipantLog } from '../../player/participant-log';
import { waitFor } from '../../player/patience';
import type { PageKind } from '../page-kind';
import { resultInWords } from './result-in-words';
import { type TaskJudge, TaskJudges } from './task-judges';

/** Longer (milliseconds) nobody waits for the service. Answers still go out, and results come, when it is back. */
const PATIENCE = 5000;
/** In which answers arrive as a rule (milliseconds). */
const MOMENT = 1000;

/**
 * Tasks whose answers a service judges: each before the next page comes, or all after the last one, as the panel wants it.
 * Where the service is away, people are told so, and get on with their next try; what couldn't be judged is sent at the end.
 */
@Injectable()
export class JudgedTasks implements PageKind {
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly state = inject(PageState);
  private readonly judges = inject(TaskJudges).all;
  private readonly participantLog = inject(ParticipantLog);
  private readonly progressService = inject(LearningProgressService);
  private readonly learningSession = inject(LearningSession);
  private readonly inactivityAdvance = inject(InactivityAdvance);
  private readonly audioService = inject(AudioService);
  private readonly toastService = inject(ToastService);
  private readonly pageNews = inject(PageNews);
  private readonly changes = inject(TaskRecordChanges);
  private readonly spotTheErrorsTaskGuessService = inject(SpotTheErrorsTaskGuessService);

  private readonly failed = new Set<object>();
  private readonly onTheirWay = new Map<object, Promise<unknown>>();
  private sending?: Promise<void>;

  constructor() {
    this.state.spotTheErrorsTaskGuess.pipe(takeUntilDestroyed()).subscribe((point) => {
      this.onSpotTheErrorTaskGuess(point).catch((error: unknown) => console.error('A touch was not judged', error));
    });
  }

  async judge(): Promise<boolean> {
    const records = this.state.records()[this.state.currentIndex()];
    const page = this.state.page();
    if (!records || !this.state.panel()?.settings.showEachResultImmediately) return false;
    const { content } = page.layoutContent.cells[0];
    for (const judge of this.judges) {
      const record = judge.recordOf(records);
      if (!record) continue;
      // A result that has come late is still to be told.
      const isLate = judge.isSolved(record) && this.failed.has(record);
      if (judge.isSolved(record) && !isLate) continue;
      if (!isLate && judge.isOpen?.(record, content)) return this.askForAnswer();
      try {
        if (!isLate && !(await waitFor(this.send(record, judge), PATIENCE))) throw new Error('The service takes too long');
        this.failed.delete(record);
      } catch (error) {
        this.keepOnce(record, error);
        return false;
      }
      if (this.isShown(page)) {
        this.pageNews
          .tellResult(resultInWords(judge.judgement(record), records, content), () => judge.playResult(record))
          .catch((error: unknown) => console.error(error));
      }
      this.inactivityAdvance.arm();
      return true;
    }
    return false;
  }

  async finish(): Promise<void> {
    // Who presses again while answers are on their way doesn't send them twice.
    const sending = this.sending ?? this.sendRest();
    try {
      if (await waitFor(sending, PATIENCE)) return;
    } catch (error) {
      this.keepOnce(this, error);
      return;
    }
    sending.catch((error: unknown) => tellParticipant(this.toastService, answersLost, error));
  }

  /** Tasks that somebody has only looked at aren't answered wrongly by that. */
  leave(hasFinished: boolean): void {
    if (hasFinished && !this.sending)
      this.sendRest({ isLeft: true }).catch((error: unknown) => tellParticipant(this.toastService, answersLost, error));
  }

  private sendRest(options?: { isLeft: boolean }): Promise<void> {
    const sending = this.progressService.keepOpenFor(this.sendOpenAnswers(options)).finally(() => (this.sending = undefined));
    this.sending = sending;
    return sending;
  }

  /** Who tries again while a slow service still judges the answer waits for that. */
  private send(record: object, judge: TaskJudge): Promise<unknown> {
    const known = this.onTheirWay.get(record);
    if (known) return known;
    const sending = this.participantLog.panelLogId().then((id) =>
      firstValueFrom(
        this.changes.send([record], () => judge.send(record, id).pipe(this.learningSession.count)),
        { defaultValue: undefined },
      ),
    );
    this.onTheirWay.set(record, sending);
    return sending.finally(() => this.onTheirWay.delete(record));
  }

  /** Gives whether the page has to stay: those who make the pages may pass by. */
  private askForAnswer(): boolean {
    if (this.state.canEdit()) return false;
    this.pageNews.askForAnswer();
    return true;
  }

  /**
   * One kind after the other. What is wrong with one of them doesn't keep the others back, and without a network they go side
   * by side: what isn't on its way yet would be lost with a reload.
   */
  private async sendOpenAnswers({ isLeft } = { isLeft: false }): Promise<void> {
    // Others may take their place meanwhile.
    const pages = this.state.records();
    const contents = this.state.pages().map(({ layoutContent }) => layoutContent.cells[0]?.content);
    const panelLogId = await this.participantLog.panelLogId();
    // What is just being judged is sent again only if that fails.
    const judging = Promise.allSettled(this.onTheirWay.values());
    await firstValueFrom(from(waitFor(judging, PATIENCE)).pipe(this.unsentAnswers.untilSent()));
    const failures: unknown[] = [];
    const sendings: Promise<unknown>[] = [];
    for (const judge of this.judges) {
      const records = pages.map((each, place) => {
        const record = judge.recordOf(each);
        return record && (!isLeft || judge.hasAnswer(record, contents[place])) ? record : undefined;
      });
      if (records.every((record) => !record || judge.isSolved(record))) continue;
      const open = records.filter((record) => !!record);
      // Each try sends what people have answered by then.
      const trying$ = this.changes.send(open, () => judge.sendAll(records, panelLogId).pipe(this.learningSession.count));
      const sending$ = trying$.pipe(this.unsentAnswers.untilSent());
      const sending = firstValueFrom(sending$, { defaultValue: undefined }).catch((error: unknown) => {
        failures.push(error);
        this.changes.noteRefusal(open);
      });
      sendings.push(sending);
      await waitFor(sending, MOMENT);
    }
    await Promise.all(sendings);
    if (failures.length > 0) throw failures[0];
  }

  /** The first failure keeps people on the page, so that they learn of it. With the next one they get on. */
  private keepOnce(thing: object, error: unknown): void {
    if (this.failed.has(thing)) {
      console.error('People go on without a result:', error);
      return;
    }
    this.failed.add(thing);
    throw error;
  }

  /** Each touch on the picture is judged on its own where results are shown at once. */
  private async onSpotTheErrorTaskGuess(point: Point): Promise<void> {
    const record = this.state.records()[this.state.currentIndex()]?.spotTheErrorsTaskData;
    const page = this.state.page();
    const task = page.layoutContent.cells[0].content.spotTheErrorsTaskContent;
    if (!record || record.finished) return;
    const errorCount = task?.errorCount ?? task?.errors.length;
    const panelLogId = await this.participantLog.panelLogId();
    const judging$ = this.spotTheErrorsTaskGuessService.postGuess(panelLogId, record, point).pipe(this.unsentAnswers.untilSent());
    const result = await firstValueFrom(judging$).catch((error: unknown) => {
      // Its mark would wait for ever. Without it people see that they can touch there again.
      record.guessedPositions = record.guessedPositions.filter((each) => each !== point);
      this.changes.report();
      throw error;
    });
    if (record.finished) return; // the whole task has been judged meanwhile
    if (record.errorBoxes.length === errorCount) {
      const finishing$ = this.spotTheErrorsTaskGuessService.finishGuess(panelLogId, record).pipe(this.learningSession.count);
      firstValueFrom(finishing$, { defaultValue: undefined }).catch((error: unknown) =>
        console.error('The task ends with the next page', error),
      );
    }
    if (!this.isShown(page)) return;
    const news = result.correctGuess ? `Fehler gefunden, ${record.errorBoxes.length} von ${errorCount}` : 'Hier ist kein Fehler';
    await this.pageNews.tellResult(news, () => this.playFound(result));
  }

  /** Nobody is told of an answer once its question has gone. */
  private isShown(page: PanelContentDescriptor): boolean {
    return !this.state.isClosed && this.state.page() === page;
  }

  private async playFound({ correctGuess, audios }: SpottedErrors): Promise<unknown> {
    if (!correctGuess) return this.audioService.playWrongTestAnswerAudio();
    if (audios.length === 0) return this.audioService.playCorrectTestAnswerAudio();
    for (const audio of audios) if ((await this.audioService.playAudioContent(audio)) === 'stopped') return 'stopped';
    return 'ended';
  }
}
