import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';
import { CoreHttpService } from '../http/core-http.service';

/** What those have who never changed a setting. */
const defaults: Readonly<Record<string, unknown>> = {
  SkipTransitionAudio: false,
  StandardAudioOption: 'SelectFile',
  UseMediaPoolForFileSelection: false,
  Volume: 100,
};

/** The settings that people change for themselves. */
@Injectable({ providedIn: 'root' })
export class UserSettingsService {
  private readonly coreHttpService = inject(CoreHttpService);
  private settings: Record<string, unknown> = {};
  private hasLoaded = false;
  private readonly updates = new Subject<void>();
  /** After each load and each save. */
  readonly settingsUpdated$ = this.updates.asObservable();

  get isLoaded(): boolean {
    return this.hasLoaded;
  }

  async loadSettings(force = false): Promise<void> {
    if (this.hasLoaded && !force) return;
    const request = this.coreHttpService.get<{ settings: Record<string, unknown> }>('user/me/settings');
    this.settings = (await firstValueFrom(request)).settings;
    this.hasLoaded = true;
    this.updates.next();
  }

  get(key: string): unknown {
    return this.settings[key];
  }

  /** Fails for a value of another type than the setting has. */
  async set(key: string, value: unknown): Promise<void> {
    if (typeof value !== typeof (this.settings[key] ?? defaults[key])) {
      throw new TypeError('New value is not compatible with this setting');
    }
    this.settings = { ...this.settings, [key]: value };
    await this.updateSetting(key, value);
  }

  async updateSetting(key: string, value: unknown): Promise<void> {
    await firstValueFrom(this.coreHttpService.patchData('user/me/settings', { settings: { [key]: value } }));
    this.updates.next();
  }
}
