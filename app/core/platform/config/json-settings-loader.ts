/*
 * Fetches the settings as JSON and turns each failure into a logged message and an undefined
 * result, upon which `AppConfigService` takes its default configuration.
 */
import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { isMissing } from '../http/is-missing';
import { DesktopShellService } from '../terminal/desktop-shell.service';
import type { Settings } from './app-config';
import type { SettingsStore } from './settings-store';

/** Reads the configuration file that is deployed with the application. */
@Injectable({ providedIn: 'root' })
export class JsonSettingsLoader implements SettingsStore {
  private readonly http = inject(HttpClient);
  private readonly desktopShellService = inject(DesktopShellService);

  async load(): Promise<Settings | undefined> {
    // In the desktop shell the path is relative to the page, elsewhere it starts at the root of
    // the host.
    const location = `${this.desktopShellService.isDesktopShell ? './' : ''}/assets/appsettings.json`;
    try {
      // Without `await` a failed request would bypass the catch below and reject the caller's
      // promise.
      return await firstValueFrom(this.http.get<Settings>(location));
    } catch (error) {
      console.error('Error loading Config');
      if (isMissing(error)) console.error(`Can't find file: ${location}`);
      else console.error(error);
      return undefined;
    }
  }

  save(): Promise<void> {
    // Rejects instead of throwing, so callers meet the failure where they await the promise.
    return Promise.reject(new Error('Saving of the settings is not supported by this store'));
  }

  clear(): Promise<void> {
    return Promise.reject(new Error('Clearing of the settings is not supported by this store'));
  }
}
