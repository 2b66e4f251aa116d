/*
 * Keeps the ids of the present board, panel, calendar view and learning board as streams, builds
 * addresses from them and hands these to the router. A move between boards runs in a fixed order:
 * the way back takes in the place being left, then the current id changes, then the address is
 * built from both. When the router has arrived, the address is read back into the same fields; a
 * move that fails is undone in the same way, from the address still in force. `origin` decides
 * which id counts as the present place and which form of address is used.
 */
import { Location } from '@angular/common';
import { Injectable, Injector, inject } from '@angular/core';
import {
  type Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  type OnSameUrlNavigation,
  RouteReuseStrategy,
  Router,
} from '@angular/router';
import { BehaviorSubject, EMPTY, type Observable, type Subscription, catchError, firstValueFrom, from, of, switchMap } from 'rxjs';
import type { Panel } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { CoreHttpService } from '../platform/http/core-http.service';
import { LearningPathNavigationService } from '../resources/learning-paths/learning-path-navigation.service';
import { type HistoryState, HistoryStateService } from './history-state.service';
import { appendQueryParams, readWhereabouts } from './navigation-urls';
import { PanelService } from './panel.service';

/** Boards can lead in a circle: a way back without end would make an address that no server takes. */
const longestWayBack = 100;

/**
 * Knows where the user is, the way that led there, and every address of the application.
 *
 * The address is the truth: it carries the way back in its key `path`, and after every navigation the state is read
 * from it again, so a reload or a copied link restores both.
 */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  readonly GridsUrl = 'grids';

  /** The area in which the user navigates; the screens set it. */
  origin = NavigationOrigin.GRID;

  /**
   * The boards passed through, oldest first. A calendar view stands here as its negated id, behind the board from which
   * it was opened: views and boards are counted separately, so their bare ids could not be told apart.
   */
  gridPath: number[] = [];

  /** The panels touched in the portrait layout. */
  mobilePanelPath: number[] = [];

  /** Each holds its last value, -1 for none, and repeats every assignment, also of an equal value. */
  readonly currentGridId$ = new BehaviorSubject(-1);
  readonly currentPanelId$ = new BehaviorSubject(-1);
  readonly currentCalendarViewId$ = new BehaviorSubject(-1);
  readonly currentLearningManagementGrid$ = new BehaviorSubject(-1);

  /**
   * For services that are looked up only when a method needs them, instead of while this one is
   * being created.
   */
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  /**
   * The very object that the router asks whether a screen may be kept;
   * navigateAndReloadPanelEditorById changes it for a moment.
   */
  private readonly routeReuseStrategy = inject(RouteReuseStrategy);
  private readonly location = inject(Location);
  private readonly historyStateService = inject(HistoryStateService);
  /**
   * The running search for the board of an edited panel. There is at most one: restoreFromUrl ends
   * the old one before it starts another.
   */
  private gridOfEditedPanel?: Subscription;

  constructor() {
    // Before its first navigation the router's url is just "/", so a start on a deep link has to
    // be read from the browser's address.
    this.restoreFromUrl(this.router.url === '/' ? this.location.path() : this.router.url);
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.restoreFromUrl(event.urlAfterRedirects);
      // The user is still where he was; else the next touch on the same tile would seem to lead nowhere.
      if (cameToNothing(event)) this.restoreFromUrl(this.router.url);
    });
  }

  get currentGrid(): number {
    return this.currentGridId$.value;
  }

  set currentGrid(id: number) {
    this.currentGridId$.next(id);
  }

  get currentPanel(): number {
    return this.currentPanelId$.value;
  }

  set currentPanel(id: number) {
    this.currentPanelId$.next(id);
  }

  get currentCalendarView(): number {
    return this.currentCalendarViewId$.value;
  }

  set currentCalendarView(id: number) {
    this.currentCalendarViewId$.next(id);
  }

  get currentLearningManagementGrid(): number {
    return this.currentLearningManagementGrid$.value;
  }

  set currentLearningManagementGrid(id: number) {
    this.currentLearningManagementGrid$.next(id);
  }

  getCurrentGridId(): Observable<number> {
    return this.currentGridId$.asObservable();
  }

  getCurrentPanelId(): Observable<number> {
    return this.currentPanelId$.asObservable();
  }

  getCurrentLearningGridId(): Observable<number> {
    return this.currentLearningManagementGrid$.asObservable();
  }

  // Addresses

  get queryUrl(): string {
    // Begins with "?", so it must be the first query part of an address; appendQueryParams then
    // goes on with "&". The way [3, -4, 7] becomes "?path=3,-4,7", an empty one "?path=", which is
    // read back as no boards.
    return `?path=${this.gridPath.join(',')}`;
  }

  /**
   * Built from the state at the moment of the call: whoever wants the address of another board has
   * to set currentGrid and gridPath first.
   */
  get gridUrl(): string {
    return `/menu/${this.currentGrid}${this.queryUrl}`;
  }

  get calendarViewUrl(): string {
    return this.getCalendarViewUrl(this.currentCalendarView, this.currentGrid);
  }

  get learningGridUrl(): string {
    const id = this.currentLearningManagementGrid;
    // With no board known (-1) the address leads to the area itself, and the way back is left out.
    return id > 0 ? `/learning-management/${id}${this.queryUrl}` : '/learning-management';
  }

  /**
   * Takes the panel from currentPanel, so that must be set before. Origins without a case of their
   * own, such as PAGE_PREVIEW, get the address below the board: board 5 and panel 9 give
   * "/menu/5/9".
   */
  getPanelUrl(origin: NavigationOrigin): string {
    switch (origin) {
      case NavigationOrigin.LEARNING_MANAGEMENT:
        return `/learning-management/preview/${this.currentPanel}${this.queryUrl}`;
      case NavigationOrigin.CALENDAR_VIEW:
        return `/calendar-view/${this.currentCalendarView}/${this.currentGrid}/${this.currentPanel}${this.queryUrl}`;
      default:
        return `/menu/${this.currentGrid}/${this.currentPanel}${this.queryUrl}`;
    }
  }

  /**
   * The learning address has "edit" where readWhereabouts expects an id, so nothing is restored
   * from it; "/panel/9/edit" gives back panel 9.
   */
  getEditPanelUrl(id: number, origin: NavigationOrigin): string {
    const isLearning = origin === NavigationOrigin.LEARNING_MANAGEMENT;
    return this.withWayBack(isLearning ? `/learning-management/edit/${id}` : `/panel/${id}/edit`, origin);
  }

  getEditPageUrl(id: number, origin: NavigationOrigin): string {
    const isLearning = origin === NavigationOrigin.LEARNING_MANAGEMENT;
    return this.withWayBack(isLearning ? `/learning-management/edit/${id}/content` : `/panel/${id}/content/edit`, origin);
  }

  getEditGridUrl(id: number): string {
    return `/grid/${id}/edit`;
  }

  /**
   * Both ids stand in the address, since the view alone wouldn't tell which board to return to
   * after a reload.
   */
  getCalendarViewUrl(viewId: number, gridId: number): string {
    return `/calendar-view/${viewId}/${gridId}${this.queryUrl}`;
  }

  getPanelRecycleBinUrl(gridId: number): string {
    return `/grid/${gridId}/recycle-bin`;
  }

  getPanelStatisticUrl(gridId: number): string {
    return `/grid/${gridId}/statistic`;
  }

  getUserManagementUrl(): string {
    return '/user-management';
  }

  getCalendarManagementUrl(): string {
    return '/calendar-management';
  }

  getSystemManagementUrl(): string {
    return '/system-management';
  }

  getPolicyManagementUrl(): string {
    return '/policy-management';
  }

  getCalendarEventManagementUrl(calendarId: number): string {
    return `/calendar-event-management/${calendarId}`;
  }

  /**
   * Has no leading slash, unlike its neighbours. That makes no difference to navigateByUrl, which
   * takes every address from the root.
   */
  getPanelTemplateUrl(): string {
    return 'panel-templates';
  }

  appendQueryParams(url: string, params: Record<string, unknown>): string {
    return appendQueryParams(url, params);
  }

  // Boards and panels

  /** Gives the router's outcome: true when the navigation took place. */
  navigateToGrid(id: number, mode: NavigationMode): Promise<boolean> {
    // An origin without a case leads nowhere: the answer is false, and neither the state nor the
    // address changes.
    switch (this.origin) {
      case NavigationOrigin.GRID:
        return this.openGrid(id, mode);
      case NavigationOrigin.LEARNING_MANAGEMENT:
        // Pushing the board that is already open would put it on its own way back, so this counts
        // as done.
        if (mode === NavigationMode.NAVIGATION_PUSH && id === this.currentLearningManagementGrid) return Promise.resolve(true);
        // Must come before the new id is set, because a push reads the id of the board being left.
        this.changeWayBack(mode);
        this.currentLearningManagementGrid = id;
        return this.router.navigateByUrl(this.learningGridUrl);
      case NavigationOrigin.CALENDAR_VIEW:
        // SLEEP goes back to the view and leaves the way as it is; the other modes leave the view
        // for a board.
        return mode === NavigationMode.NAVIGATION_SLEEP ? this.returnToCalendarView(id) : this.openGrid(id, mode);
      default:
        return Promise.resolve(false);
    }
  }

  /** One step back: along the way that led here, else up to the board that leads to the given one. */
  async navigateBackFromGrid(grid: { id: number }): Promise<boolean> {
    // The sign tells what the last stop was: -4 leads to calendar view 4, 5 to board 5. With the
    // way [3, 5] the user lands on board 5, and [3] remains.
    const last = this.gridPath.at(-1);
    if (last !== undefined && last < 0) return this.navigateBackToCalendarView(-last);
    if (last !== undefined) return this.navigateToGrid(last, NavigationMode.NAVIGATION_POP);
    if (this.historyStateService.currentState.origin === NavigationOrigin.LEARNING_PATH) {
      // Gives no outcome to wait for, so true only says that the step was handed over.
      this.injector.get(LearningPathNavigationService).navigateBack();
      return true;
    }
    const parent$ = this.injector.get(CoreHttpService).getBasic<number | null>(`${this.GridsUrl}/parent/${grid.id}`);
    // A failed request and one that ends without a value both count as "no parent"; without the
    // default, firstValueFrom would reject on the latter.
    const parentId = await firstValueFrom(parent$.pipe(catchError(() => of(null))), { defaultValue: null });
    // The way is empty here, so POP takes nothing off it; it merely keeps the board being left
    // from being added.
    return parentId ? this.navigateToGrid(parentId, NavigationMode.NAVIGATION_POP) : false;
  }

  canNavigateBack(): boolean {
    return this.currentGrid !== -1;
  }

  /** The boards passed through and, last, the one (or the calendar view) that the user is on. */
  getNavigationPath(): number[] {
    // Calendar views passed through are left out, as their negated ids name no board.
    const boards = this.gridPath.filter((id) => id > 0);
    switch (this.origin) {
      case NavigationOrigin.GRID:
        return [...boards, this.currentGrid];
      case NavigationOrigin.LEARNING_MANAGEMENT:
        return [...boards, this.currentLearningManagementGrid];
      case NavigationOrigin.CALENDAR_VIEW:
        return [...boards, this.currentCalendarView];
      default:
        return boards;
    }
  }

  /**
   * This address carries no way back, so on arrival gridPath is emptied.
   */
  navigateToHome(): Promise<boolean> {
    return this.router.navigateByUrl('/menu');
  }

  navigateToPanel(id: number, origin = NavigationOrigin.GRID): Promise<boolean> {
    // Set first, since getPanelUrl reads it.
    this.currentPanel = id;
    return this.router.navigateByUrl(this.getPanelUrl(origin));
  }

  navigateToPagePreview(
    panelId: number,
    previewIndex?: number,
    origin = NavigationOrigin.PAGE_PREVIEW,
    calendarId?: number,
    gridId?: number,
    navigationDate?: Date,
  ): Promise<boolean> {
    this.currentPanel = panelId;
    // The panel's address already has a query, so the keys are added with "&":
    // "/menu/5/9?path=3&preview=1&previewIndex=0". An index of 0 is kept, an absent one is left
    // out.
    return this.historyStateService.navigateWithState(appendQueryParams(this.getPanelUrl(origin), { preview: 1, previewIndex }), {
      previewIndex,
      editPanelId: panelId,
      calendarId,
      origin,
      gridId,
      navigationDate,
    });
  }

  navigateToCalendarView(viewId: number): Promise<boolean> {
    // Fetches the board before currentGrid becomes 0, and the address brings it back on arrival.
    // From board 7 with the way [3] to view 4, the address is "/calendar-view/4/7?path=3,7".
    const gridId = this.leaveForOtherArea();
    this.currentCalendarView = viewId;
    return this.router.navigateByUrl(this.getCalendarViewUrl(viewId, gridId));
  }

  navigateToMediaPool(): Promise<boolean> {
    this.leaveForOtherArea();
    return this.router.navigateByUrl('media-pool');
  }

  // Editors

  navigateToPanelEditor(
    panel: Panel,
    origin = NavigationOrigin.GRID,
    calendarId?: number,
    gridId?: number,
    navigationDate?: Date,
  ): Promise<boolean> {
    return this.navigateToPanelEditorById(panel.id, origin, calendarId, gridId, navigationDate);
  }

  navigateToPanelEditorById(
    id: number,
    origin = NavigationOrigin.GRID,
    calendarId?: number,
    gridId?: number,
    navigationDate?: Date,
  ): Promise<boolean> {
    this.currentPanel = id;
    return this.openEditor(this.getEditPanelUrl(id, origin), origin, { calendarId, gridId, navigationDate });
  }

  /** Has the editor built anew, also when it is open for this very panel. */
  async navigateAndReloadPanelEditorById(
    id: number,
    origin = NavigationOrigin.GRID,
    calendarId?: number,
    gridId?: number,
    navigationDate?: Date,
  ): Promise<boolean> {
    // Two things would keep the old editor: the router ignores a navigation to the address it is
    // on, which 'reload' overrides, and it keeps the component of an unchanged route, which the
    // replaced method prevents.
    const strategy = this.routeReuseStrategy;
    const usual = strategy.shouldReuseRoute;
    strategy.shouldReuseRoute = () => false;
    try {
      this.currentPanel = id;
      const state = { calendarId, gridId, navigationDate };
      // The await matters: without it, finally would put the usual method back before the router
      // has asked for it.
      return await this.openEditor(this.getEditPanelUrl(id, origin), origin, state, 'reload');
    } finally {
      // Also after a failure, else every later navigation in the application would build its
      // screens anew.
      strategy.shouldReuseRoute = usual;
    }
  }

  navigateToPageEditor(panel: Panel, origin = NavigationOrigin.GRID): Promise<boolean> {
    this.currentPanel = panel.id;
    return this.router.navigateByUrl(this.getEditPageUrl(panel.id, origin));
  }

  navigateToPageEditorById(
    id: number,
    origin = NavigationOrigin.GRID,
    calendarId?: number,
    gridId?: number,
    navigationDate?: Date,
  ): Promise<boolean> {
    this.currentPanel = id;
    return this.openEditor(this.getEditPageUrl(id, origin), origin, { calendarId, gridId, navigationDate });
  }

  /**
   * Doesn't set currentPanel itself; with the default origin, restoreFromUrl reads it from an
   * address such as "/panel/9/content/edit" on arrival.
   */
  navigateBackToPageEditorAfterPreview(
    panelId: number,
    currentIndex?: number,
    calendarId?: number,
    gridId?: number,
    navigationDate?: Date,
    origin = NavigationOrigin.GRID,
  ): Promise<boolean> {
    const state = { currentIndex, calendarId, gridId, navigationDate };
    return this.openEditor(this.getEditPageUrl(panelId, origin), origin, state);
  }

  navigateToGridEditor(gridId: number, isNew = false, parentId?: number): Promise<boolean> {
    if (isNew && parentId) this.gridPath = [...this.gridPath, parentId];
    // The key appears only for a new board, as "/grid/7/edit?isNew=1"; undefined is left out,
    // whereas false would be written as text.
    return this.router.navigateByUrl(appendQueryParams(this.getEditGridUrl(gridId), { isNew: isNew ? 1 : undefined }));
  }

  navigateToGridViewEntryEditor(gridId: number): Promise<boolean> {
    return this.router.navigateByUrl(`grid-view-editor/${gridId}`);
  }

  // Administration

  navigateToUserManagement(gridId?: number): Promise<boolean> {
    // The board travels in the history state, as the address has no place for it; the other
    // administration screens below that take a board do the same.
    return this.historyStateService.navigateWithState(this.getUserManagementUrl(), { gridId });
  }

  navigateToCalendarManagement(gridId?: number): Promise<boolean> {
    return this.historyStateService.navigateWithState(this.getCalendarManagementUrl(), { gridId });
  }

  navigateToSystemManagement(gridId?: number): Promise<boolean> {
    return this.historyStateService.navigateWithState(this.getSystemManagementUrl(), { gridId });
  }

  navigateToCalendarEventManagement(calendarId: number, gridId?: number, navigationDate?: Date): Promise<boolean> {
    const url = this.getCalendarEventManagementUrl(calendarId);
    return this.historyStateService.navigateWithState(url, { gridId, navigationDate });
  }

  navigateToPoliyManagement(gridId: number, targetId: number, panelName: string): Promise<boolean> {
    return this.historyStateService.navigateWithState(this.getPolicyManagementUrl(), { gridId, targetId, panelName });
  }

  navigateToPanelRecycleBin(gridId: number): Promise<boolean> {
    return this.router.navigateByUrl(this.getPanelRecycleBinUrl(gridId));
  }

  /** The place (counted from 0) at which the new panel will stand. */
  navigateToPanelTemplates(parentGridId: number, column: number, row: number): Promise<boolean> {
    // Column comes before row, here and in the address: column 2, row 1 on board 7 gives
    // "panel-templates?parent=7&x=2&y=1".
    return this.router.navigateByUrl(`${this.getPanelTemplateUrl()}?parent=${parentGridId}&x=${column}&y=${row}`);
  }

  navigateToDeviceConsole(): Promise<boolean> {
    return this.router.navigateByUrl('device-console');
  }

  navigateToAdminConsole(): Promise<boolean> {
    return this.router.navigateByUrl('admin-console');
  }

  navigateToStatisticConsole(): Promise<boolean> {
    return this.router.navigateByUrl('statistic-console');
  }

  navigateToSurveyManagment(): Promise<boolean> {
    return this.router.navigateByUrl('survey-management');
  }

  navigateToListManagment(): Promise<boolean> {
    return this.router.navigateByUrl('list-management');
  }

  navigateToSurveyCreation(): Promise<boolean> {
    return this.router.navigateByUrl('surveys/create');
  }

  navigateToSurveyEditor(id: number): Promise<boolean> {
    return this.router.navigateByUrl(`surveys/edit/${id}`);
  }

  navigateToSurveyEvaluation(id: number): Promise<boolean> {
    return this.router.navigateByUrl(`survey-evaluation/${id}`);
  }

  navigateToPanelMarketplace(): Promise<boolean> {
    return this.router.navigateByUrl('panel-marketplace');
  }

  navigateToEditingHistory(panelId: number): Promise<boolean> {
    return this.router.navigateByUrl(`editing-history/panel/${panelId}`);
  }

  private openGrid(id: number, mode: NavigationMode): Promise<boolean> {
    // In a calendar view currentGrid holds the board behind the view. Opening that board is a real
    // move, so the same id means "already there" only in the board area.
    const isThere = this.origin === NavigationOrigin.GRID && id === this.currentGrid;
    if (mode === NavigationMode.NAVIGATION_PUSH && isThere) return Promise.resolve(true);
    this.changeWayBack(mode);
    this.currentGrid = id;
    return this.router.navigateByUrl(this.gridUrl);
  }

  /** The caller names either the view itself, whose board stays as remembered, or the board to remember. */
  private returnToCalendarView(viewOrGridId: number): Promise<boolean> {
    if (viewOrGridId !== this.currentCalendarView) this.currentGrid = viewOrGridId;
    return this.router.navigateByUrl(this.calendarViewUrl);
  }

  private navigateBackToCalendarView(viewId: number): Promise<boolean> {
    // The view leaves the way first, then the nearest board before it becomes current: [3, -4]
    // turns into [3], view 4 and board 3. If no board is left on the way, the present one stays.
    this.gridPath = this.gridPath.slice(0, -1);
    this.currentCalendarView = viewId;
    this.currentGrid = this.gridPath.filter((id) => id > 0).at(-1) ?? this.currentGrid;
    return this.router.navigateByUrl(this.calendarViewUrl);
  }

  /**
   * The place is pushed from the current ids, so this has to run before they change. A mode not
   * named here, such as SLEEP, leaves the way untouched. New arrays are assigned, so one handed
   * out earlier doesn't change.
   */
  private changeWayBack(mode: NavigationMode): void {
    if (mode === NavigationMode.NAVIGATION_PUSH) this.pushPresentPlace();
    if (mode === NavigationMode.NAVIGATION_POP) this.gridPath = this.gridPath.slice(0, -1);
    if (mode === NavigationMode.NAVIGATION_CLEAR) this.gridPath = [];
  }

  private pushPresentPlace(): void {
    const isCalendarView = this.origin === NavigationOrigin.CALENDAR_VIEW;
    const id = isCalendarView ? this.currentCalendarView : this.presentBoard;
    // Neither -1 (none) nor 0 (left for another area) gets onto the way. Once it holds 100 stops,
    // a further one drops the oldest, so the nearest steps back remain.
    if (id > 0) this.gridPath = [...this.gridPath, isCalendarView ? -id : id].slice(-longestWayBack);
  }

  private get presentBoard(): number {
    return this.origin === NavigationOrigin.LEARNING_MANAGEMENT ? this.currentLearningManagementGrid : this.currentGrid;
  }

  /** Puts the present place on the way back; gives the board to return to. */
  private leaveForOtherArea(): number {
    const gridId = this.presentBoard;
    this.pushPresentPlace();
    // With 0 no board counts as open, so a later push to the same board isn't taken for "already
    // there" and does navigate. It also keeps a second push from adding that board again.
    this.currentGrid = 0;
    return gridId;
  }

  private withWayBack(url: string, origin: NavigationOrigin): string {
    // The commas are encoded here, [3, 7] as "path=3%2C7", and decoded again when the address is
    // read. Editors opened from other areas carry no way.
    return origin === NavigationOrigin.GRID ? appendQueryParams(url, { path: this.gridPath.join(',') }) : url;
  }

  private openEditor(
    url: string,
    origin: NavigationOrigin,
    state: HistoryState,
    onSameUrlNavigation?: OnSameUrlNavigation,
  ): Promise<boolean> {
    const isCalendarManagement = origin === NavigationOrigin.CALENDAR_MANAGEMENT;
    // The details go into the browser's history entry, not into the address. Without a value for
    // onSameUrlNavigation the router's own setting applies.
    return this.router.navigateByUrl(url, { state: { ...state, isCalendarManagement }, onSameUrlNavigation });
  }

  /**
   * Ids that the address doesn't name keep their last value, so "/panel/9/edit" leaves the
   * calendar view as it was. The way back, in contrast, is replaced each time, by an empty one if
   * the address has none.
   */
  private restoreFromUrl(url: string): void {
    const { gridId, panelId, calendarViewId, learningManagementGridId, path } = readWhereabouts(url);
    this.gridOfEditedPanel?.unsubscribe(); // its late answer would move the user back
    if (learningManagementGridId) this.currentLearningManagementGrid = learningManagementGridId;
    if (calendarViewId) this.currentCalendarView = calendarViewId;
    if (gridId) this.currentGrid = gridId;
    if (panelId) this.currentPanel = panelId;
    // Runs only when the address names a panel without its board. Until the answer comes,
    // currentGrid keeps its old value, and if the request fails it stays so.
    if (panelId && !gridId) this.gridOfEditedPanel = this.restoreGridOf(panelId);
    this.gridPath = path;
  }

  /** The address of an editor names the panel alone. */
  private restoreGridOf(panelId: number): Subscription {
    // Not at once: at start-up this service is still being created, and the panel service may ask for it.
    return from(Promise.resolve())
      .pipe(
        switchMap(() => this.injector.get(PanelService).getById(panelId)),
        catchError(() => EMPTY),
      )
      .subscribe((panel) => (this.currentGrid = panel.parentGridId));
  }
}

/** Navigations that another one replaces don't count. */
function cameToNothing(event: Event): boolean {
  // After a redirect or a newer navigation the state may already belong to the next target;
  // restoring the old address would overwrite it. Other cancellations, such as a guard's refusal,
  // do count.
  if (event instanceof NavigationCancel) {
    const { Redirect, SupersededByNewNavigation } = NavigationCancellationCode;
    return event.code !== Redirect && event.code !== SupersededByNewNavigation;
  }
  return event instanceof NavigationError;
}
