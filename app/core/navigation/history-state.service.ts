import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { type ActivatedRoute, Router } from '@angular/router';
import { type Observable, map } from 'rxjs';
import type { NavigationOrigin } from '../../model/options/navigation-origin';

/** What one screen hands to the next beside the address. Fields not given are absent. */
export interface HistoryState {
  previewIndex?: number;
  editPanelId?: number;
  calendarId?: number;
  /** Set for the editors: the panel belongs to a calendar event. */
  isCalendarManagement?: boolean;
  origin?: NavigationOrigin;
  gridId?: number;
  navigationDate?: Date;
  currentIndex?: number;
  panelName?: string;
  targetId?: number;
  /** The learning-path unit whose progress the pages count for. */
  progressPanelId?: number;
}

/** Passes a record along a navigation and reads it back; it lives in the browser's history entry. */
@Injectable({ providedIn: 'root' })
export class HistoryStateService {
  private readonly router = inject(Router);
  private readonly location = inject(Location);

  navigateWithState(url: string, state: HistoryState): Promise<boolean> {
    return this.router.navigateByUrl(url, { state });
  }

  /** The record of the present history entry, at once and whenever the route's parameters change. */
  getHistoryState(route: ActivatedRoute): Observable<HistoryState> {
    return route.params.pipe(map(() => this.completed(this.currentState, route)));
  }

  get currentState(): HistoryState {
    return (this.location.getState() ?? {}) as HistoryState;
  }

  /** A preview opened by its address alone has no record: the address tells the same. */
  private completed(state: HistoryState, { snapshot }: ActivatedRoute): HistoryState {
    if (snapshot.queryParamMap.get('preview') !== '1') return state;
    return {
      ...state,
      previewIndex: state.previewIndex ?? Number(snapshot.queryParamMap.get('previewIndex') ?? 0),
      editPanelId: state.editPanelId ?? Number(snapshot.paramMap.get('panelId')),
    };
  }
}
