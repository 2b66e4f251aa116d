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

  /** Whoever reads "Danke!" on the last page has finished, whichever way he leaves. */
  discard(): void {
    if (this.state.panel() && this.state.isLastPage()) void this.surveyAnswerService.sendAnswers(true);
    this.surveyAnswerService.discard();
  }
}
