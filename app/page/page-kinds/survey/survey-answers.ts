import { Injectable, inject } from '@angular/core';
import { SurveyAnswerService } from '../../../core/resources/surveys/survey-answer.service';
import { waitFor } from '../../player/patience';
import type { PageKind } from '../page-kind';

/** Longer (milliseconds) nobody waits for a network that is away; the answers go out when it is back. */
const PATIENCE = 3000;

/** Surveys are answered over all pages and sent after the last one. */
@Injectable()
export class SurveyAnswers implements PageKind {
  private readonly surveyAnswerService = inject(SurveyAnswerService);

  open(): void {
    this.surveyAnswerService.discard();
  }

  async finish(): Promise<void> {
    await waitFor(this.surveyAnswerService.sendAnswers(), PATIENCE);
  }

  /** A survey that is broken off doesn't count. */
  leave(hasFinished: boolean): void {
    if (hasFinished) void this.surveyAnswerService.sendAnswers(true);
    this.surveyAnswerService.discard();
  }
}
