import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { OpenEndedQuestionAnswerService } from '../../../core/resources/tasks/open-ended-question-answer.service';
import { PageState } from '../../player/page-state';
import { ParticipantLog } from '../../player/participant-log';
import type { PageKind } from '../page-kind';

/** Open-ended questions are answered over all pages and sent after the last one. */
@Injectable()
export class OpenEndedAnswers implements PageKind {
  private readonly state = inject(PageState);
  private readonly participantLog = inject(ParticipantLog);
  private readonly openEndedQuestionAnswerService = inject(OpenEndedQuestionAnswerService);

  /** Who tries again while a slow network still carries the answers doesn't send them twice. */
  private sending?: Promise<void>;
  /** Already part of the protocol's total. */
  private evaluatedPoints = 0;

  finish(): Promise<void> {
    this.sending ??= this.send().finally(() => (this.sending = undefined));
    return this.sending;
  }

  discard(): void {
    this.openEndedQuestionAnswerService.reset();
  }

  private async send(): Promise<void> {
    const contents = this.state
      .pages()
      .flatMap(({ layoutContent }) => layoutContent.cells)
      .flatMap(({ content: { id, openEndedQuestion: task } }) => (task ? { contentId: id, task } : []));
    if (contents.length === 0) return;
    const panelLogId = await this.participantLog.panelLogId();
    if (panelLogId < 0) return;
    const questions = contents.flatMap(({ contentId, task }) => task.questions.map(({ id: questionId }) => ({ questionId, contentId })));
    await firstValueFrom(this.openEndedQuestionAnswerService.postGuesses(questions, panelLogId));

    const evaluatedPoints = this.openEndedQuestionAnswerService.getEvaluatedPoints(contents.map(({ task }) => task));
    this.participantLog.totalPoints.update((points) => points - this.evaluatedPoints + evaluatedPoints);
    this.evaluatedPoints = evaluatedPoints;
  }
}
