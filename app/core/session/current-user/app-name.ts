import { InjectionToken } from '@angular/core';

export const APP_NAME = 'dadez-online';

/** The application's name at the identity server (its client id). */
export const appName = new InjectionToken<string>('appName', { providedIn: 'root', factory: () => APP_NAME });
