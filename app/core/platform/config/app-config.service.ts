import { Injectable, inject } from '@angular/core';
import { AppConfig, type Settings } from './app-config';
import { APP_SETTINGS_LOADER } from './settings-store';

const VERSION = '3.5.3';

/** Stands for "no such service" in the default configuration. */
export const NOT_CONFIGURED_URL = 'http://';

const NEEDED_IN_BROWSERS = ['adminUrl', 'coreUrl', 'keycloakRealm', 'keycloakUrl'] as const;
/** A configuration is usable when one of these groups is complete. */
const USABLE_GROUPS: readonly (readonly (keyof Settings)[])[] = [
  ['converterUrl', 'keycloakRealm', 'keycloakUrl'],
  NEEDED_IN_BROWSERS,
  ['localProxyUrl', 'coreUrl'],
  ['marketplaceUrl'],
];

/** Paths are joined to these as they are. */
const BASE_URLS = ['coreUrl', 'adminUrl', 'aiUrl', 'h5pUrl', 'converterUrl', 'localProxyUrl', 'marketplaceUrl'] as const;

/** What the application can't start without in a browser, and can't find in the file. */
export class MissingSettings extends Error {
  constructor(readonly names: readonly string[]) {
    const groups = USABLE_GROUPS.map((keys) => keys.join(', ')).join('\n');
    super(`Invalid Configuration file:\nOne of these groups of keys must be complete:\n${groups}`);
  }
}

export function missingSettings(settings: Settings): string[] {
  return NEEDED_IN_BROWSERS.filter((key) => !settings[key]);
}

/** Where the application's services are. Loaded once at start-up, before any screen or service asks. */
@Injectable({ providedIn: 'root' })
export class AppConfigService {
  private readonly settingsStore = inject(APP_SETTINGS_LOADER);
  private appConfig?: AppConfig;

  async loadAppConfig(): Promise<AppConfig> {
    let settings = await this.readSettings();
    if (!settings) {
      console.info('using default config');
      settings = this.createDefaultConfig();
    }
    this.validateConfig(settings);
    for (const key of BASE_URLS) settings[key] &&= settings[key].replace(/\/?$/, '/');
    this.appConfig = new AppConfig(settings, VERSION);
    return this.appConfig;
  }

  getAppConfig(): AppConfig {
    if (!this.appConfig) throw new Error('Config not loaded');
    return this.appConfig;
  }

  createDefaultConfig(): Settings {
    return {
      converterUrl: NOT_CONFIGURED_URL,
      coreUrl: NOT_CONFIGURED_URL,
      keycloakUrl: NOT_CONFIGURED_URL,
      keycloakRealm: 'realm',
      adminUrl: NOT_CONFIGURED_URL,
      localProxyUrl: NOT_CONFIGURED_URL,
      h5pUrl: NOT_CONFIGURED_URL,
      qrLoginUrl: NOT_CONFIGURED_URL,
      marketplaceUrl: NOT_CONFIGURED_URL,
      version: '0.0.0',
      aiUrl: NOT_CONFIGURED_URL,
    };
  }

  validateConfig(settings: Settings): void {
    if (USABLE_GROUPS.some((keys) => keys.every((key) => settings[key]))) return;
    throw new MissingSettings(missingSettings(settings));
  }

  private async readSettings(): Promise<Settings | undefined> {
    try {
      return await this.settingsStore.load();
    } catch (error) {
      console.error('Error while loading appconfig', error instanceof Error ? error.message : error);
      return undefined;
    }
  }
}
