import { DatePipe, NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  NgZone,
  afterRenderEffect,
  computed,
  effect,
  inject,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { delay, filter, fromEvent, map } from 'rxjs';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { BackNavigationService } from '../core/navigation/back-navigation.service';
import { ContextMenuDeference } from '../core/boards/context-menu-deference';
import type { Place } from '../core/boards/empty-places';
import { GridBackgroundService } from '../core/boards/grid-background.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { PanelService } from '../core/boards/panel.service';
import { SelectedPanelsService } from '../core/boards/selected-panels.service';
import { NativeAppPlatformService } from '../core/platform/terminal/native-app-platform.service';
import { UserPresence } from '../core/session/activity/user-presence';
import { UserService } from '../core/session/current-user/user.service';
import { ReachableDirective } from '../interaction/reachable.directive';
import { TileVoiceComponent } from '../interaction/voice/tile-voice.component';
import type { Panel } from '../model/board/panel';
import type { PanelColor } from '../model/board/panel-color';
import type { LearningPathAllocation } from '../model/learning-paths/learning-path-allocation';
import { NavigationOrigin } from '../model/options/navigation-origin';
import { IconComponent } from '../shell/icon/icon.component';
import { BarButtonComponent } from '../shell/navbar/bar-button.component';
import { LowerBarComponent } from '../shell/navbar/lower-bar.component';
import { NavbarComponent } from '../shell/navbar/navbar.component';
import { ScrollEdgesDirective } from '../shell/scrollbar/scroll-edges.directive';
import { LearningPathAllocationPanelComponent } from './allocations/learning-path-allocation-panel.component';
import { BoardKeys } from './board/board-keys';
import { isInEditingSpace, rowColor } from './board/board-layout';
import { BoardLoader } from './board/board-loader';
import { BoardNavigation } from './board/board-navigation';
import { BoardSpeech } from './board/board-speech';
import { BoardState } from './board/board-state';
import { BoardTiles } from './board/board-tiles';
import { DateSimulation } from './board/date-simulation';
import { LoadFailure } from './board/load-failure';
import { PanelPress } from './board/panel-press';
import { PanelZoom } from './board/panel-zoom';
import { PanelComponent } from './panel/panel.component';
import { PanelTouch } from './panel/panel-touch';
import { BoardWorkspaceComponent } from './staff/board-workspace.component';
import { StaffToolsComponent } from './staff/staff-tools.component';
import { GridViewEntryNavigatorComponent } from './view-entries/grid-view-entry-navigator.component';

/** Session storage: the days that a calendar view showed last. */
const calendarViewKeys = ['calendarView-From', 'calendarView-To'];

/** The board screen. It wires together what the classes in `board/` do. */
@Component({
  selector: 'frontend-grid',
  imports: [
    BarButtonComponent,
    BoardWorkspaceComponent,
    DatePipe,
    GridViewEntryNavigatorComponent,
    IconComponent,
    LearningPathAllocationPanelComponent,
    LowerBarComponent,
    NavbarComponent,
    NgTemplateOutlet,
    PanelComponent,
    ReachableDirective,
    ScrollEdgesDirective,
    StaffToolsComponent,
    TileVoiceComponent,
  ],
  templateUrl: './grid.component.html',
  styleUrl: './grid.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [
    BoardKeys,
    BoardLoader,
    BoardNavigation,
    BoardSpeech,
    BoardState,
    BoardTiles,
    DateSimulation,
    LoadFailure,
    PanelPress,
    PanelZoom,
  ],
  host: { '[style]': 'background()', '(contextmenu)': '$event.preventDefault()' },
})
export class GridComponent {
  private readonly boardSpeech = inject(BoardSpeech);
  private readonly boardTiles = inject(BoardTiles);
  private readonly panelService = inject(PanelService);
  private readonly panelTouch = inject(PanelTouch);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  protected readonly state = inject(BoardState);
  protected readonly boardKeys = inject(BoardKeys);
  protected readonly boardLoader = inject(BoardLoader);
  protected readonly boardNavigation = inject(BoardNavigation);
  protected readonly dateSimulation = inject(DateSimulation);
  protected readonly loadFailure = inject(LoadFailure);
  protected readonly panelZoom = inject(PanelZoom);
  protected readonly selectedPanelsService = inject(SelectedPanelsService);
  protected readonly background = inject(GridBackgroundService).gridBackgroundString;

  private readonly board = viewChild<ElementRef<HTMLElement>>('board');
  // By name: the enlarged tile isn't one of the board's.
  private readonly tiles = viewChildren<unknown, PanelComponent>('tile', { read: PanelComponent });
  private readonly tileHosts = viewChildren<unknown, ElementRef<HTMLElement>>('tile', { read: ElementRef });
  private readonly pathHosts = viewChildren<unknown, ElementRef<HTMLElement>>('path', { read: ElementRef });

  private readonly isNativeApp = inject(NativeAppPlatformService).isNativeApp;
  protected readonly isAccessibilityActive = toSignal(this.accessibilityService.isActive$, { requireSync: true });
  protected readonly wheelchairMode = this.accessibilityService.wheelchairMode;
  /** For people who use boards and nothing else. */
  protected readonly isAccessibilityAvailable = computed(
    () => this.state.isOnlyViewer() && !!this.accessibilityService.currentConfig?.isAvailable,
  );
  protected readonly hasVoiceControl = this.accessibilityService.hasVoiceControl;
  /** Of several in one place only the last can be seen. It covers the others. */
  protected readonly paths = computed(() => {
    const { rows, columns } = this.state.size();
    const byPlace = new Map<string, LearningPathAllocation[]>();
    for (const path of this.state.grid()?.learningPathAllocations ?? []) {
      const { row, column } = path.position;
      if (row >= rows || column >= columns) continue; // in the editing space
      const place = `${row}/${column}`;
      byPlace.set(place, [path, ...(byPlace.get(place) ?? [])]);
    }
    return [...byPlace.values()].map(([allocation, ...covered]) => ({ allocation, covered }));
  });
  protected readonly hasLowerBar = computed(() => !this.isNativeApp && !!this.accessibilityService.accessibleNavigation());
  protected readonly hasWaysOutAtTop = computed(() => !this.isNativeApp && !(this.hasLowerBar() && this.state.isMediumScreen()));
  protected readonly iconSize = computed(() => (this.state.isMediumScreen() ? 30 : 60));

  constructor() {
    for (const key of calendarViewKeys) sessionStorage.removeItem(key);
    inject(NavigationService).origin = NavigationOrigin.GRID;
    inject(PanelPress);
    this.answerBackRequests();
    this.followTouches();
    this.followAccessibility();
    void this.start(inject(UserService), inject(ActivatedRoute));

    afterRenderEffect(() => {
      const tiles = this.tiles();
      const elements = this.tileHosts().map(({ nativeElement }) => nativeElement);
      const grid = this.state.grid();
      if (grid) untracked(() => this.boardKeys.followTiles(tiles, elements, grid));
    });
    // Upright, a board may be longer than the screen; the next one begins at its top.
    const shownGridId = computed(() => this.state.grid()?.id);
    afterRenderEffect(() => {
      if (shownGridId()) untracked(this.board)?.nativeElement.scrollTo({ top: 0, behavior: 'instant' });
    });
    afterRenderEffect(() => {
      if (!this.state.isEditor()) return;
      const tiles = this.tileHosts().map(({ nativeElement }, index) => ({ item: this.tiles()[index].panel(), element: nativeElement }));
      const paths = this.pathHosts().map(({ nativeElement }, index) => ({ item: this.paths()[index].allocation, element: nativeElement }));
      this.boardTiles.board.set(this.board()?.nativeElement);
      this.boardTiles.onPage.set([...tiles, ...paths]);
    });
    const presence = inject(UserPresence);
    let toldGridId: number | undefined;
    effect(() => {
      if (this.boardLoader.shown() === 0) return;
      this.panelTouch.forgetTouched();
      // Shown anew at midnight, or since staff have changed it, a board that is left standing has nobody to tell.
      const gridId = untracked(this.state.grid)?.id;
      const isLeftStanding = gridId === toldGridId && Date.now() - presence.latest > 60_000;
      toldGridId = gridId;
      if (!isLeftStanding) untracked(() => this.boardSpeech.playGridAudio()).catch((error: unknown) => console.error(error));
    });
  }

  protected readonly openByName = (text: string): Promise<boolean> => this.boardNavigation.tryToOpenPanelByName(text);

  protected readonly pressLogo = (): void => {
    if (this.isAccessibilityActive()) this.boardSpeech.playGridAudio().catch((error: unknown) => console.error(error));
    else this.boardLoader.openRootGrid();
  };

  protected toggleAccessibility(): void {
    this.accessibilityService.isActive$.next(!this.isAccessibilityActive());
  }

  protected isInEditingSpace(panel: Panel): boolean {
    const grid = this.state.grid();
    return !!grid && isInEditingSpace(grid, panel);
  }

  protected colorOf({ position }: LearningPathAllocation): PanelColor {
    return rowColor(this.state.grid()?.gridDesign, position.row);
  }

  protected isSelected({ row, column }: Panel): boolean {
    const selected = this.state.selectedPanel();
    return selected?.row === row && selected.column === column;
  }

  /**
   * Viewers' tiles stay for the next board and only show something else, which is much quicker than new ones. What staff do
   * with a tile belongs to its panel, which views may show more than once.
   */
  protected identify({ id, row, column, meta }: Panel, index: number): string | number {
    if (!this.state.isStaff()) return index;
    return meta?.isReadonly ? `${id} at ${row}/${column}` : String(id);
  }

  protected reloadPanel({ id }: Panel): void {
    this.panelService.getById(id).subscribe({
      next: (panel) => {
        this.state.replacePanel(panel);
        this.panelZoom.update(panel);
      },
      error: (error: unknown) => console.error(error),
    });
  }

  /** What a tile's menu leaves to the board. */
  protected executePanelDeferredAction(panelId: number, action: ContextMenuDeference): void {
    if (action !== ContextMenuDeference.CreateTaskPanel) return;
    import('./staff/create-task-panel')
      .then(({ createTaskPanel }) => createTaskPanel(this.injector, panelId, this.state.currentGridId(), () => this.boardLoader.reload()))
      .catch((error: unknown) => console.error(error));
  }

  /** In grid lines. An upright screen may show the board turned over. */
  protected placeOnScreen({ row, column }: Place): Place {
    const isTransposed = this.state.isPortrait() && this.state.upright().isTransposed;
    return isTransposed ? { row: column + 1, column: row + 1 } : { row: row + 1, column: column + 1 };
  }

  /** Roles decide what is asked of the core service, so they come first. */
  private async start(userService: UserService, { paramMap }: ActivatedRoute): Promise<void> {
    this.state.setRoles(await userService.getRoles());
    if (this.destroyRef.destroyed) return;
    this.dateSimulation.reset();
    paramMap
      .pipe(
        map((parameters) => parameters.get('gridId')),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((gridId) => this.boardLoader.open(gridId === null ? 1 : Number(gridId)));
  }

  private answerBackRequests(): void {
    const signOff = inject(BackNavigationService).register(() => {
      if (this.state.isRootGrid()) return false;
      this.boardNavigation.navigateBack();
      return true;
    });
    this.destroyRef.onDestroy(signOff);
  }

  private followTouches(): void {
    inject(NgZone).runOutsideAngular(() => {
      // After the click itself: the one that ends a drag must not open the tile.
      fromEvent(window, 'click', { capture: true })
        .pipe(delay(0), takeUntilDestroyed())
        .subscribe(() => this.state.disablePanels.set(false));
    });
  }

  private followAccessibility(): void {
    this.accessibilityService.isActive$
      .pipe(filter(Boolean), takeUntilDestroyed())
      .subscribe(() => this.accessibilityService.startAccessibilityDisableTimer());
  }
}
