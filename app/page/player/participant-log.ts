import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { untilConnected } from '../../core/platform/http/until-connected';
import { UnsentAnswers } from '../../core/resources/unsent-answers';
import { PageInteractionService } from '../../core/resources/tasks/page-interaction.service';
import { PanelLogService } from '../panel-log.service';
import { PageState } from './page-state';

/**
 * The protocol of this visit, for panels that keep one. What participants have ticked and written reaches it even when the
 * network is away for a while and the pages have long been closed.
 */
@Injectable()
export class ParticipantLog {
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly state = inject(PageState);
  private readonly panelLogService = inject(PanelLogService);
  private readonly pageInteractionService = inject(PageInteractionService);

  /** The points that can be reached; -1 without a protocol. */
  readonly totalPoints = signal(-1);

  private log?: Promise<number>;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.close().catch((error: unknown) => console.error('The protocol of the pages is incomplete', error));
    });
  }

  open(panelId: number): void {
    this.log = firstValueFrom(this.panelLogService.createLog(panelId).pipe(untilConnected())).then(({ id, totalPoints }) => {
      this.totalPoints.set(totalPoints);
      return id;
    });
    this.log.catch((error: unknown) => console.error('The pages are shown without a protocol', error));
  }

  /** Answers are sent with it, and wait for it: else the protocol would lack them. -1 without a protocol. */
  async panelLogId(): Promise<number> {
    return (await this.log?.catch(() => undefined)) ?? -1;
  }

  private async close(): Promise<void> {
    if (!this.log) return;
    const records = this.state.records();
    const isFinished = records.every(({ multipleChoiceData: task }) => !task || task.correctAnswers);
    const hasEnded = isFinished && this.state.wasOnLastPage();
    const interactions = records.flatMap(({ pageInteractionData }) => pageInteractionData ?? []);

    const id = await this.log;
    if (interactions.length > 0) {
      const sending$ = this.pageInteractionService.postPageInteractions(interactions, id).pipe(this.unsentAnswers.untilSent());
      await firstValueFrom(sending$).catch((error: unknown) => console.error('What was ticked and written was refused', error));
    }
    const status$ = hasEnded ? this.panelLogService.setEndedStatus(id) : this.panelLogService.setCanceledStatus(id);
    await firstValueFrom(status$.pipe(untilConnected()));
  }
}
