import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import {
  type Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  Router,
} from '@angular/router';
import { BehaviorSubject, type Subscription } from 'rxjs';
import type { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { PanelService } from '../boards/panel.service';
import { loggedWithRequest } from '../platform/http/logged-with-request';
import { SessionKeys } from '../session/identity/session-keys';
import { HistoryStateService } from './history-state.service';
import { readWayBack, readWhereabouts } from './addresses';
import { type Stop, type WayBack, changedWayBack, withStop } from './way-back';

/**
 * Where the user is, and the way that led there.
 *
 * The address is the truth: it carries the way back, and after every navigation the state is read from it again, so a
 * reload or a copied link restores both. Where an address says nothing of the way, the tab remembers it.
 */
@Injectable({ providedIn: 'root' })
export class CurrentPlace {
  /** The area in which the user navigates; the screens set it. Most staff screens belong to the one from which they were opened. */
  origin: NavigationOrigin = Number(sessionStorage.getItem(SessionKeys.Area) ?? NavigationOrigin.GRID);

  wayBack: WayBack = [];

  /** Each holds its last value, -1 for none, and repeats every assignment, also of an equal value. */
  readonly gridId$ = new BehaviorSubject(-1);
  readonly panelId$ = new BehaviorSubject(-1);
  readonly calendarViewId$ = new BehaviorSubject(-1);
  readonly learningManagementGridId$ = new BehaviorSubject(-1);

  /** Where the user still is while he is on his way to another area. */
  private areaBefore?: NavigationOrigin;

  private readonly panelService = inject(PanelService);
  private readonly historyStateService = inject(HistoryStateService);
  private gridOfEditedPanel?: Subscription;

  constructor() {
    const router = inject(Router);
    const url = router.url === '/' ? inject(Location).path() : router.url;
    this.restoreFromUrl(url);
    if (!readWhereabouts(url).wayBack) this.wayBack = readWayBack(sessionStorage.getItem(SessionKeys.WayBack) ?? '');
    router.events.subscribe((event) => {
      if (event instanceof NavigationEnd || event instanceof NavigationSkipped) this.areaBefore = undefined;
      if (event instanceof NavigationEnd) {
        this.restoreFromUrl(event.urlAfterRedirects);
        sessionStorage.setItem(SessionKeys.WayBack, this.wayBack.join());
        sessionStorage.setItem(SessionKeys.Area, String(this.origin));
      }
      // The user is still where he was; else the next touch on the same tile would seem to lead nowhere.
      if (cameToNothing(event)) {
        this.wayBack = readWayBack(sessionStorage.getItem(SessionKeys.WayBack) ?? '');
        this.restoreFromUrl(router.url);
        this.origin = this.areaBefore ?? this.origin;
        this.areaBefore = undefined;
      }
    });
  }

  /** The board of the area; a calendar view has the one from which it was opened. */
  get board(): number {
    return this.origin === NavigationOrigin.LEARNING_MANAGEMENT ? this.learningManagementGridId$.value : this.gridId$.value;
  }

  changeWayBack(mode: NavigationMode): void {
    this.wayBack = changedWayBack(this.wayBack, mode, this.stop);
  }

  /** On the way to a board of that area. Whoever then stays where he is stays in his own. */
  enterArea(origin: NavigationOrigin): void {
    this.areaBefore ??= this.origin;
    this.origin = origin;
  }

  /** Puts this place on the way back; gives the board to return to. */
  leaveForOtherArea(): number {
    const gridId = this.board;
    this.wayBack = withStop(this.wayBack, this.stop);
    this.gridId$.next(0);
    return gridId;
  }

  private get stop(): Stop {
    return this.origin === NavigationOrigin.CALENDAR_VIEW ? { calendarViewId: this.calendarViewId$.value } : { gridId: this.board };
  }

  private restoreFromUrl(url: string): void {
    const { gridId, panelId, calendarViewId, learningManagementGridId, wayBack } = readWhereabouts(url);
    this.gridOfEditedPanel?.unsubscribe(); // its late answer would move the user back
    if (learningManagementGridId) this.learningManagementGridId$.next(learningManagementGridId);
    if (calendarViewId) this.calendarViewId$.next(calendarViewId);
    if (gridId) this.gridId$.next(gridId);
    if (panelId) this.panelId$.next(panelId);
    if (panelId && !gridId) this.restorePlaceOf(panelId);
    if (wayBack) this.wayBack = wayBack;
    // Pages lead back to the area that they belong to, also after a reload or the browser's way back; previews to their editor.
    if (calendarViewId) this.origin = NavigationOrigin.CALENDAR_VIEW;
    else if (url.startsWith('/learning-management')) this.origin = NavigationOrigin.LEARNING_MANAGEMENT;
    else if (gridId && !url.includes('preview=')) this.origin = NavigationOrigin.GRID;
  }

  private restorePlaceOf(panelId: number): void {
    const { calendarId, isCalendarManagement, gridId = 0 } = this.historyStateService.currentState;
    // The panels of calendars lie together on a board that nobody goes to: people are where they opened the calendars.
    if (!calendarId && !isCalendarManagement) this.gridOfEditedPanel = this.restoreGridOf(panelId);
    else if (gridId > 0) this.gridId$.next(gridId);
  }

  /** The address of an editor names the panel alone. */
  private restoreGridOf(panelId: number): Subscription {
    return this.panelService.getById(panelId).subscribe({
      next: ({ parentGridId }) => this.gridId$.next(parentGridId),
      error: loggedWithRequest, // the editor tells people
    });
  }
}

/** Navigations that another one replaces don't count. */
function cameToNothing(event: Event): boolean {
  if (event instanceof NavigationCancel) {
    const { Redirect, SupersededByNewNavigation } = NavigationCancellationCode;
    return event.code !== Redirect && event.code !== SupersededByNewNavigation;
  }
  return event instanceof NavigationError;
}
