import { Injectable, inject, signal } from '@angular/core';
import { type Observable, concatMap, defer, finalize, from, map, of, switchMap, tap, toArray } from 'rxjs';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { CompositionContentRecord } from '../../../model/mappers/records/composition-content.record';
import type { OpenEndedQuestionTextAnswerRecord } from '../../../model/mappers/records/panel-log.record';
import type { OpenEndedQuestionContent } from '../../../model/tasks/open-ended-question-content';
import type { OpenEndedQuestionTextAnswer } from '../../../model/tasks/task-result';
import { ReloadMemory } from '../../platform/browser/reload-memory';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { untilConnected } from '../../platform/http/until-connected';
import { UnsentAnswers } from '../unsent-answers';
import { ModelMapperService } from '../mappers/model-mapper.service';

/** What a participant writes while the pages play. */
export interface OpenEndedQuestionAnswerEntry {
  questionId: string;
  /** As typed. */
  answer: string;
  /** Sent, and no longer to be changed. */
  posted: boolean;
  /** The protocol to which it was sent: another one hasn't got it yet. */
  panelLogId?: number;
}

export interface QuestionReference {
  questionId: string;
  /** Of the content that holds the question. */
  contentId: number;
}

/** Keeps the answers to open-ended questions until the last page, sends them, and takes what teachers think of them. */
@Injectable({ providedIn: 'root' })
export class OpenEndedQuestionAnswerService {
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly memory = new ReloadMemory<OpenEndedQuestionAnswerEntry[]>('openEndedAnswers');

  /** One a question at most. Every change replaces the list. */
  readonly answers = signal<readonly OpenEndedQuestionAnswerEntry[]>([]);
  private readonly onItsWay = signal(false);
  /** What somebody writes now would reach nobody. */
  readonly isOnItsWay = this.onItsWay.asReadonly();
  /** The present visit. What is still being sent for an earlier one takes the answers as they were when its pages were left. */
  private visit: { left?: readonly OpenEndedQuestionAnswerEntry[] } = {};

  /** As the service knows them since answers were last sent. */
  readonly postedAnswers = signal<readonly OpenEndedQuestionTextAnswer[]>([]);

  setAnswer(questionId: string, answer: string): void {
    this.answers.update((answers) => [
      ...answers.filter((entry) => entry.questionId !== questionId),
      { questionId, answer, posted: false },
    ]);
    this.memory.keep([...this.answers()]);
  }

  /** Pages are opened or left. Where somebody has reloaded the application, the pages go on with their answers. */
  reset(): void {
    this.visit.left = this.answers();
    this.visit = {};
    this.answers.set(this.memory.take() ?? []);
    this.memory.keep(this.answers().length > 0 ? [...this.answers()] : undefined);
  }

  /**
   * Waits for a network that is away: the answers reach the service although the pages may long have been left.
   * A question that nobody touched goes out with an empty answer: then its task can be evaluated, too.
   * @param left the answers of pages that have been left already
   */
  postGuesses(
    questions: readonly QuestionReference[],
    panelLogId: number | undefined,
    left?: readonly OpenEndedQuestionAnswerEntry[],
  ): Observable<void> {
    return defer(() => {
      if (questions.length === 0 || panelLogId === undefined || panelLogId < 0) return of(undefined);
      const visit = left ? { left } : this.visit;
      // While the network is away, people may go back and write on.
      const written = () => visit.left ?? this.answers();
      const isOpen = (entry?: OpenEndedQuestionAnswerEntry) => !entry?.posted || entry.panelLogId !== panelLogId;
      const open = questions.filter(({ questionId }) => isOpen(answerTo(questionId, written())));
      const asPosted = (id: number, { questionId, contentId }: QuestionReference): OpenEndedQuestionTextAnswerRecord => {
        const text = answerTo(questionId, written())?.answer.trim() ?? '';
        return { id, questionId, contentReferenceId: contentId, panelLogId, text, points: text ? null : 0 };
      };
      const upload$ = defer(() => {
        const guesses = open.map(({ questionId, contentId }) => ({
          questionGuid: questionId,
          panelLogId,
          contentId,
          text: answerTo(questionId, written())?.answer.trim() ?? '',
        }));
        this.onItsWay.set(visit === this.visit);
        return this.unsentAnswers
          .post<unknown>('open-ended-question/guesses/multiple', panelLogId, guesses)
          .pipe(finalize(() => this.onItsWay.set(false)));
      });
      return (open.length > 0 ? upload$.pipe(this.unsentAnswers.untilSent()) : of(undefined)).pipe(
        tap(() => visit === this.visit && this.markAsPosted(questions, panelLogId)),
        // At a terminal everybody's answers are its own, and nobody can have graded these yet. What is empty needs no grade.
        switchMap(() =>
          this.isDesktopShell
            ? of(questions.map((question, id) => ({ data: asPosted(id, question) })))
            : this.coreHttpService.get<{ data: OpenEndedQuestionTextAnswerRecord }[]>('open-ended-question/guesses').pipe(untilConnected()),
        ),
        map((answers) => this.postedAnswers.set(answers.map(({ data }) => ({ ...data, points: data.points ?? undefined })))),
      );
    });
  }

  /** Each content once, in the order in which the answers first name it. */
  getContentsForAnswers(answers: readonly OpenEndedQuestionTextAnswer[]): Observable<CompositionContent[]> {
    const ids = new Set(answers.map(({ contentReferenceId }) => contentReferenceId));
    return from(ids).pipe(
      concatMap((id) => this.coreHttpService.get<CompositionContentRecord>(`contents/${id}`)),
      map((record) => this.modelService.fromCompositionContentResponse(record)),
      toArray(),
    );
  }

  /** Nobody needs to evaluate a task to which nothing was answered: its points count as missed at once. */
  getEvaluatedPoints(tasks: readonly OpenEndedQuestionContent[]): number {
    const empty = new Set(this.answers().flatMap(({ posted, answer, questionId }) => (posted && !answer.trim() ? questionId : [])));
    return tasks.filter(({ questions }) => questions.every(({ id }) => empty.has(id))).reduce((sum, { points }) => sum + points, 0);
  }

  /** One after the other; after a failure the rest isn't sent. */
  evaluateMultiple(evaluations: readonly { id: number; points: number }[]): Observable<unknown[]> {
    return from(evaluations).pipe(
      concatMap(({ id, points }) => this.evaluate(id, points)),
      toArray(),
    );
  }

  evaluate(id: number, points: number): Observable<unknown> {
    return this.coreHttpService.patchData(`open-ended-question/evaluate/${id}`, { points });
  }

  /** After a reload people find them as they are now: sent. */
  private markAsPosted(questions: readonly QuestionReference[], panelLogId: number): void {
    const sent = { posted: true, panelLogId };
    this.answers.update((answers) => [
      ...answers.filter(({ questionId }) => questions.every((question) => question.questionId !== questionId)),
      ...questions.map(({ questionId }) => ({ questionId, answer: answerTo(questionId, answers)?.answer ?? '', ...sent })),
    ]);
    this.memory.keep([...this.answers()]);
  }
}

function answerTo(questionId: string, answers: readonly OpenEndedQuestionAnswerEntry[]): OpenEndedQuestionAnswerEntry | undefined {
  return answers.find((entry) => entry.questionId === questionId);
}
