import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  type Observable,
  catchError,
  combineLatest,
  debounceTime,
  distinctUntilChanged,
  filter,
  map,
  merge,
  of,
  switchMap,
  tap,
} from 'rxjs';
import { NavigationService } from '../navigation/navigation.service';
import { PanelNameService } from './panel-name.service';
import { PanelService } from './panel.service';

/** Changes of a name that follow each other within this time (milliseconds) are shown as one. */
const QUIET_TIME = 100;

/** What the panel in the editor is called at the moment. */
@Injectable({ providedIn: 'root' })
export class CurrentPanelNameService {
  private readonly navigationService = inject(NavigationService);
  private readonly panelService = inject(PanelService);
  private readonly panelNameService = inject(PanelNameService);

  /** While somebody listens, each panel that is opened decides where its name comes from. */
  follow(): Observable<string> {
    const { currentPanelId$ } = this.navigationService;
    const name$ = this.panelNameService.name$.pipe(distinctUntilChanged(), debounceTime(QUIET_TIME));
    return merge(
      combineLatest([name$, currentPanelId$]).pipe(map(([name, panelId]) => name ?? `Taste ${panelId}`)),
      currentPanelId$.pipe(switchMap((id) => (id > 0 ? this.takeUpName(id) : EMPTY))),
    );
  }

  private takeUpName(panelId: number): Observable<never> {
    return this.panelService.getById(panelId).pipe(
      // What somebody has called the open panel since then stays.
      filter(({ id }) => !this.panelNameService.isOpen(id)),
      tap((panel) => this.panelNameService.open(panel)),
      // The former name stays; the editor itself reports what it can't load.
      catchError(() => of(undefined)),
      switchMap(() => EMPTY),
    );
  }
}
