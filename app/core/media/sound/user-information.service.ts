import { Injectable, inject } from '@angular/core';
import { type Observable, of, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';

export interface TtsSettings {
  ttsVoice: string;
  ttsSpeed: number;
}

@Injectable({ providedIn: 'root' })
export class UserInformationService {
  private readonly coreHttpService = inject(CoreHttpService);
  private acousticFeedback?: boolean | null;

  /** Whether the user wants to hear if an answer was right. Asked until there is an answer, then remembered. */
  hasAcousticFeedback(): Observable<boolean> {
    if (this.acousticFeedback != null) return of(this.acousticFeedback);
    return this.coreHttpService.get<boolean>('user/me/acousticFeedback').pipe(tap((hasFeedback) => (this.acousticFeedback = hasFeedback)));
  }

  getTtsSettings(): Observable<TtsSettings> {
    return this.coreHttpService.get<TtsSettings>('user/me/ttsSettings');
  }
}
