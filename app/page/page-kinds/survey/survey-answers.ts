import { DestroyRef, Injectable, inject } from '@angular/core';
import { SurveyAnswerService } from '../../../core/resources/surveys/survey-answer.service';
import { PageState } from '../../player/page-state';
import { waitFor } from '../../player/patience';
import type { PageKind } from '../page-kind';

/** Longer (milliseconds) nobody waits for a network that is away; the answers go out when it is back. */
const PATIENCE = 3000;

/** Surveys are answered over all pages and sent after the last one. */
@Injectable()
export class SurveyAnswers implements PageKind {
  private readonly state = inject(PageState);
  private readonly surveyAnswerService = inject(SurveyAnswerService);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.discard());
  }

  async finish(): Promise<void> {
    await waitFor(this.surveyAnswerService.sendAnswers(), PATIENCE);
  }

  /** Many leave the last page by the way back, or walk away from it. Who has answered everything by then has taken part. */
  discard(): void {
    if (this.isAnswered()) void this.surveyAnswerService.sendAnswers();
    else this.surveyAnswerService.discard();
  }

  private isAnswered(): boolean {
    const display = this.state.display();
    return !!display && this.state.isLastPage() && !display.hasNext && !display.shouldBlockNext;
  }
}
