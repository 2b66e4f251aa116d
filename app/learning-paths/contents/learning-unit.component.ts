/*
 * Runs the screen of one board of learning contents: showing, searching, selecting, editing,
 * handing out and dragging its tiles. The state of the board lies in a ContentsBoard provided for
 * this component alone; a new gridId empties the selection and the search and makes it load the
 * other board. Most changes end in a reload of that state, so the tiles follow what is stored.
 * Drops go through a queue of their own, in which each one reads the board, moves the tile and
 * reads the board again before the next begins.
 */
import { CdkDrag, type CdkDragEnd, CdkDragHandle, type CdkDragMove } from '@angular/cdk/drag-drop';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  NgZone,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { rxResource, takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { ContextMenu } from 'primeng/contextmenu';
import {
  EMPTY,
  type Observable,
  Subject,
  catchError,
  concatMap,
  defaultIfEmpty,
  defer,
  delay,
  finalize,
  fromEvent,
  of,
  switchMap,
  tap,
} from 'rxjs';
import { ContextMenuDeference } from '../../core/boards/context-menu-deference';
import { ContextMenuService } from '../../core/boards/context-menu.service';
import { type Place, emptyPlaces } from '../../core/boards/empty-places';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { GridService } from '../../core/boards/grid.service';
import { LearningManagementGridService } from '../../core/boards/learning-management-grid.service';
import { MULTI_PANEL_EDITOR } from '../../core/boards/multi-panel-editor';
import { PanelService } from '../../core/boards/panel.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { action } from '../../core/dialogs/action';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import { findNameTree } from '../../grid/board/name-tree';
import { DraggedPanelService } from '../../grid/drag/dragged-panel.service';
import { PanelDropService } from '../../grid/drag/panel-drop.service';
import { PanelMovePlan } from '../../grid/drag/panel-move-plan';
import { EmptyPanelComponent } from '../../grid/panel/empty-panel.component';
import { PanelComponent } from '../../grid/panel/panel.component';
import { TileSurroundings } from '../../grid/panel/tile-surroundings';
import { createTaskPanel } from '../../grid/staff/create-task-panel';
import type { Panel } from '../../model/board/panel';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { inSlices } from '../../shell/loading/in-slices';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { ContentsBoard } from './contents-board';
import { dropPlace } from './drop-place';
import { PanelHandout } from './panel-handout';
import { type TileSize, tileSizeOf, tileSizes } from './tile-sizes';

/** A board of learning contents: staff build it, change several tiles at once, and hand tiles out to participants. */
@Component({
  selector: 'frontend-learning-unit',
  imports: [
    Button,
    CdkDrag,
    CdkDragHandle,
    ContextMenu,
    EmptyPanelComponent,
    LoadStateComponent,
    LoadedDirective,
    PanelComponent,
    SearchFieldComponent,
  ],
  templateUrl: './learning-unit.component.html',
  styleUrl: './learning-unit.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [ContentsBoard],
})
export class LearningUnitComponent {
  private readonly gridService = inject(GridService);
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);
  private readonly userSettingsService = inject(UserSettingsService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly draggedPanelService = inject(DraggedPanelService);
  private readonly panelDropService = inject(PanelDropService);
  private readonly panelHandout = inject(PanelHandout);
  private readonly toastService = inject(ToastService);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly editPanels = inject(MULTI_PANEL_EDITOR);
  protected readonly selectedPanelsService = inject(SelectedPanelsService);
  protected readonly board = inject(ContentsBoard);

  readonly gridId = input.required<number>();

  protected readonly origin = NavigationOrigin.LEARNING_MANAGEMENT;
  /** Others may look and hand out. */
  protected readonly canEdit = inject(TileSurroundings).canEdit;
  protected readonly background = this.gridBackgroundService.gridBackgroundString;
  /** Until it is known which board is at the top, nothing leads up. */
  private readonly rootGridId = toSignal(
    inject(LearningManagementGridService)
      .getRootLearningManagementGridId()
      .pipe(catchError(() => of(-1))),
  );
  /**
   * While the root id is still undefined the board's own id takes its place, so the board counts
   * as the top one. After a failed request the id is -1, and the board counts as one below the
   * top.
   */
  protected readonly isRoot = computed(() => (this.rootGridId() ?? this.gridId()) === this.gridId());
  /**
   * The board itself is the parameter: the names are asked for again whenever a new state of it is
   * set, so a renamed or added tile can show up in the tree. Until a board is loaded nothing is
   * requested.
   */
  private readonly nameTrees = rxResource({ params: () => this.board.grid(), stream: () => this.panelService.getKnownNameTree() });
  protected readonly nameTree = computed(() =>
    this.nameTrees.hasValue() ? findNameTree(this.nameTrees.value(), this.gridId(), true) : undefined,
  );

  /** As typed; the board is searched on Enter. */
  protected readonly searchTerm = linkedSignal({ source: () => this.gridId(), computation: () => '' });

  /**
   * False until the board is loaded, since the right to create panels comes with its meta data.
   */
  protected readonly mayCreate = computed(() => this.canEdit() && !!this.board.grid()?.meta?.canCreatePanels);
  /** A search may find hundreds. */
  protected readonly shownPanels = inSlices(this.board.panels, this.board.searchText);
  /** Said where nothing can be shown. */
  protected readonly emptiness = computed((): { state: 'loading' | 'failed' | 'empty'; text: string } | undefined => {
    const { found, panels, isSearching } = this.board;
    if (panels().length) return undefined;
    // Whoever may create tiles gets no text on an empty board; only the others are told that there
    // is nothing.
    if (!isSearching()) return this.mayCreate() ? undefined : { state: 'empty', text: 'Auf dieser Ebene gibt es noch nichts.' };
    if (found.error()) return { state: 'failed', text: 'Die Suche ist fehlgeschlagen.' };
    return found.isLoading() ? { state: 'loading', text: '' } : { state: 'empty', text: 'Keine Taste gefunden.' };
  });

  protected readonly tileSizes = tileSizes;
  /**
   * Read once at the start. A stored 3 gives the large tiles; a value that matches none of the
   * sizes gives the middle ones.
   */
  protected readonly tileSize = signal(tileSizeOf(this.userSettingsService.get('LearningManagementPanelSize')));
  /** Tiles fit their texts anew. */
  protected readonly resizeText$ = new Subject<void>();

  /**
   * Hits have no places on this board, so while searching the rows follow from their number: 7
   * hits in 3 columns need Math.ceil(7 / 3) = 3 rows. Before a board is loaded both measures are
   * 1, which also keeps the division from failing.
   */
  protected readonly size = computed(() => {
    const { rows = 1, columns = 1 } = this.board.grid() ?? {};
    return { columns, rows: this.board.isSearching() ? Math.ceil(this.board.panels().length / columns) : rows };
  });

  /** While a tile is dragged none may open. */
  protected readonly areTilesDisabled = signal(false);
  protected readonly highlightedPlace = signal<Place | undefined>(undefined);
  private readonly tiles = viewChild<ElementRef<HTMLElement>>('tiles');
  private readonly tileMenu = viewChild.required(ContextMenu);

  /**
   * The count is of tiles made, not of tiles selected: 3 selected tiles for 2 participants give up
   * to 6, fewer when places are skipped. With 0 no success is announced, yet the selection is
   * emptied and the board reloaded all the same.
   */
  protected readonly handOut = action(() => this.panelHandout.assign(this.board.selectedPanels()), {
    failure: 'Die Teilnehmer konnten nicht geladen werden.',
    done: (count) => {
      this.selectedPanelsService.selectedPanelIds = [];
      const what = count === 1 ? 'Eine Taste wurde' : `${count} Tasten wurden`;
      if (count) this.toastService.success('Erfolgreich', `${what} zugewiesen`, 2000);
      this.board.reload();
    },
  });

  constructor() {
    // Field initializers run before this body, so drops$ exists here although it is declared
    // further down. A drop is subscribed to only when the one before has completed: one that never
    // completed would hold up all later ones, and an error would end the queue.
    this.drops$.pipe(concatMap((drop$) => drop$)).subscribe(); // what was dropped counts, also for those who have gone on
    effect(() => {
      const gridId = this.gridId();
      // Only gridId may set this off. Whatever open reads on its way stays untracked, otherwise a
      // change there would clear the search and the selection.
      untracked(() => this.open(gridId));
    });
    effect(() => {
      const grid = this.board.grid();
      if (grid) void this.gridBackgroundService.applyGridDesign(grid.id, grid.gridDesign);
    });
    // Every click in the window passes through here, so the listener stays outside the zone and
    // doesn't start a change detection by itself. Capturing lets it see clicks whose propagation a
    // tile stops. The callback runs synchronously, so takeUntilDestroyed still finds the injection
    // context of the constructor.
    inject(NgZone).runOutsideAngular(() => {
      // After the click itself: the one that ends a drag must not open the tile.
      fromEvent(window, 'click', { capture: true })
        .pipe(delay(0), takeUntilDestroyed())
        .subscribe(() => this.areTilesDisabled.set(false));
    });
    const contextMenuService = inject(ContextMenuService);
    // A required view child throws when it is read before the view exists, so the menu is
    // registered after the first rendering.
    afterNextRender(() => contextMenuService.addContextMenu(this.tileMenu()));
    this.destroyRef.onDestroy(() => {
      contextMenuService.removeContextMenu(this.tileMenu());
      // The selection belongs to a service that isn't provided here and may outlive this
      // component, so it has to be emptied by hand.
      this.selectedPanelsService.selectedPanelIds = [];
    });
  }

  protected navigateBack(): void {
    this.selectedPanelsService.selectedPanelIds = [];
    void this.navigationService.navigateBackFromGrid({ id: this.gridId() });
  }

  /** Without a text the board is shown again, as it is now. */
  protected search(text: string): void {
    // Setting the text is what starts the search, as the params of the hits depend on it. Spaces
    // alone count as no text.
    this.board.searchText.set(text.trim());
    if (!text.trim()) this.board.loadedGrid.reload();
  }

  /**
   * The editor takes a grid, so the tiles on show, hits included, are passed inside a version of
   * the loaded one. Without a loaded board nothing opens. Afterwards both the board and the hits
   * are asked for again, since either may show what was changed.
   */
  protected onEditMultiple(): void {
    // What was found lies on other boards.
    const grid = this.board.grid()?.with({ panels: [...this.board.panels()] });
    if (grid) this.editPanels(grid, this.injector).subscribe(() => this.board.reload());
  }

  protected onPanelSizeChange(size: TileSize): void {
    this.tileSize.set(size);
    // The texts can only be fitted once the tiles have their new size in the DOM. This runs from
    // an event, outside any injection context, hence the explicit injector.
    afterNextRender(() => this.resizeText$.next(), { injector: this.injector });
    this.userSettingsService
      .set('LearningManagementPanelSize', size.value)
      .catch((error: unknown) => showFailure(this.toastService, 'Die Größe konnte nicht gespeichert werden.', error));
  }

  /** The boxes and menus of a tile have keys of their own. */
  protected openByKey({ target, currentTarget }: Event, tile: PanelComponent): void {
    // A key pressed in an element inside the tile bubbles up with that element as its target and
    // is ignored here; only a key on the focused tile itself opens it.
    if (target === currentTarget) tile.onKeyboardClick().catch((error: unknown) => console.error(error));
  }

  /**
   * Fetches this one tile and puts it into the board and the hits, without loading the rest again.
   * On failure the tile keeps its former state.
   */
  protected reloadPanel({ id }: Panel): void {
    this.panelService.getById(id).subscribe({
      next: (panel) => this.board.replacePanel(panel),
      error: (error: unknown) => console.error(error),
    });
  }

  /**
   * Creating a task is the only deferred action carried out here; any other value is ignored.
   */
  protected executePanelDeferredAction(panelId: number, deference: ContextMenuDeference): void {
    if (deference === ContextMenuDeference.CreateTaskPanel)
      createTaskPanel(this.injector, panelId, this.gridId(), () => this.board.loadedGrid.reload(), { autoCloseOnSuccess: 0 });
  }

  // Dragging

  /** Each is carried out when the one before is done: it may have filled the same place. */
  private readonly drops$ = new Subject<Observable<unknown>>();

  /** Those that were found lie on different boards: their places here mean nothing. */
  protected isDraggable(panel: Panel): boolean {
    return !this.board.isSearching() && this.canEdit() && this.draggedPanelService.canBeMoved(panel);
  }

  protected dragStarted(): void {
    this.tileMenu().hide();
    // Not undone in dragEnded but by the click listener of the constructor, which waits until the
    // click that follows the drag has been handled.
    this.areTilesDisabled.set(true);
  }

  protected dragMove({ pointerPosition }: CdkDragMove): void {
    const tiles = this.tiles()?.nativeElement.getBoundingClientRect();
    // On a board of 400 by 300 pixels at the corner of the window, with 4 columns and 3 rows, a
    // place measures 100 by 100. A pointer at x 230 and y 180 gives column floor((230 - 25) / 100)
    // = 2 and row floor((180 + 25) / 100) = 2, both counted from 0.
    const place = tiles && dropPlace(pointerPosition, tiles, this.size());
    const former = this.highlightedPlace();
    // dropPlace makes a new object for each move, so the signal would change every time. Comparing
    // row and column sets it only when the pointer enters another place or leaves the board.
    if (place?.row !== former?.row || place?.column !== former?.column) this.highlightedPlace.set(place);
  }

  /** The board is read first: somebody else may have changed it meanwhile. */
  protected dragEnded({ source }: CdkDragEnd, panel: Panel): void {
    // Has to be read before the highlight is cleared in the next line: the last place highlighted
    // is where the tile goes.
    const destination = this.highlightedPlace();
    this.highlightedPlace.set(undefined);
    // Dropped beside the board or on its own place: the tile slides back and nothing is requested.
    if (!destination || (destination.row === panel.row && destination.column === panel.column)) {
      source.reset();
      return;
    }
    // Remembered at the moment of the drop, because the drop may wait in the queue while another
    // board is opened. The move still applies to this board, but its result is only shown if the
    // same board is still open.
    const gridId = this.gridId();
    const read = () => this.gridService.getById(gridId, true);
    // Nothing is requested yet: defer reads the board when the queue reaches this drop, so it sees
    // the outcome of the drops before it.
    const drop$ = defer(read).pipe(
      switchMap((grid) => {
        // The move is planned from the tile as it is stored now, not from the one that was
        // dragged, whose place or size may be outdated.
        const current = grid.panels.find(({ id }) => id === panel.id);
        if (!current) throw new Error('The tile is no longer on the board');
        return this.panelDropService.apply(new PanelMovePlan(current, destination, grid, emptyPlaces(grid, false)));
      }),
      catchError((error: unknown) => {
        showFailure(this.toastService, { summary: 'Fehler beim verschieben', detail: 'Taste konnte nicht verschoben werden' }, error);
        // Ends the move without a value. defaultIfEmpty then supplies one, so the board is read
        // again after a failure too, and the transform of the dragged tile is reset at the very
        // end.
        return EMPTY;
      }),
      defaultIfEmpty(undefined),
      // The tiles show the places that are stored, whatever became of this.
      switchMap(read),
      tap((grid) => grid.id === this.gridId() && this.board.loadedGrid.set(grid)),
      catchError(loggedWithRequest),
      finalize(() => source.reset()),
    );
    this.drops$.next(drop$);
  }

  /**
   * Called for the first board and again for every new gridId, as the component is kept when only
   * its input changes. Selection and search belong to the former board and must not carry over to
   * the next.
   */
  private open(gridId: number): void {
    this.selectedPanelsService.selectedPanelIds = [];
    this.board.searchText.set('');
    this.board.gridId.set(gridId);
  }
}
