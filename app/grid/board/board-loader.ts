import { ApplicationRef, DestroyRef, Injectable, Injector, afterNextRender, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  type MonoTypeOperatorFunction,
  type Observable,
  Subscription,
  concat,
  defer,
  filter,
  from,
  identity,
  map,
  merge,
  skip,
  switchMap,
  tap,
} from 'rxjs';
import { ActivityService } from '../../core/session/activity/activity.service';
import { BoardsAhead } from '../../core/boards/boards-ahead';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { GridService } from '../../core/boards/grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import type { WayBack } from '../../core/navigation/way-back';
import { PanelService } from '../../core/boards/panel.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { Leisure } from '../../core/platform/browser/leisure';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { isUnreachable, untilConnected } from '../../core/platform/http/until-connected';
import { Presses } from '../../core/platform/browser/presses';
import { DateTimeProvider } from '../../core/platform/date-time/date-time-provider';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { Grid } from '../../model/board/grid';
import { NavigationMode } from '../../model/options/navigation-mode';
import { GridViewEntryContextMenuService } from '../view-entries/grid-view-entry-context-menu.service';
import { panelTarget } from '../panel/panel-target';
import { BoardState } from './board-state';
import { DateSimulation } from './date-simulation';
import { type LoadError, LoadFailure, toLoadError } from './load-failure';
import { findNameTree } from './name-tree';
import { PanelZoom } from './panel-zoom';
import type { Panel } from '../../model/board/panel';
import { hasWebPage } from '../panel/panel-look';

/** Milliseconds after a board was shown; whoever only passes through doesn't pay for what can wait. */
const EXTRAS_AFTER = 50;
/** Milliseconds after a board was asked for, whether it has come by then or not. */
const ARRIVAL_AFTER = 250;

interface LoadedBoard {
  /** With the panels of its views. */
  grid: Grid;
  withoutViews: Grid;
  /** On which it looks so. */
  day: Date;
}

interface ShownBoard extends LoadedBoard {
  wayBack: WayBack;
}

/** Without a network people come back from a page to the board that was shown last, and from everywhere to their home board. */
@Injectable({ providedIn: 'root' })
class ShownBoards {
  /** The home board and, last, the latest one. */
  boards: readonly ShownBoard[] = [];
}

/** Brings boards onto the screen, and people home when one can't be had. */
@Injectable()
export class BoardLoader {
  private readonly state = inject(BoardState);
  private readonly dateSimulation = inject(DateSimulation);
  private readonly loadFailure = inject(LoadFailure);
  private readonly panelZoom = inject(PanelZoom);
  private readonly gridService = inject(GridService);
  private readonly boardsAhead = inject(BoardsAhead);
  private readonly leisure = inject(Leisure);
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly gridViewEntryContextMenuService = inject(GridViewEntryContextMenuService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);
  private readonly activityService = inject(ActivityService);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  private readonly toastService = inject(ToastService);
  private readonly presses = inject(Presses);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly applicationRef = inject(ApplicationRef);

  /** Counts the boards shown, also those shown anew: their tiles are on the page when it changes. */
  readonly shown = signal(0);

  private loading?: Subscription;
  private extras?: ReturnType<typeof setTimeout>;
  private arrival?: ReturnType<typeof setTimeout>;
  private nameTreeLoading?: Subscription;
  private later?: Subscription;
  private lastLoadError?: LoadError;
  /** Why somebody is on his way home. He is told when he is there; else the screen itself says what is wrong. */
  private missedBoard?: { error: unknown };
  private readonly shownBoards = inject(ShownBoards);
  /** It is on the screen still, and only its address comes back. */
  private keptBoardId?: number;
  /** Nobody is led back to it. */
  private refusedBoardId?: number;
  private following?: Subscription;

  constructor() {
    // The first value is the day for which the first board is loaded anyway.
    inject(DateTimeProvider)
      .currentDate$.pipe(skip(1), takeUntilDestroyed())
      .subscribe((day) => this.follow(day));
    toObservable(this.state.isRootGrid)
      .pipe(
        switchMap((isRootGrid) => (isRootGrid ? this.activityService.homeLeftStanding$ : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.followRootGrid());
    // Somebody turned the device: the board may have another background for that.
    toObservable(this.state.isPortrait)
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => this.applyDesign(this.state.grid()));
    this.destroyRef.onDestroy(() => {
      this.loading?.unsubscribe();
      this.following?.unsubscribe();
      clearTimeout(this.arrival);
      this.endExtras();
    });
  }

  /** Another board than before. The one before can be seen until the new one is there. */
  open(gridId: number): void {
    this.loadFailure.clear();
    this.lastLoadError = undefined;
    this.state.currentGridId.set(gridId);
    const isKept = gridId === this.keptBoardId && gridId === this.state.grid()?.id;
    this.keptBoardId = undefined;
    this.state.isOpening.set(!isKept);
    if (!isKept) this.presses.screenIsComing();
    if (isKept) this.shown.update((count) => count + 1);
    this.load(gridId, isKept ? untilConnected() : identity);
    clearTimeout(this.arrival);
    this.arrival = setTimeout(() => this.watchActivity(), ARRIVAL_AFTER);
    this.gridService.getRootGridId().subscribe({
      next: (rootGridId) => {
        this.state.rootGridId.set(rootGridId);
        if (rootGridId === this.state.currentGridId()) this.arriveHome();
      },
      error: (error: unknown) => {
        console.error(error);
        this.state.rootGridId.set(-1); // better a way home too many than none
      },
    });
  }

  reload(): void {
    this.load(this.state.currentGridId());
  }

  /** Clears the way back. */
  openRootGrid(): void {
    this.dateSimulation.reset();
    const isStillWanted = this.watchPlace(); // whoever has gone on by then isn't called back
    this.gridService.getRootGridId().subscribe({
      next: (rootGridId) => {
        if (!isStillWanted()) return;
        const isHere = rootGridId === this.state.currentGridId();
        if (isHere && this.lastLoadError) {
          this.fail('grid', this.lastLoadError, () => this.reload());
          return;
        }
        this.selectedPanelsService.selectedPanelIds = [];
        void this.navigationService.navigateToGrid(rootGridId, NavigationMode.NAVIGATION_CLEAR);
        this.navigationService.mobilePanelPath = [];
        // After a failure: its address is on the screen already, so going there loads nothing.
        if (isHere && !this.state.grid()) this.reload();
      },
      error: (error: unknown) => {
        console.error(error);
        if (isStillWanted() && !this.stayOnBoard(error)) this.fail('id', toLoadError(error), () => this.openRootGrid());
      },
    });
  }

  /** Reads the board anew without the ceremony of opening one. */
  refresh(gridId = this.state.currentGridId()): Observable<Grid> {
    return this.read(gridId).pipe(
      map(({ grid }) => grid),
      // Somebody may have gone on to another board.
      tap((grid) => grid.id === this.state.currentGridId() && this.state.grid.set(grid)),
    );
  }

  private follow(day: Date): void {
    // Today comes by itself, perhaps on a device that has just woken and is still without a network.
    const isToday = day.toDateString() === new Date().toDateString();
    this.load(this.state.currentGridId(), isToday ? untilConnected() : identity);
  }

  /** Staff may have changed the home board of a terminal, or given it another one, and nobody touches it. */
  private followRootGrid(): void {
    if (this.state.isStaff()) return; // they may be working here
    const isStillHere = this.watchPlace();
    this.following?.unsubscribe(); // it may still be waiting for the network
    this.following = defer(() => this.gridService.findRootGridId())
      .pipe(
        filter(isStillHere),
        tap((rootGridId) => rootGridId !== this.state.currentGridId() && this.openRootGrid()),
        switchMap((rootGridId) => this.read(rootGridId)),
        untilConnected(), // a device that has just woken may still be without a network
        filter(isStillHere),
      )
      .subscribe({
        next: (board) => {
          if (this.isNews(board)) return this.show(board);
          this.readPagesAnew(board);
          this.loadNameTree(); // it says which tiles are new
        },
        error: loggedWithRequest, // the next time comes soon
      });
  }

  /** Pages aren't part of their board, but some tiles look like one: given their panel anew, they read them. So do web pages. */
  private readPagesAnew({ grid: { panels } }: LoadedBoard): void {
    const isWebFace = ({ panelContentDescriptors: [face] }: Panel) => hasWebPage(face);
    const webFaces = new Map(panels.filter(isWebFace).map(({ id, panelContentDescriptors }) => [id, { panelContentDescriptors }]));
    const isRead = ({ id, settings }: Panel) => settings.inheritPageContent || webFaces.has(id);
    this.state.grid.update((grid) =>
      grid?.panels.some(isRead)
        ? grid.with({ panels: grid.panels.map((panel) => (isRead(panel) ? panel.with(webFaces.get(panel.id) ?? {}) : panel)) })
        : grid,
    );
  }

  /** Tells later whether somebody is still on the board that he is on now. */
  private watchPlace(): () => boolean {
    const gridId = this.state.currentGridId();
    return () => !this.destroyRef.destroyed && gridId === this.state.currentGridId();
  }

  private isNews({ grid }: LoadedBoard): boolean {
    const shown = this.state.grid();
    return grid.id === shown?.id && !this.state.isOpening() && written(grid) !== written(shown);
  }

  private load(gridId: number, patience: MonoTypeOperatorFunction<LoadedBoard> = identity): void {
    this.panelZoom.close();
    this.loading?.unsubscribe();
    this.endExtras();
    const loading = (this.loading = new Subscription()); // what fails at once may begin the next one
    loading.add(
      defer(() => this.read(gridId)) // each try asks anew
        .pipe(patience)
        .subscribe({
          next: (board) => this.show(board),
          error: (error: unknown) => {
            console.error(error);
            if (this.stayOnBoard(error)) return;
            this.refusedBoardId = gridId;
            this.missedBoard = { error };
            this.lastLoadError = toLoadError(error);
            this.openRootGrid();
          },
        }),
    );
  }

  /** Without a network the board on the screen is better than none: people speak by it. Tells whether it stays. */
  private stayOnBoard(error: unknown): boolean {
    const { boards } = this.shownBoards;
    const kept = boards.find(({ grid }) => grid.id === this.state.currentGridId()) ?? boards.at(-1);
    if (!kept || kept.grid.id === this.refusedBoardId || !isUnreachable(error)) return false;
    const { grid: board, day, wayBack } = kept;
    const isShown = board.id === this.state.grid()?.id;
    // Whoever finds the board that he wanted misses nothing.
    if (isShown || board.id !== this.state.currentGridId()) showFailure(this.toastService, { summary: 'Ebene nicht verfügbar' }, error);
    if (!isShown) this.show(kept);
    this.state.isOpening.set(false);
    this.presses.screenHasChanged(); // no other comes: whoever tries again is heard
    this.missedBoard = undefined;
    this.lastLoadError = undefined;
    if (board.id === this.state.currentGridId()) {
      this.shown.update((count) => count + 1);
      const chosen = this.dateSimulation.simulatedDate();
      const isToday = chosen.toDateString() === new Date().toDateString();
      // Else today's meals would stand under tomorrow's date.
      if (!isToday && day.getTime() !== chosen.getTime()) this.dateSimulation.setDate(day);
      else this.load(board.id, untilConnected());
      return true;
    }
    this.keptBoardId = board.id;
    this.navigationService.gridPath = wayBack;
    void this.navigationService.navigateToGrid(board.id, NavigationMode.NAVIGATION_SLEEP);
    return true;
  }

  private read(gridId: number): Observable<LoadedBoard> {
    return this.gridService.getById(gridId, this.state.isEditor(), this.state.isCoordinator()).pipe(
      switchMap((withoutViews) => {
        const day = this.dateSimulation.simulatedDate();
        return this.gridViewEntryService.mergeViews(withoutViews, true, day).pipe(map((grid) => ({ grid, withoutViews, day })));
      }),
    );
  }

  private show(board: LoadedBoard): void {
    const { grid, withoutViews } = board;
    this.lastLoadError = this.refusedBoardId = undefined;
    this.tellOfMissedBoard();
    // Before the tiles: they take their colours from it.
    this.applyDesign(grid);
    this.gridViewEntryContextMenuService.setGrid(grid.id);
    const isSameBoard = grid.id === this.state.grid()?.id;
    if (!isSameBoard) {
      this.state.nameTree.set(undefined);
      this.presses.screenHasChanged();
    }
    // Tiles tell of timed pages once; read anew from the cache, the board keeps its tiles.
    this.state.hasTimings.update((hadTimings) => withoutViews.gridViewEntries.length > 0 || (isSameBoard && hadTimings));
    this.state.grid.set(grid);
    this.remember(board);
    this.state.isOpening.set(false);
    // At once: the framework would wait for the next frame, and only then start to build the tiles.
    void Promise.resolve().then(() => this.applicationRef.tick());
    afterNextRender(() => this.shown.update((count) => count + 1), { injector: this.injector });
    this.endExtras(); // a board that is shown anew has its own
    this.extras = setTimeout(() => this.loadExtras(withoutViews), EXTRAS_AFTER);
  }

  private remember(board: LoadedBoard): void {
    const { boards } = this.shownBoards;
    const { currentGrid, gridPath } = this.navigationService;
    // Somebody may be on his way to another board already.
    const wayBack = board.grid.id === currentGrid ? gridPath : (boards.at(-1)?.wayBack ?? gridPath);
    // Until it is known which one is the home board, it may be any of them.
    const { rootGridId } = this.gridService;
    const others = boards.filter(({ grid: { id } }) => id !== board.grid.id && (rootGridId < 0 || id === rootGridId));
    this.shownBoards.boards = [...others, { ...board, wayBack }];
  }

  private tellOfMissedBoard(): void {
    if (!this.missedBoard) return;
    showFailure(
      this.toastService,
      { summary: 'Ebene nicht verfügbar', detail: 'Die gesuchte Ebene ist nicht verfügbar. Sie wurden zur Startebene zurückgeleitet' },
      this.missedBoard.error,
    );
    this.missedBoard = undefined;
  }

  private applyDesign(grid: Grid | undefined): void {
    if (grid) void this.gridBackgroundService.applyGridDesign(grid.id, grid.gridDesign, this.state.isPortrait());
  }

  /** What the board can do without. A failure leaves it as it is. */
  private loadExtras(grid: Grid): void {
    this.dateSimulation.collectDays(grid);
    // Pieces of other boards are closed to whom their own boards are.
    const sources = grid.gridViewEntries.map(({ sourceGridId }) => sourceGridId);
    this.later = from(this.policyHierarchyService.loadRights([...sources, grid.id]))
      .pipe(switchMap(() => concat(this.boardsAhead.untilShown(this.state.readablePanels()), this.useLeisure())))
      .subscribe();
  }

  /** For what competes with the board's own pictures. */
  private useLeisure(): Observable<never> {
    return defer(() => {
      this.leisure.begin();
      this.loadNameTree();
      // Those who build boards need each as it is when they open it.
      if (this.state.isStaff()) return EMPTY;
      return merge(this.boardsAhead.fetchWhileQuiet(this.boardsBehind()), this.boardsAhead.fetchSounds(this.state.readablePanels()));
    });
  }

  private boardsBehind(): number[] {
    const targets = this.state.readablePanels().map(panelTarget);
    return [...new Set(targets.flatMap((target) => (target.kind === 'grid' ? target.gridId : [])))];
  }

  loadNameTree(): void {
    this.nameTreeLoading?.unsubscribe();
    const gridId = this.state.currentGridId();
    this.nameTreeLoading = this.panelService.getKnownNameTree().subscribe({
      next: (roots) => this.state.nameTree.set(findNameTree(roots, gridId)),
      error: (error: unknown) => console.error(error),
    });
  }

  private endExtras(): void {
    clearTimeout(this.extras);
    this.nameTreeLoading?.unsubscribe();
    this.later?.unsubscribe();
  }

  /** Who comes home has left his learning path, if not by its own way back. Here nobody has to be led home. */
  private arriveHome(): void {
    this.activityService.stopRootGridRedirectTimeoutTimer();
    this.learningPathNavigationService.reset();
  }

  /** Whoever leaves without going home leaves the next one at home. */
  private watchActivity(): void {
    const logError = (error: unknown) => console.error(error);
    // The board itself may still be on its way.
    if (this.state.currentGridId() !== this.state.rootGridId()) this.activityService.startRootGridRedirectTimeoutTimer().catch(logError);
    if (!this.isDesktopShell) this.activityService.startLogoutTimer().catch(logError);
  }

  private fail(failedRequest: 'grid' | 'id', error: LoadError, retry: () => void): void {
    this.presses.screenHasChanged();
    this.state.grid.set(undefined);
    this.state.isOpening.set(false);
    this.lastLoadError = undefined;
    this.missedBoard = undefined;
    this.loadFailure.show(failedRequest, error, retry);
  }
}

/** To be compared: services may give the panels in any order. */
function written(grid: Grid): string {
  return JSON.stringify({ ...grid, panels: [...grid.panels].sort((one, other) => one.id - other.id) });
}
