import { Injectable, inject } from '@angular/core';
import { type Observable, of, tap } from 'rxjs';
import { ValueCache } from '../../platform/cache/value-cache';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { loggedWithRequest } from '../../platform/http/logged-with-request';

/** Seconds: staff may change it while somebody is logged in. */
const REMEMBERED = 300;

export interface TtsSettings {
  ttsVoice: string;
  ttsSpeed: number;
}

@Injectable({ providedIn: 'root' })
export class UserInformationService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly latest = new ValueCache<boolean>(REMEMBERED);
  private known?: boolean | null;

  /** Whether the user wants to hear if an answer was right. What is known counts at once, also without a network. */
  hasAcousticFeedback(): Observable<boolean> {
    const latest$ = this.latest.get(
      this.coreHttpService.get<boolean>('user/me/acousticFeedback').pipe(tap((hasFeedback) => (this.known = hasFeedback))),
    );
    if (this.known == null) return latest$;
    latest$.subscribe({ error: loggedWithRequest });
    return of(this.known);
  }

  getTtsSettings(): Observable<TtsSettings> {
    return this.coreHttpService.get<TtsSettings>('user/me/ttsSettings');
  }
}
