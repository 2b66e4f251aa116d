import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { BehaviorSubject, type Observable, catchError, debounceTime, defer, filter, firstValueFrom, map, merge, switchMap } from 'rxjs';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { boardInWork } from '../navigation/addresses';
import { GridService } from './grid.service';
import { NavigationService } from '../navigation/navigation.service';
import { loggedWithRequest } from '../platform/http/logged-with-request';
import { WayUp } from './way-up';

/** One step from the home board down to the current one. */
export interface BreadcrumbEntry {
  /** The panel that leads to the board. */
  name: string;
  gridId: number;
}

interface BreadcrumbTarget {
  /** A board or, in the calendar view, that view. */
  currentId: number;
  origin: NavigationOrigin;
}

/** Changes that follow each other within this time (milliseconds) belong together. */
const QUIET_TIME = 100;

/** The way from the home board to the current one. It follows every navigation. */
@Injectable({ providedIn: 'root' })
export class BreadcrumbPathService {
  private readonly gridService = inject(GridService);
  private readonly wayUp = inject(WayUp);
  private readonly navigationService = inject(NavigationService);
  private readonly router = inject(Router);

  readonly breadcrumbPath$ = new BehaviorSubject<BreadcrumbEntry[]>([]);

  constructor() {
    const { currentGridId$, currentLearningManagementGrid$, currentCalendarViewId$ } = this.navigationService;
    // Whoever stays after all, or has screens loaded ahead, is still where he was.
    const arrivals$ = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    merge(arrivals$, currentGridId$, currentLearningManagementGrid$, currentCalendarViewId$)
      .pipe(
        debounceTime(QUIET_TIME),
        map((change) => this.targetOf(change)),
        switchMap(({ currentId, origin }) =>
          // The last path stays until a board can be found again.
          this.getBreadcrumbPath(currentId, origin).pipe(catchError(loggedWithRequest)),
        ),
      )
      .subscribe((path) => this.breadcrumbPath$.next(path));
  }

  getBreadcrumbPath(currentId: number, origin = NavigationOrigin.GRID): Observable<BreadcrumbEntry[]> {
    return defer(() => this.createPath(currentId, origin));
  }

  /** Without the home board, which is known by its house. */
  async createPath(currentId: number, origin: NavigationOrigin): Promise<BreadcrumbEntry[]> {
    const path: BreadcrumbEntry[] = [];
    const shownId = origin === NavigationOrigin.CALENDAR_VIEW ? this.boardBeforeCalendarView() : currentId;
    if (shownId <= 0 || (await this.isHome(shownId))) return path;
    for await (const { gridId, panel, parentGridId } of this.wayUp.from(shownId)) {
      if (!panel) break;
      path.unshift({ name: panel.name, gridId });
      if (!parentGridId || (await this.isHome(parentGridId))) break;
    }
    return path;
  }

  private isHome(gridId: number): Promise<boolean> {
    return firstValueFrom(this.gridService.isRoot(gridId));
  }

  private targetOf(change: number | NavigationEnd): BreadcrumbTarget {
    const inWork = boardInWork(this.router.url);
    if (inWork) return { currentId: inWork, origin: NavigationOrigin.GRID };
    const origin = typeof change === 'number' ? this.navigationService.origin : areaOf(change);
    switch (origin) {
      case NavigationOrigin.LEARNING_MANAGEMENT:
        return { currentId: this.navigationService.currentLearningManagementGrid, origin };
      case NavigationOrigin.CALENDAR_VIEW:
        return { currentId: this.navigationService.currentCalendarView, origin };
      case NavigationOrigin.GRID:
        return { currentId: this.navigationService.currentGrid, origin };
      default:
        return { currentId: change as number, origin: NavigationOrigin.GRID };
    }
  }

  /** An address opened by itself names the board, but no way that led there. */
  private boardBeforeCalendarView(): number {
    return this.navigationService.getNavigationPath().at(-2) ?? this.navigationService.currentGrid;
  }
}

function areaOf({ urlAfterRedirects: url }: NavigationEnd): NavigationOrigin {
  if (url.includes('learning-management')) return NavigationOrigin.LEARNING_MANAGEMENT;
  return url.includes('calendar-view') ? NavigationOrigin.CALENDAR_VIEW : NavigationOrigin.GRID;
}
