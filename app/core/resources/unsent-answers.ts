import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, Injector, inject } from '@angular/core';
import { OAuthService } from 'angular-oauth2-oidc';
import { type MonoTypeOperatorFunction, type Observable, defer, finalize, tap } from 'rxjs';
import { UnsavedChanges } from '../dialogs/unsaved-changes';
import { ReloadMemory } from '../platform/browser/reload-memory';
import { CoreHttpService } from '../platform/http/core-http.service';
import { isUnreachable, untilConnected } from '../platform/http/until-connected';
import { hasValidAccessToken } from '../session/identity/access-token';

/** As it was sent, and can be sent again. */
interface SentAnswers {
  /** Absent: "post". */
  method?: 'put';
  path: string;
  /** The visit in which they were given. */
  panelLogId: number;
  data: unknown;
}

/** What participants have answered and no service has taken yet. Nobody logs out or closes the page without knowing of it. */
@Injectable({ providedIn: 'root' })
export class UnsentAnswers {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly injector = inject(Injector);
  private readonly memory = new ReloadMemory<readonly SentAnswers[]>('unsentAnswers', true);
  private onTheirWay: readonly SentAnswers[] = [];
  private count = 0;

  constructor() {
    inject(UnsavedChanges).watch(() => this.count > 0, { outlivesScreen: true });
    // Somebody has reloaded the application before they had arrived.
    for (const { method, path, panelLogId, data } of this.memory.take() ?? []) {
      const error = (reason: unknown) => console.error('Answers from before the reload were refused', reason);
      this[method ?? 'post'](path, panelLogId, data).pipe(this.untilSent()).subscribe({ error });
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
    return this.outlasting({ path, panelLogId, data }, () => this.coreHttpService.postData<T>(path, data));
  }

  /** The same for what the service has already, and is to change. */
  put<T>(path: string, panelLogId: number, data: unknown): Observable<T> {
    return this.outlasting({ method: 'put', path, panelLogId, data }, () => this.coreHttpService.putData<T>(path, data));
  }

  /** The pages of this visit keep their answers themselves, and send them once people have gone on. */
  leaveToPages(panelLogId: number): void {
    this.forget((sent) => sent.panelLogId === panelLogId);
  }

  private outlasting<T>(answers: SentAnswers, send: () => Observable<T>): Observable<T> {
    return defer(() => {
      const forget = () => this.forget(({ path, panelLogId }) => path === answers.path && panelLogId === answers.panelLogId);
      forget();
      this.keep([...this.onTheirWay, answers]);
      const error = (reason: unknown) => reason instanceof HttpErrorResponse && !this.isTemporary(reason) && forget();
      return send().pipe(tap({ next: forget, error }));
    });
  }

  private isTemporary(error: unknown): boolean {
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
