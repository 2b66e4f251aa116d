import { Injectable, effect, inject, untracked } from '@angular/core';
import { DesktopShellService } from '../../../core/platform/terminal/desktop-shell.service';
import { SurveyAnswerService } from '../../../core/resources/surveys/survey-answer.service';
import { PageState } from '../../player/page-state';
import { waitFor } from '../../player/patience';
import type { PageKind } from '../page-kind';

/** Longer (milliseconds) nobody waits for a network that is away; the answers go out when it is back. */
const PATIENCE = 3000;

/** Surveys are answered over all pages and sent after the last one. */
@Injectable()
export class SurveyAnswers implements PageKind {
  private readonly surveyAnswerService = inject(SurveyAnswerService);

  constructor() {
    const state = inject(PageState);
    // Tabs are closed and lent without a word: what stands there by then has to be on its way. At a terminal nobody can.
    if (inject(DesktopShellService).isDesktopShell) return;
    effect(() => {
      const isThanked = state.isLastPage() && state.page()?.layoutContent.cells.every(({ content }) => !content.surveyContent);
      if (isThanked) untracked(() => void this.surveyAnswerService.sendAnswers(({ way }) => !!way));
    });
  }

  get hasAnswers(): boolean {
    return this.surveyAnswerService.hasAnswers;
  }

  open(): void {
    this.surveyAnswerService.discard();
  }

  async finish(): Promise<void> {
    await waitFor(this.surveyAnswerService.sendAnswers(), PATIENCE);
  }

  /** A survey that is broken off doesn't count. What was stored before is corrected at any time. */
  leave(hasFinished: boolean): void {
    void this.surveyAnswerService.sendAnswers(({ way, state }) => !!way && (hasFinished || state === 'edited'));
    this.surveyAnswerService.discard();
  }
}
