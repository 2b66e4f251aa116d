import { Injectable, inject, signal } from '@angular/core';
import { FeatureFlag } from '../../model/options/feature-flag';
import { AiHttpService } from '../platform/http/ai-http.service';
import { loggedWithRequest } from '../platform/http/logged-with-request';

/** Abilities that an installation may lack. They count as missing until known. */
@Injectable({ providedIn: 'root' })
export class FeatureService {
  private readonly isAiConfigured = signal(false);

  private readonly aiHttpService = inject(AiHttpService);

  constructor() {
    this.refresh();
  }

  /** Somebody has just set it up, or taken it away. */
  refresh(): void {
    this.aiHttpService.get<{ isConfigured: boolean }>('settings/available').subscribe({
      next: ({ isConfigured }) => this.isAiConfigured.set(isConfigured),
      error: loggedWithRequest,
    });
  }

  checkFeature(flag: FeatureFlag): boolean {
    return flag === FeatureFlag.isAiConfigured && this.isAiConfigured();
  }
}
