import { InjectionToken, type Type } from '@angular/core';

/** Loads the component that shows the contents of a page cell, for code that must not import it: it would pull in the whole page player. */
export const PANEL_CONTENT_DISPLAY = new InjectionToken<() => Promise<Type<unknown>>>('PANEL_CONTENT_DISPLAY');
