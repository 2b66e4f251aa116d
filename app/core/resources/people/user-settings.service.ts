import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** What people set for themselves. */
export interface UserSettings {
  /** How large tiles are among the learning contents: 3 large, 2, 1 small. */
  LearningManagementPanelSize: number;
  /** Staff open panels without their sound. */
  SkipTransitionAudio: boolean;
  /** Where new sounds come from: a value of the standard audio options. */
  StandardAudioOption: string;
  UseMediaPoolForFileSelection: boolean;
  /** 0 to 100. */
  Volume: number;
}

/** What those have who never changed a setting. */
const defaults: UserSettings = {
  LearningManagementPanelSize: 2,
  SkipTransitionAudio: false,
  StandardAudioOption: 'SelectFile',
  UseMediaPoolForFileSelection: false,
  Volume: 100,
};

@Injectable({ providedIn: 'root' })
export class UserSettingsService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly updates = new Subject<void>();
  private settings: Partial<UserSettings> = {};
  private hasLoaded = false;
  private loading?: Promise<void>;

  /** The settings have loaded, or one has changed: read them again. */
  readonly settingsUpdated$ = this.updates.asObservable();

  get isLoaded(): boolean {
    return this.hasLoaded;
  }

  /** Loads once, unless forced. After a failure the next call tries again. */
  loadSettings(force = false): Promise<void> {
    if (force || !this.loading) {
      const loading = this.load();
      this.loading = loading;
      loading.catch(() => {
        if (this.loading === loading) this.loading = undefined;
      });
    }
    return this.loading!;
  }

  private async load(): Promise<void> {
    const request = this.coreHttpService.get<{ settings: Partial<UserSettings> }>('user/me/settings');
    this.settings = { ...(await firstValueFrom(request)).settings };
    this.hasLoaded = true;
    this.updates.next();
  }

  get<Key extends keyof UserSettings>(key: Key): UserSettings[Key] | undefined {
    return this.settings[key] ?? undefined;
  }

  /** The new value counts at once, even when it could not be stored. */
  async set<Key extends keyof UserSettings>(key: Key, value: UserSettings[Key]): Promise<void> {
    if (typeof value !== typeof (this.settings[key] ?? defaults[key])) {
      throw new TypeError('New value is not compatible with this setting');
    }
    this.settings = { ...this.settings, [key]: value };
    await this.updateSetting(key, value);
  }

  async updateSetting<Key extends keyof UserSettings>(key: Key, value: UserSettings[Key]): Promise<void> {
    await firstValueFrom(this.coreHttpService.patchData('user/me/settings', { settings: { [key]: value } }));
    this.updates.next();
  }
}
