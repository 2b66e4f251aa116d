import { type Injector, InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Grid } from '../../model/board/grid';

/** Opens the dialog in which staff edit the chosen panels of a board together; gives one value when something was saved. */
export type MultiPanelEditor = (grid: Grid, injector: Injector) => Observable<unknown>;

/** Lets board screens open that dialog without knowing the editors. Provided where there is one. */
export const MULTI_PANEL_EDITOR = new InjectionToken<MultiPanelEditor>('MULTI_PANEL_EDITOR');
