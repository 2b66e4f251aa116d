import { InjectionToken, inject } from '@angular/core';
import type { Settings } from './app-config';
import { JsonSettingsLoader } from './json-settings-loader';

/** Where the configuration comes from. */
export interface SettingsStore {
  /** The parsed settings, or nothing when there are none to be had. */
  load(): Promise<Settings | undefined>;
  save(settings: Settings): Promise<void>;
  clear(): Promise<void>;
}

export const APP_SETTINGS_LOADER = new InjectionToken<SettingsStore>('APP_SETTINGS_LOADER', {
  providedIn: 'root',
  factory: () => inject(JsonSettingsLoader),
});
