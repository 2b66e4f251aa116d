import { DestroyRef, Injectable, effect, inject, signal, untracked } from '@angular/core';
import { type Observable, firstValueFrom, retry, switchMap, throwError, timer } from 'rxjs';
import { isUnreachable } from '../../core/platform/http/until-connected';
import { LearningProgressService } from '../../core/resources/learning-paths/learning-progress.service';
import { PageState } from './page-state';

/** Nobody waits longer (milliseconds) for what only counts their progress. */
const PATIENCE = 1000;
/** Milliseconds between two tries to open the session. */
const PAUSE = 5000;

/** Reports the pages that a participant sees, so that they count for learning units. It is an extra: pages never wait for it. */
@Injectable()
export class LearningSession {
  private readonly state = inject(PageState);
  private readonly progressService = inject(LearningProgressService);

  private readonly isOpen = signal(false);
  private readonly viewsUnderWay = signal(0);
  private opening: Promise<void> = Promise.resolve();
  /** Ends when the pages seen so far have been counted, as far as they can be. */
  private reports: Promise<unknown> = Promise.resolve();
  private completion?: Promise<void>;

  constructor() {
    effect(() => {
      if (!this.isOpen() || !this.state.page()) return;
      const pageNumber = this.state.currentIndex() + 1;
      untracked(() => void this.viewPage(pageNumber));
    });
    inject(DestroyRef).onDestroy(() => void this.completeSession());
  }

  /** A page is just being reported. */
  sendingPageView(): boolean {
    return this.viewsUnderWay() > 0;
  }

  /** @param progressPanelId the panel from which the participant came to the unit */
  open(panelId: number, progressPanelId: number | undefined): void {
    const opening$ = this.progressService
      .createSession(panelId, progressPanelId)
      .pipe(retry({ delay: (error) => this.mayTryAgain(error) }));
    this.opening = firstValueFrom(opening$).catch((error: unknown) => console.error('The pages will not count for learning units', error));
    this.isOpen.set(!this.completion);
  }

  /** Ends the session, once. Who leaves doesn't wait until a slow service has counted the last page. */
  completeSession(): Promise<void> {
    this.isOpen.set(false);
    this.completion ??= Promise.all([this.opening, this.reports]).then(() => firstValueFrom(this.progressService.completeSession()));
    return Promise.race([this.completion, patience()]);
  }

  /** Without a session nothing counts of what somebody learns here. As long as he is at it, the network may come back. */
  private mayTryAgain(error: unknown): Observable<unknown> {
    const failure$ = throwError(() => error);
    return isUnreachable(error) ? timer(PAUSE).pipe(switchMap(() => (this.isOpen() ? [true] : failure$))) : failure$;
  }

  private async viewPage(pageNumber: number): Promise<void> {
    this.viewsUnderWay.update((count) => count + 1);
    const view = this.opening
      .then(() => firstValueFrom(this.progressService.viewPage(pageNumber)))
      .catch((error: unknown) => console.error(error));
    this.reports = Promise.all([this.reports, view]);
    await Promise.race([view, patience()]);
    this.viewsUnderWay.update((count) => count - 1);
  }
}

function patience(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, PATIENCE));
}
