import { InjectionToken, type Type } from '@angular/core';

/** Loads the dialog, which belongs to the media pool. */
export const MEDIA_POOL_INSERT_DIALOG = new InjectionToken<() => Promise<Type<unknown>>>('MEDIA_POOL_INSERT_DIALOG');
