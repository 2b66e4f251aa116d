import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';
import { CoreHttpService } from '../http/core-http.service';

/** The settings that people change for themselves. */
@Injectable({ providedIn: 'root' })
export class UserSettingsService {
  private readonly coreHttpService = inject(CoreHttpService);
  private settings?: Record<string, unknown>;
  private readonly updates = new Subject<void>();
  readonly settingsUpdated$ = this.updates.asObservable();

  async loadSettings(force = false): Promise<void> {
    if (this.settings && !force) return;
    const request = this.coreHttpService.get<{ settings: Record<string, unknown> }>('user/me/settings');
    this.settings = (await firstValueFrom(request)).settings;
    this.updates.next();
  }

  get(key: string): unknown {
    return this.settings?.[key];
  }
}
