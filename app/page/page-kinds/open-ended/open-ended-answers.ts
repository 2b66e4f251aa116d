import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { answersLost, tellParticipant } from '../../../core/dialogs/toast/request-failure';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import {
  type OpenEndedQuestionAnswerEntry,
  OpenEndedQuestionAnswerService,
} from '../../../core/resources/tasks/open-ended-question-answer.service';
import { LearningProgressService } from '../../../core/resources/learning-paths/learning-progress.service';
import { PageState } from '../../player/page-state';
import { ParticipantLog } from '../../player/participant-log';
import { waitFor } from '../../player/patience';
import type { PageKind } from '../page-kind';

/** Longer (milliseconds) nobody waits for a network that is away; the answers go out when it is back. */
const PATIENCE = 3000;

interface Visit {
  /** Who tries again while a slow network still carries the answers doesn't send them twice. */
  sending?: Promise<void>;
  /** What was written on pages that somebody has left: it may still be on its way. */
  left?: readonly OpenEndedQuestionAnswerEntry[];
}

/** Open-ended questions are answered over all pages and sent after the last one. */
@Injectable()
export class OpenEndedAnswers implements PageKind {
  private readonly state = inject(PageState);
  private readonly participantLog = inject(ParticipantLog);
  private readonly progressService = inject(LearningProgressService);
  private readonly openEndedQuestionAnswerService = inject(OpenEndedQuestionAnswerService);

  private readonly toastService = inject(ToastService);

  private hasFailed = false;
  /** Already part of the protocol's total. */
  private evaluatedPoints = 0;
  private visit: Visit = {};

  open(): void {
    this.visit = {};
    this.openEndedQuestionAnswerService.reset();
  }

  /** The first failure keeps people on the page, so that they learn of it and can try again. With the next one they get on. */
  async finish(): Promise<void> {
    const { visit } = this;
    const sending = (visit.sending ??= this.progressService.keepOpenFor(this.send(visit)).finally(() => (visit.sending = undefined)));
    try {
      if (await waitFor(sending, PATIENCE)) return;
    } catch (error) {
      if (!this.hasFailed) {
        this.hasFailed = true;
        throw error;
      }
      console.error('Answers were refused:', error);
      return;
    }
    sending.catch((error: unknown) => tellParticipant(this.toastService, answersLost, error));
  }

  leave(hasFinished: boolean): void {
    const written = (this.visit.left = this.openEndedQuestionAnswerService.answers());
    const hasWritten = written.some(({ answer, posted }) => !posted && answer.trim());
    if (hasFinished && hasWritten && !this.visit.sending)
      this.finish().catch((error: unknown) => tellParticipant(this.toastService, answersLost, error));
    this.openEndedQuestionAnswerService.reset();
  }

  private async send(visit: Visit): Promise<void> {
    const contents = this.state
      .pages()
      .flatMap(({ layoutContent }) => layoutContent.cells)
      .flatMap(({ content: { id, openEndedQuestion: task } }) => (task ? { contentId: id, task } : []));
    if (contents.length === 0) return;
    const written = visit.left ?? this.openEndedQuestionAnswerService.answers();
    const hasWritten = written.some(({ answer }) => answer.trim());
    const panelLogId = await (hasWritten ? this.participantLog.panelLogIdForTexts() : this.participantLog.panelLogId());
    if (panelLogId < 0) return;
    const questions = contents.flatMap(({ contentId, task }) => task.questions.map(({ id: questionId }) => ({ questionId, contentId })));
    await firstValueFrom(this.openEndedQuestionAnswerService.postGuesses(questions, panelLogId, visit.left));

    const evaluatedPoints = this.openEndedQuestionAnswerService.getEvaluatedPoints(contents.map(({ task }) => task));
    this.participantLog.totalPoints.update((points) => points - this.evaluatedPoints + evaluatedPoints);
    this.evaluatedPoints = evaluatedPoints;
  }
}
