import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, Injector, inject } from '@angular/core';
import { OAuthService } from 'angular-oauth2-oidc';
import { type MonoTypeOperatorFunction, type Observable, defer, finalize, lastValueFrom, tap } from 'rxjs';
import { UnsavedChanges } from '../dialogs/unsaved-changes';
import { ReloadMemory } from '../platform/browser/reload-memory';
import { CoreHttpService } from '../platform/http/core-http.service';
import { isUnreachable, untilConnected } from '../platform/http/until-connected';
import { hasValidAccessToken } from '../session/identity/access-token';
import { LearningProgressService } from './learning-paths/learning-progress.service';

/** As it was sent, and can be sent again. */
interface SentAnswers {
  /** Absent: "post". */
  method?: 'put';
  path: string;
  /** The visit in which they were given. */
  panelLogId: number;
  /** The learning session for which they count. */
  sessionKey?: string;
  /** Absent: the request says it all. */
  data?: unknown;
}

/** What participants have answered and no service has taken yet. Nobody logs out or closes the page without knowing of it. */
@Injectable({ providedIn: 'root' })
export class UnsentAnswers {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly progressService = inject(LearningProgressService);
  private readonly injector = inject(Injector);
  private readonly memory = new ReloadMemory<readonly SentAnswers[]>('unsentAnswers', true);
  private onTheirWay: readonly SentAnswers[] = [];
  private count = 0;

  constructor() {
    inject(UnsavedChanges).watch(() => this.count > 0, { outlivesScreen: true });
    // Somebody has reloaded the application before they had arrived.
    for (const answers of this.memory.take() ?? []) {
      const sending$ = this.outlasting(answers).pipe(this.progressService.countFor(answers.sessionKey), this.untilSent());
      const sending = lastValueFrom(sending$, { defaultValue: undefined }).then(
        () => undefined,
        (error: unknown) => console.error('Answers from before the reload were refused', error),
      );
      // Somebody may stand before his learning path by now.
      void this.progressService.keepOpenFor(sending).then(() => this.progressService.sessionEnded$.next());
    }
  }

  /** Sends them as `untilConnected` does, and until somebody is logged in again whose login has run out meanwhile. */
  untilSent<T>(): MonoTypeOperatorFunction<T> {
    return (sending$) =>
      defer(() => {
        this.count++;
        return sending$.pipe(
          untilConnected(undefined, (error) => this.isTemporary(error)),
          finalize(() => this.count--),
        );
      });
  }

  /** For what is sent until it gets through: a copy outlasts a reload until the service has answered. The next try replaces it. */
  post<T>(path: string, panelLogId: number, data: unknown): Observable<T> {
    return this.outlasting({ path, panelLogId, data });
  }

  /** The same for what the service has already, and is to change. */
  put<T>(path: string, panelLogId: number, data: unknown): Observable<T> {
    return this.outlasting({ method: 'put', path, panelLogId, data });
  }

  /** The same for a request without data that is tried again by itself: where it fails, nobody waits for it any more. */
  outlast<T>(path: string, request$: Observable<T>): Observable<T> {
    return this.outlasting({ path, panelLogId: -1 }, request$, () => true);
  }

  /** The pages of this visit keep their answers themselves, and send them once people have gone on. */
  leaveToPages(panelLogId: number): void {
    this.forget((sent) => sent.panelLogId === panelLogId);
  }

  private outlasting<T>(
    answers: SentAnswers,
    request$ = defer(() => this.send<T>(answers)),
    isLost = (reason: unknown) => reason instanceof HttpErrorResponse && !this.isTemporary(reason),
  ): Observable<T> {
    return defer(() => {
      const { sessionKey } = this.progressService;
      const forget = () => this.forget((sent) => isSame(sent, { ...answers, sessionKey }));
      forget();
      // Without a protocol or a learning session they count nowhere.
      if (answers.panelLogId >= 0 || sessionKey) this.keep([...this.onTheirWay, { ...answers, sessionKey }]);
      const error = (reason: unknown) => isLost(reason) && forget();
      return request$.pipe(tap({ next: forget, error }));
    });
  }

  private send<T>({ method, path, data }: SentAnswers): Observable<T> {
    if (method === 'put') return this.coreHttpService.putData(path, data);
    return data === undefined
      ? (this.coreHttpService.postWithBasicResponse(path) as Observable<T>)
      : this.coreHttpService.postData(path, data);
  }

  /** There is no network, or nobody has logged in again whose login has run out meanwhile. */
  isTemporary(error: unknown): boolean {
    if (!(error instanceof HttpErrorResponse && error.status === 401)) return isUnreachable(error);
    const oauthService = this.injector.get(OAuthService);
    return !!oauthService.getAccessToken() && !hasValidAccessToken(oauthService);
  }

  private forget(isMeant: (sent: SentAnswers) => boolean): void {
    if (this.onTheirWay.some(isMeant)) this.keep(this.onTheirWay.filter((sent) => !isMeant(sent)));
  }

  private keep(answers: readonly SentAnswers[]): void {
    this.onTheirWay = answers;
    this.memory.keep(answers.length > 0 ? answers : undefined);
  }
}

/** A newer word of the same visit. */
function isSame(first: SentAnswers, second: SentAnswers): boolean {
  const isSameVisit = first.panelLogId === second.panelLogId && (first.panelLogId >= 0 || first.sessionKey === second.sessionKey);
  return isSameVisit && first.path === second.path;
}
