import { DestroyRef, Injectable, effect, inject, signal, untracked } from '@angular/core';
import {
  type Observable,
  Subject,
  catchError,
  defer,
  firstValueFrom,
  fromEvent,
  map,
  merge,
  retry,
  switchMap,
  throwError,
  timer,
} from 'rxjs';
import { isUnreachable } from '../../core/platform/http/until-connected';
import { LearningProgressService } from '../../core/resources/learning-paths/learning-progress.service';
import { UnsentAnswers } from '../../core/resources/unsent-answers';
import { KeptAnswers } from './kept-answers';
import { PageState } from './page-state';
import { waitFor } from './patience';

/** Nobody waits longer (milliseconds) for what only counts their progress. */
const PATIENCE = 1000;
/** Milliseconds between two tries to open the session. */
const PAUSE = 5000;

/** Reports the pages that a participant sees, so that they count for learning units. It is an extra: pages never wait for it. */
@Injectable()
export class LearningSession {
  private readonly state = inject(PageState);
  private readonly keptAnswers = inject(KeptAnswers);
  private readonly progressService = inject(LearningProgressService);
  private readonly unsentAnswers = inject(UnsentAnswers);

  private readonly isOpen = signal(false);
  private readonly viewsUnderWay = signal(0);
  /** Without it, nothing here counts. */
  private key?: string;
  private opening: Promise<unknown> = Promise.resolve();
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
    const new$ = this.progressService.createSession(panelId, progressPanelId).pipe(retry({ delay: (error) => this.mayTryAgain(error) }));
    const known = this.keptAnswers.sessionKey;
    const opening$ = (known ? this.goOn(known).pipe(catchError(() => new$)) : new$).pipe(
      map(() => {
        this.key = this.progressService.sessionKey;
        if (!this.state.isClosed) this.keptAnswers.sessionKey = this.key;
      }),
    );
    this.opening = firstValueFrom(opening$).catch((error: unknown) => console.error('The pages will not count for learning units', error));
    this.key = this.completion = undefined;
    this.isOpen.set(true);
  }

  /** Pages that were loaded anew go on with the same session, unless the service has ended it. */
  private goOn(key: string): Observable<void> {
    this.progressService.enterSession(key);
    return this.progressService.viewPage(this.state.currentIndex() + 1);
  }

  /**
   * What is sent from these pages counts for them, also when it gets through only after somebody has opened others. Whoever
   * answers while the session is just being opened waits a moment for it.
   */
  readonly count = <T>(requests$: Observable<T>): Observable<T> =>
    defer(() => waitFor(this.opening, PATIENCE)).pipe(switchMap(() => requests$.pipe(this.progressService.countFor(this.key))));

  /** Ends the session, once. Who leaves doesn't wait until a slow service has counted the last page. */
  completeSession(): Promise<void> {
    this.isOpen.set(false);
    this.left$.next();
    this.completion ??= Promise.all([this.opening, this.reports]).then(async () => {
      // Whoever has opened the next unit by now has ended it.
      if (this.key && this.key === this.progressService.sessionKey) await firstValueFrom(this.progressService.completeSession());
      if (this.key === this.keptAnswers.sessionKey) this.keptAnswers.sessionKey = undefined;
    });
    return Promise.race([this.completion, patience()]);
  }

  /**
   * Without a session nothing counts of what somebody learns here. As long as he is at it, the network may come back: then his
   * answers go out at once, and need it.
   */
  private mayTryAgain(error: unknown): Observable<unknown> {
    const failure$ = throwError(() => error);
    if (!isUnreachable(error) || !this.isOpen()) return failure$;
    return merge(timer(PAUSE), fromEvent(window, 'online'), this.left$.pipe(switchMap(() => failure$)));
  }

  private async viewPage(pageNumber: number): Promise<void> {
    this.viewsUnderWay.update((count) => count + 1);
    const view = this.opening
      .then(() => {
        const view$ = this.progressService.viewPage(pageNumber, (error) => this.unsentAnswers.isTemporary(error));
        return firstValueFrom(this.unsentAnswers.outlast(`learningpath/progress/page/${pageNumber}`, view$).pipe(this.count));
      })
      .catch((error: unknown) => console.error(error));
    this.reports = Promise.all([this.reports, view]);
    await Promise.race([view, patience()]);
    this.viewsUnderWay.update((count) => count - 1);
  }
}

function patience(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, PATIENCE));
}
