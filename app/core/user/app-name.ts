import { InjectionToken } from '@angular/core';

/** The application's name at the identity server (its client id). */
export const appName = new InjectionToken<string>('appName', { providedIn: 'root', factory: () => 'dadez-online' });
