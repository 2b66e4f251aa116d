/*
 * Turns board, panel and view ids into addresses and hands them to the router. The ids, the area
 * (`origin`) and the way back are held by `CurrentPlace`. The address getters read that state at
 * the moment of the call, so a method that opens a board first changes the way back, then sets the
 * new id, and only then asks for the address. Editors and some administration screens get further
 * values through the browser's history state, while others carry the way back in their `path`
 * parameter.
 */
import { Injectable, inject } from '@angular/core';
import { type OnSameUrlNavigation, RouteReuseStrategy, Router } from '@angular/router';
import { type Observable, catchError, firstValueFrom, of } from 'rxjs';
import type { Panel } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { CoreHttpService } from '../platform/http/core-http.service';
import { LearningPathNavigationService } from '../resources/learning-paths/learning-path-navigation.service';
import { SessionKeys } from '../session/identity/session-keys';
import { addresses, appendQueryParams, pathQuery } from './addresses';
import { CurrentPlace } from './current-place';
import { type HistoryState, HistoryStateService } from './history-state.service';
import { type WayBack, boardsOf, lastStop } from './way-back';

/** Says where the user is, and opens every screen of the application. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  /**
   * Start of the HTTP request in `navigateBackFromGrid`, not an address of the router.
   */
  readonly GridsUrl = 'grids';

  /** The panels touched in the portrait layout. */
  mobilePanelPath: number[] = [];

  private readonly router = inject(Router);
  /**
   * The instance that the router itself asks, which is why `navigateAndReloadPanelEditorById` can
   * change the router's behaviour through it.
   */
  private readonly routeReuseStrategy = inject(RouteReuseStrategy);
  private readonly historyStateService = inject(HistoryStateService);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly coreHttpService = inject(CoreHttpService);
  /**
   * Has to stand above the subjects below: field initialisers run from top to bottom, and those
   * read from it.
   */
  private readonly place = inject(CurrentPlace);

  /**
   * The very subjects of `CurrentPlace`, not copies: a value set here is seen by everybody who
   * reads them there, and the other way round.
   */
  readonly currentGridId$ = this.place.gridId$;
  readonly currentPanelId$ = this.place.panelId$;
  readonly currentCalendarViewId$ = this.place.calendarViewId$;
  readonly currentLearningManagementGrid$ = this.place.learningManagementGridId$;

  /**
   * Decides in `navigateToGrid` and `getNavigationPath` which of the current ids counts. The
   * `origin` parameters of the panel and editor methods are independent of it and don't change it.
   */
  get origin(): NavigationOrigin {
    return this.place.origin;
  }

  set origin(origin: NavigationOrigin) {
    this.place.origin = origin;
  }

  /**
   * Not a plain list of board ids: calendar views stand in it as negative numbers and a learning
   * path as 0. Use `boardsOf` or `lastStop` before treating an entry as a board.
   */
  get gridPath(): WayBack {
    return this.place.wayBack;
  }

  set gridPath(wayBack: WayBack) {
    this.place.wayBack = wayBack;
  }

  get currentGrid(): number {
    return this.currentGridId$.value;
  }

  /**
   * Tells the subscribers at once, but opens nothing. Whoever wants the board on the screen calls
   * `navigateToGrid`.
   */
  set currentGrid(id: number) {
    this.currentGridId$.next(id);
  }

  /** The board on which somebody is, or from which he opened a staff screen, in whatever area. */
  get currentBoard(): number {
    return this.place.board;
  }

  get currentPanel(): number {
    return this.currentPanelId$.value;
  }

  set currentPanel(id: number) {
    this.currentPanelId$.next(id);
  }

  /**
   * `navigateToGrid` takes a value of 0 or less to mean that no view is known.
   */
  get currentCalendarView(): number {
    return this.currentCalendarViewId$.value;
  }

  set currentCalendarView(id: number) {
    this.currentCalendarViewId$.next(id);
  }

  /**
   * Kept apart from `currentGrid`, so a step in learning management leaves the remembered board of
   * the ordinary area as it is.
   */
  get currentLearningManagementGrid(): number {
    return this.currentLearningManagementGrid$.value;
  }

  set currentLearningManagementGrid(id: number) {
    this.currentLearningManagementGrid$.next(id);
  }

  /** Somebody is on his way to another screen: what gets finished on the present one leads him nowhere else. */
  isLeaving(): boolean {
    // The router holds a navigation only while it is under way and null otherwise, so this turns
    // false again once it has succeeded, failed or been cancelled.
    return !!this.router.currentNavigation();
  }

  /**
   * Hands out the stream without `next`, so that subscribers can't change the board through it.
   * They get the present id at once and each later one after it.
   */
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
    return pathQuery(this.gridPath);
  }

  /**
   * Worked out anew at each reading: set `currentGrid` and the way back first, as `openGrid` does.
   */
  get gridUrl(): string {
    return addresses.grid(this.currentGrid, this.gridPath);
  }

  get calendarViewUrl(): string {
    return this.getCalendarViewUrl(this.currentCalendarView, this.currentGrid);
  }

  get learningGridUrl(): string {
    return addresses.learningGrid(this.currentLearningManagementGrid, this.gridPath);
  }

  /**
   * Takes the panel from `currentPanel`, which has to be set before. An origin without a case of
   * its own, such as `PAGE_PREVIEW`, gives the address of the panel on its current board.
   */
  getPanelUrl(origin: NavigationOrigin): string {
    const { currentPanel, currentCalendarView, currentGrid, gridPath } = this;
    switch (origin) {
      case NavigationOrigin.LEARNING_MANAGEMENT:
        return addresses.learningUnit(currentPanel, gridPath);
      case NavigationOrigin.CALENDAR_VIEW:
        return addresses.calendarEvent(currentPanel, currentCalendarView, currentGrid, gridPath);
      default:
        return addresses.panel(currentPanel, currentGrid, gridPath);
    }
  }

  /**
   * Takes the id as an argument, unlike `getPanelUrl`, so the result doesn't depend on
   * `currentPanel`.
   */
  getEditPanelUrl(id: number, origin: NavigationOrigin): string {
    return addresses.panelEditor(id, origin, this.gridPath);
  }

  getEditPageUrl(id: number, origin: NavigationOrigin): string {
    return addresses.pageEditor(id, origin, this.gridPath);
  }

  /**
   * Holds no way back. `navigateToGridEditor` adds it as the `path` parameter.
   */
  getEditGridUrl(id: number): string {
    return addresses.gridEditor(id);
  }

  getCalendarViewUrl(viewId: number, gridId: number): string {
    return addresses.calendarView(viewId, gridId, this.gridPath);
  }

  getPanelRecycleBinUrl(gridId: number): string {
    return addresses.recycleBin(gridId);
  }

  getPanelStatisticUrl(gridId: number): string {
    return addresses.panelStatistic(gridId);
  }

  getUserManagementUrl(): string {
    return addresses.userManagement;
  }

  getCalendarManagementUrl(): string {
    return addresses.calendarManagement;
  }

  getSystemManagementUrl(): string {
    return addresses.systemManagement;
  }

  getPolicyManagementUrl(): string {
    return addresses.policyManagement;
  }

  getCalendarEventManagementUrl(calendarId: number): string {
    return addresses.calendarEventManagement(calendarId);
  }

  getPanelTemplateUrl(): string {
    return addresses.panelTemplates;
  }

  appendQueryParams(url: string, params: Record<string, unknown>): string {
    return appendQueryParams(url, params);
  }

  // Boards and panels

  /** Gives the router's outcome: true when the navigation took place. */
  navigateToGrid(id: number, mode: NavigationMode): Promise<boolean> {
    // The area on screen decides what `id` means: a board, a learning management board or, when
    // returning to a calendar view, possibly the view itself.
    switch (this.origin) {
      case NavigationOrigin.GRID:
        return this.openGrid(id, mode);
      case NavigationOrigin.LEARNING_MANAGEMENT:
        // Pushing the board that is already open would put it into its own way back. Other modes
        // go on even with the same id, because they may still have to shorten or empty the way
        // back.
        if (mode === NavigationMode.NAVIGATION_PUSH && id === this.currentLearningManagementGrid) return Promise.resolve(true);
        // Comes before the new id is set: `changeWayBack` is given only the mode, so the board
        // being left must still be the current one. With the way back [3], a push from board 5 to
        // board 8 should give [3, 5], not [3, 8].
        this.place.changeWayBack(mode);
        this.currentLearningManagementGrid = id;
        return this.router.navigateByUrl(this.learningGridUrl);
      // Only `NAVIGATION_SLEEP` with a known view leads back into the calendar. Each other mode
      // leaves it and opens `id` as a board.
      case NavigationOrigin.CALENDAR_VIEW:
        // After a reload of a staff screen nobody knows which view it was.
        return mode === NavigationMode.NAVIGATION_SLEEP && this.currentCalendarView > 0
          ? this.returnToCalendarView(id)
          : this.openGrid(id, mode);
      // From other origins nothing is opened and no state changes; the caller learns it from
      // false.
      default:
        return Promise.resolve(false);
    }
  }

  /** Opens a board of whatever area, with no way back. */
  navigateToArea(origin: NavigationOrigin.GRID | NavigationOrigin.LEARNING_MANAGEMENT, gridId: number): Promise<boolean> {
    // Has to come first, since `navigateToGrid` picks its branch by the origin. The mode
    // `NAVIGATION_CLEAR` also gets past the shortcut for a board that is already open.
    this.place.enterArea(origin);
    return this.navigateToGrid(gridId, NavigationMode.NAVIGATION_CLEAR);
  }

  /** One step back: along the way that led here, else up to the board that leads to the given one. */
  async navigateBackFromGrid(grid: { id: number }): Promise<boolean> {
    // [3, 7] gives board 7, [3, -12] gives calendar view 12, a final 0 gives the learning path,
    // and an empty way back gives undefined, which leads on to the request below.
    const last = lastStop(this.gridPath);
    // The learning path remembers its own levels, so the way back stays untouched here. True is
    // given without waiting for an outcome.
    if (last === 'learning path') {
      this.learningPathNavigationService.navigateBack();
      return true;
    }
    // The stop that is opened is also taken off: from [3, 7] the user lands on board 7 with [3]
    // left. Without the pop the next step back would lead to 7 again.
    if (last) {
      return 'gridId' in last
        ? this.navigateToGrid(last.gridId, NavigationMode.NAVIGATION_POP)
        : this.navigateBackToCalendarView(last.calendarViewId);
    }
    // Remembered before the wait, so that a navigation made in the meantime can be noticed
    // afterwards.
    const { url } = this.router;
    const parent$ = this.coreHttpService.getBasic<number | null>(`${this.GridsUrl}/parent/${grid.id}`);
    // A failed request becomes null, and `defaultValue` covers an answer that ends without a
    // value, on which `firstValueFrom` would otherwise reject. Both end in false below.
    const parentId = await firstValueFrom(parent$.pipe(catchError(() => of(null))), { defaultValue: null });
    // Two checks are needed: the address differs once another navigation has finished, while
    // `isLeaving` notices one that is still under way.
    if (this.router.url !== url || this.isLeaving()) return true; // somebody has gone on by himself
    // A parent of null or 0 means that there is nowhere to go. The pop does no harm to an empty
    // way back, which simply stays empty.
    return parentId ? this.navigateToGrid(parentId, NavigationMode.NAVIGATION_POP) : false;
  }

  canNavigateBack(): boolean {
    // -1 stands for no board. The way back itself isn't looked at, as `navigateBackFromGrid` can
    // also ask the server for a parent.
    return this.currentGrid !== -1;
  }

  /** The boards passed through and, last, the one (or the calendar view) that the user is on. */
  getNavigationPath(): number[] {
    // Drops calendar views and learning paths: with the way back [3, -12, 7] and board 9 open the
    // result is [3, 7, 9].
    const boards = boardsOf(this.gridPath);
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

  navigateToHome(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.home);
  }

  /**
   * The panel is set first because `getPanelUrl` reads it. `origin` only chooses the kind of
   * address.
   */
  navigateToPanel(id: number, origin = NavigationOrigin.GRID): Promise<boolean> {
    this.currentPanel = id;
    return this.router.navigateByUrl(this.getPanelUrl(origin));
  }

  /**
   * `gridId` and `calendarId` go only into the history state; the address itself uses the current
   * board and view. The history state can hold a real `Date`, which an address could carry only as
   * text.
   */
  navigateToPagePreview(
    panelId: number,
    previewIndex?: number,
    origin = NavigationOrigin.PAGE_PREVIEW,
    calendarId?: number,
    gridId?: number,
    navigationDate?: Date,
  ): Promise<boolean> {
    this.currentPanel = panelId;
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
    // Gives the board that goes into the view's address, so it has to run before the address is
    // built.
    const gridId = this.place.leaveForOtherArea();
    this.currentCalendarView = viewId;
    return this.router.navigateByUrl(this.getCalendarViewUrl(viewId, gridId));
  }

  /**
   * An id of 0 or less is not stored, so an earlier one stays. Session storage belongs to the tab
   * and outlives a reload.
   */
  navigateToMediaPool(): Promise<boolean> {
    const gridId = this.place.leaveForOtherArea();
    // The screens that people open from there lead back to this board.
    if (gridId > 0) sessionStorage.setItem(SessionKeys.GridId, String(gridId));
    return this.router.navigateByUrl(addresses.mediaPool);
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

  /**
   * Calendar, board and date travel in the history state, not in the address: an editor opened
   * from a copied link starts without them.
   */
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
    // Two things are needed to build the editor anew: the strategy must refuse to reuse routes,
    // and 'reload' keeps the router from ignoring a navigation to the address it already shows.
    // The strategy is shared, so the refusal holds for every navigation until it is put back.
    const strategy = this.routeReuseStrategy;
    const usual = strategy.shouldReuseRoute;
    strategy.shouldReuseRoute = () => false;
    try {
      this.currentPanel = id;
      const state = { calendarId, gridId, navigationDate };
      // The `await` matters: with a bare return, `finally` would restore the strategy before the
      // router had asked it.
      return await this.openEditor(this.getEditPanelUrl(id, origin), origin, state, 'reload');
    } finally {
      // Runs after a refused or failed navigation too; otherwise every later one would rebuild its
      // whole screen.
      strategy.shouldReuseRoute = usual;
    }
  }

  /**
   * Passes no history state, unlike `navigateToPageEditorById`, which also tells the editor about
   * calendar management.
   */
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
   * `currentIndex` takes the user back to where he was in the editor, and the other values are
   * handed through again because each navigation brings its own history state.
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

  /**
   * Only a new board is noted in session storage and marked with `isNew=1`.
   */
  navigateToGridEditor(gridId: number, isNew = false, parentId?: number): Promise<boolean> {
    if (isNew) sessionStorage.setItem(SessionKeys.NewGridId, String(gridId));
    // Must come before the address is built, which reads the way back: with [3] and the parent 5
    // the editor gets `path=3,5`. A missing or zero parent adds nothing.
    if (isNew && parentId) this.gridPath = [...this.gridPath, parentId];
    // A new board that is given up again can't say what lay above it.
    return this.openWithWayBack(this.getEditGridUrl(gridId), { isNew: isNew ? 1 : undefined });
  }

  navigateToGridViewEntryEditor(gridId: number): Promise<boolean> {
    return this.openWithWayBack(addresses.gridViewEntryEditor(gridId));
  }

  // Administration

  navigateToUserManagement(gridId?: number): Promise<boolean> {
    // The origin goes along in the history state, so that the screen can tell from which area it
    // was opened.
    return this.historyStateService.navigateWithState(addresses.userManagement, { gridId, origin: this.origin });
  }

  navigateToCalendarManagement(gridId?: number): Promise<boolean> {
    return this.historyStateService.navigateWithState(addresses.calendarManagement, { gridId, origin: this.origin });
  }

  navigateToSystemManagement(gridId?: number): Promise<boolean> {
    return this.historyStateService.navigateWithState(addresses.systemManagement, { gridId, origin: this.origin });
  }

  navigateToCalendarEventManagement(calendarId: number, gridId?: number, navigationDate?: Date): Promise<boolean> {
    return this.historyStateService.navigateWithState(addresses.calendarEventManagement(calendarId), { gridId, navigationDate });
  }

  /**
   * The address is the same for each target; which one is meant stands only in the history state.
   */
  navigateToPoliyManagement(gridId: number, targetId: number, panelName: string): Promise<boolean> {
    return this.historyStateService.navigateWithState(addresses.policyManagement, { gridId, targetId, panelName });
  }

  navigateToPanelRecycleBin(gridId: number): Promise<boolean> {
    return this.openWithWayBack(addresses.recycleBin(gridId));
  }

  /** The place (counted from 0) at which the new panel will stand. */
  navigateToPanelTemplates(parentGridId: number, column: number, row: number): Promise<boolean> {
    return this.router.navigateByUrl(appendQueryParams(addresses.panelTemplates, { parent: parentGridId, x: column, y: row }));
  }

  navigateToDeviceConsole(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.deviceConsole);
  }

  navigateToAdminConsole(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.adminConsole);
  }

  navigateToStatisticConsole(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.statisticConsole);
  }

  navigateToSurveyManagment(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.surveyManagement);
  }

  navigateToListManagment(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.listManagement);
  }

  navigateToSurveyCreation(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.surveyCreation);
  }

  navigateToSurveyEditor(id: number): Promise<boolean> {
    return this.router.navigateByUrl(addresses.surveyEditor(id));
  }

  navigateToSurveyEvaluation(id: number): Promise<boolean> {
    return this.router.navigateByUrl(addresses.surveyEvaluation(id));
  }

  navigateToPanelMarketplace(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.panelMarketplace);
  }

  navigateToEditingHistory(panelId: number): Promise<boolean> {
    return this.openWithWayBack(addresses.editingHistory(panelId));
  }

  /** For screens that lead back to the board: it stands where it stood. */
  private openWithWayBack(url: string, params: Record<string, unknown> = {}): Promise<boolean> {
    // [3, -12, 7] becomes "3,-12,7". An empty way back gives an empty text and so undefined, while
    // a lone 0 stays, because the text "0" counts as true. `path` stands last and wins over one in
    // `params`.
    return this.router.navigateByUrl(appendQueryParams(url, { ...params, path: this.gridPath.join(',') || undefined }));
  }

  private openGrid(id: number, mode: NavigationMode): Promise<boolean> {
    // The id alone isn't enough: in a calendar view `currentGrid` still names the board behind it,
    // and that board has to be opened when asked for.
    const isThere = this.origin === NavigationOrigin.GRID && id === this.currentGrid;
    if (mode === NavigationMode.NAVIGATION_PUSH && isThere) return Promise.resolve(true);
    // Before the id changes, for the same reason as in `navigateToGrid`.
    this.place.changeWayBack(mode);
    this.currentGrid = id;
    return this.router.navigateByUrl(this.gridUrl);
  }

  /** The caller names either the view itself, whose board stays as remembered, or the board to remember. */
  private returnToCalendarView(viewOrGridId: number): Promise<boolean> {
    // With view 12 and board 5 remembered, 12 keeps board 5, while 7 makes board 7 the remembered
    // one. The way back stays as it is in both cases.
    if (viewOrGridId !== this.currentCalendarView) this.currentGrid = viewOrGridId;
    return this.router.navigateByUrl(this.calendarViewUrl);
  }

  private navigateBackToCalendarView(viewId: number): Promise<boolean> {
    // The view has to be taken off first, so that the board from which it was opened comes last:
    // [3, 8, -12] becomes [3, 8].
    this.place.changeWayBack(NavigationMode.NAVIGATION_POP);
    this.currentCalendarView = viewId;
    // Board 8 in that example. When no board is left in the way back, the current one stays.
    this.currentGrid = boardsOf(this.gridPath).at(-1) ?? this.currentGrid;
    return this.router.navigateByUrl(this.calendarViewUrl);
  }

  private openEditor(
    url: string,
    origin: NavigationOrigin,
    state: HistoryState,
    onSameUrlNavigation?: OnSameUrlNavigation,
  ): Promise<boolean> {
    // Stands behind the spread `state` below, so a value of the same name in it can't win. Without
    // `onSameUrlNavigation` the router keeps its usual setting.
    const isCalendarManagement = origin === NavigationOrigin.CALENDAR_MANAGEMENT;
    return this.router.navigateByUrl(url, { state: { ...state, isCalendarManagement }, onSameUrlNavigation });
  }
}
