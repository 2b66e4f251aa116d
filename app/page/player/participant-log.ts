import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { firstValueFrom, of } from 'rxjs';
import { answersLost, tellParticipant } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { untilConnected } from '../../core/platform/http/until-connected';
import { UnsentAnswers } from '../../core/resources/unsent-answers';
import type { PageInteractionRequest } from '../../core/resources/tasks/guess-data';
import { PageInteractionService } from '../../core/resources/tasks/page-interaction.service';
import { PanelLogService } from '../panel-log.service';
import { KeptAnswers } from './kept-answers';
import { interactionsByContent, isFilled } from './page-records';
import { PageState } from './page-state';

/**
 * The protocol of this visit, for panels that keep one. What participants have ticked and written reaches it even when the
 * network is away for a while and the pages have long been closed.
 */
@Injectable()
export class ParticipantLog {
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly state = inject(PageState);
  private readonly keptAnswers = inject(KeptAnswers);
  private readonly panelLogService = inject(PanelLogService);
  private readonly pageInteractionService = inject(PageInteractionService);
  private readonly toastService = inject(ToastService);

  /** The points that can be reached; -1 without a protocol. */
  readonly totalPoints = signal(-1);

  private log?: Promise<number>;
  /** The panel whose protocol the service has refused to open. */
  private refused?: number;
  private hadEnded = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.sendRest());
  }

  /** Other pages take the place of these: what was ticked and written here still reaches its own protocol. */
  leavePages(): void {
    this.sendRest();
    this.log = this.refused = undefined;
  }

  private sendRest(): void {
    this.close().catch((error: unknown) => console.error('The protocol of the pages is incomplete', error));
  }

  open(panelId: number): void {
    this.refused = undefined;
    // Pages that were loaded anew go on with the same visit.
    const known = this.keptAnswers.log;
    this.hadEnded = !!known?.hasEnded;
    const log$ = known ? of(known) : this.panelLogService.createLog(panelId).pipe(this.unsentAnswers.untilSent());
    const log: Promise<number> = firstValueFrom(log$).then(({ id, totalPoints }) => {
      // Left meanwhile, or other pages have taken the place of these.
      if (this.log !== log || this.state.isClosed) return id;
      this.keptAnswers.describeLog = () => ({ id, totalPoints, hasEnded: this.hasEnded() });
      this.totalPoints.set(totalPoints);
      return id;
    });
    this.log = log;
    log.catch((error: unknown) => {
      console.error('The pages are shown without a protocol', error);
      if (this.log === log) this.refused = panelId;
    });
  }

  /** Answers are sent with it, and wait for it: else the protocol would lack them. -1 without a protocol. */
  async panelLogId(): Promise<number> {
    return (await this.log?.catch(() => undefined)) ?? -1;
  }

  /** For what nobody will write again: asks once more for a protocol that was refused, and fails where there is none then, either. */
  async panelLogIdForTexts(): Promise<number> {
    if (this.refused !== undefined) this.open(this.refused);
    return this.log ?? -1;
  }

  private hasEnded(): boolean {
    // Whoever has passed the last page has finished, also while a slow network still carries his answers.
    const isFinished = this.state.hasEnded() || this.state.records().every(({ multipleChoiceData: task }) => !task || task.correctAnswers);
    return this.hadEnded || (isFinished && this.state.wasOnLastPage());
  }

  private async close(): Promise<void> {
    if (!this.log) return;
    // What was chosen is sent as the pages close.
    const isAnswered = this.state
      .records()
      .every(({ multipleChoiceData: task }) => !task || task.correctAnswers || task.selectedAnswers.length > 0);
    const hasEnded = this.hasEnded() || (isAnswered && this.state.wasOnLastPage());
    const pages = this.state.pages();
    const interactions = this.state
      .records()
      .flatMap(({ pageInteractionData }, index) => (pageInteractionData ? interactionsByContent(pages[index], pageInteractionData) : []));

    const hasWritten = interactions.some(isFilled);
    const tell = (error: unknown) => void (hasWritten && tellParticipant(this.toastService, answersLost, error));
    // One that is opened only now lacks all answers: for somebody who has written nothing it would say that he knew none.
    const log = hasWritten ? this.panelLogIdForTexts() : this.log;
    log.catch(tell);
    const id = await log;
    const status$ = hasEnded ? this.panelLogService.setEndedStatus(id) : this.panelLogService.setCanceledStatus(id);
    // It is nobody's work: no question keeps people here for it.
    const sending$ = status$.pipe(untilConnected(undefined, (error) => this.unsentAnswers.isTemporary(error)));
    // Side by side: what waited for the other would be lost with a reload.
    await Promise.all([this.sendInteractions(interactions, id).catch(tell), firstValueFrom(sending$)]);
  }

  private async sendInteractions(interactions: PageInteractionRequest[], panelLogId: number): Promise<void> {
    if (interactions.length === 0) return;
    const sending$ = this.pageInteractionService.postPageInteractions(interactions, panelLogId).pipe(this.unsentAnswers.untilSent());
    await firstValueFrom(sending$);
  }
}
