import { DestroyRef, Injectable, effect, inject, signal, untracked } from '@angular/core';
import { type Observable, Subject, firstValueFrom, map, merge, retry, switchMap, throwError, timer } from 'rxjs';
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
  /** Gives the session's key; without one, nothing here counts. */
  private opening: Promise<string | undefined> = Promise.resolve(undefined);
  private readonly left$ = new Subject<void>();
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
    const opening$ = this.progressService.createSession(panelId, progressPanelId).pipe(
      map(() => this.progressService.sessionKey),
      retry({ delay: (error) => this.mayTryAgain(error) }),
    );
    this.opening = firstValueFrom(opening$).catch(
      (error: unknown) => void console.error('The pages will not count for learning units', error),
    );
    this.isOpen.set(!this.completion);
  }

  /** Ends the session, once. Who leaves doesn't wait until a slow service has counted the last page. */
  completeSession(): Promise<void> {
    this.isOpen.set(false);
    this.left$.next();
    this.completion ??= Promise.all([this.opening, this.reports]).then(([key]) =>
      this.isPresent(key) ? firstValueFrom(this.progressService.completeSession()) : undefined,
    );
    return Promise.race([this.completion, patience()]);
  }

  /** Without a session nothing counts of what somebody learns here. As long as he is at it, the network may come back. */
  private mayTryAgain(error: unknown): Observable<unknown> {
    const failure$ = throwError(() => error);
    return isUnreachable(error) && this.isOpen() ? merge(timer(PAUSE), this.left$.pipe(switchMap(() => failure$))) : failure$;
  }

  /** By now somebody may have opened the next unit, for which nothing counts that was seen here. */
  private isPresent(key: string | undefined): boolean {
    return !!key && key === this.progressService.sessionKey;
  }

  private async viewPage(pageNumber: number): Promise<void> {
    this.viewsUnderWay.update((count) => count + 1);
    const view = this.opening
      .then((key) => (this.isPresent(key) ? firstValueFrom(this.progressService.viewPage(pageNumber)) : undefined))
      .catch((error: unknown) => console.error(error));
    this.reports = Promise.all([this.reports, view]);
    await Promise.race([view, patience()]);
    this.viewsUnderWay.update((count) => count - 1);
  }
}

function patience(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, PATIENCE));
}
