import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ValueCache } from '../../platform/cache/value-cache';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** Seconds: staff may change it while somebody is logged in. */
const REMEMBERED = 300;

export interface TtsSettings {
  ttsVoice: string;
  ttsSpeed: number;
}

@Injectable({ providedIn: 'root' })
export class UserInformationService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly acousticFeedback = new ValueCache<boolean>(REMEMBERED);

  /** Whether the user wants to hear if an answer was right. */
  hasAcousticFeedback(): Observable<boolean> {
    return this.acousticFeedback.get(this.coreHttpService.get<boolean>('user/me/acousticFeedback'));
  }

  getTtsSettings(): Observable<TtsSettings> {
    return this.coreHttpService.get<TtsSettings>('user/me/ttsSettings');
  }
}
