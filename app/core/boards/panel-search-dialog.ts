import { InjectionToken, type Type } from '@angular/core';
import type { Panel } from '../../model/board/panel';

/** What the dialog closes with; nothing when it was cancelled. */
export interface PanelSearchResult {
  panel: Panel;
}

/** Loads the dialog in which a panel is picked, for code that must not import it: it shows the panel's tile. */
export const PANEL_SEARCH_DIALOG = new InjectionToken<() => Promise<Type<unknown>>>('PANEL_SEARCH_DIALOG');
