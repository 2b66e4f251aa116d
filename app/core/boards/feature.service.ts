import { Injectable, inject } from '@angular/core';
import { FeatureFlag } from '../../model/options/feature-flag';
import { AiHttpService } from '../http/ai-http.service';

/** Abilities that an installation may lack. They count as missing until known. */
@Injectable({ providedIn: 'root' })
export class FeatureService {
  private readonly features = new Map<FeatureFlag, boolean>();

  constructor() {
    inject(AiHttpService)
      .get<{ isConfigured: boolean }>('settings/available')
      .subscribe({
        next: ({ isConfigured }) => this.features.set(FeatureFlag.isAiConfigured, isConfigured),
        error: () => this.features.set(FeatureFlag.isAiConfigured, false),
      });
  }

  checkFeature(flag: FeatureFlag): boolean {
    return this.features.get(flag) ?? false;
  }
}
