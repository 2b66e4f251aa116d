import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, type Subscription, catchError, filter, firstValueFrom, map, of, switchMap } from 'rxjs';
import { type Place, emptyPlaces } from '../../core/boards/empty-places';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { GridService } from '../../core/boards/grid.service';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Grid } from '../../model/board/grid';
import type { Panel } from '../../model/board/panel';
import { Role } from '../../model/users/role';
import { createPreviewAllocation } from '../../model/learning-paths/learning-path-allocation';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { IconComponent } from '../../shell/icon/icon.component';
import { boardSize, displayedPanels, isInEditingSpace, rowColor } from '../board/board-layout';
import { LearningPathAllocationPanelComponent } from '../allocations/learning-path-allocation-panel.component';
import { PanelComponent } from '../panel/panel.component';
import { MoreRoom, withMoreRoom } from './more-room';
import type { PanelPosition, PanelPositionInput } from './panel-position-dialog-utility';

const boardMissing = { summary: 'Ebene nicht verfügbar', detail: 'Die gesuchte Ebene ist nicht verfügbar.' };

/** Shows a board on which a free place is chosen; the boards below and above it can be reached, too. */
@Component({
  selector: 'frontend-panel-position-dialog',
  imports: [Button, DialogFrameComponent, IconComponent, LearningPathAllocationPanelComponent, PanelComponent],
  templateUrl: './panel-position-dialog.component.html',
  styleUrl: './panel-position-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  // One of its own: the board behind the dialog keeps its colours.
  providers: [GridBackgroundService],
})
export class PanelPositionDialogComponent {
  private readonly dialog = injectDialog<PanelPositionInput, PanelPosition>('Data for PanelPositionDialog is missing');
  private readonly gridService = inject(GridService);
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly moreRoom = inject(MoreRoom);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly input = this.dialog.data;
  private following?: Subscription;

  protected readonly background = this.gridBackgroundService.gridBackgroundString;
  /** With what its views show, and with the rows and columns that were added here. They are stored with the chosen place. */
  protected readonly grid = signal(this.input.grid);
  /** Views and rights are still on their way: until then no place is known to be free. */
  private readonly isPrepared = signal(false);
  protected readonly selectedPlace = signal<Place | undefined>(undefined);
  protected readonly panel = this.input.panel;
  protected readonly leaveOutRest = this.input.leaveOutRest;
  /** Several may be asked for one after the other. */
  protected readonly itemName = (this.input.panel ?? this.input.path)?.name;
  protected readonly allocation = computed(() => createPreviewAllocation(this.grid().id, this.input.path));

  protected readonly size = computed(() => boardSize(this.grid(), true));
  protected readonly panelsToDisplay = computed(() =>
    onePerPlace(displayedPanels(this.grid(), true)).filter((panel) => this.policyHierarchyService.may('Read', panel)),
  );
  /** Learning paths are put on boards by those who look after participants, whoever may make tiles there. */
  private readonly mayCreate = computed(() => !!this.input.path || !!this.grid().meta?.canCreatePanels);
  protected readonly seenGrid = computed(() => this.asSeen(this.grid()));
  protected readonly emptyPanels = computed(() => (this.isPrepared() && this.mayCreate() ? emptyPlaces(this.seenGrid(), true) : []));
  protected readonly canEnlarge = computed(() => {
    if (!this.isPrepared() || !this.mayCreate()) return false;
    const { roles } = this.policyHierarchyService;
    const buildsBoards = roles.includes(Role.Coordinator) || roles.includes(Role.Editor);
    // Whoever only looks after participants needs room for their learning paths, too.
    return (!!this.input.path && !buildsBoards) || this.policyHierarchyService.mayChangeBoard(this.grid().id);
  });
  /** As it is stored. */
  private readonly storedSize = signal(this.input.grid);
  private readonly isTaken = signal(false);
  protected readonly title = computed(() => {
    if (!this.mayCreate()) return 'Auf dieser Ebene dürfen Sie keine Tasten anlegen. Wählen Sie eine andere Ebene für die Taste aus:';
    if (this.isPrepared() && !this.emptyPanels().length && !this.canEnlarge())
      return 'Auf dieser Ebene ist kein Platz frei. Wählen Sie eine andere Ebene für die Taste aus:';
    if (this.isTaken()) return 'Dort liegt inzwischen etwas anderes. Wählen Sie eine andere Stelle aus:';
    return this.panel?.parentGridId === this.grid().id
      ? 'Die vorherige Position der Taste ist belegt. Wählen Sie eine freie Stelle aus:'
      : 'Wählen Sie eine freie Stelle für die Taste aus:';
  });
  protected readonly isRoot = toSignal(
    toObservable(this.grid).pipe(switchMap(({ id }) => this.gridService.isRoot(id).pipe(catchError(() => of(false))))),
    { initialValue: true },
  );

  /** Only editors find the way there: it leads over a tile beside some board. */
  private readonly isHidden = toSignal(
    toObservable(computed(() => this.grid().id)).pipe(switchMap((id) => this.liesBehindEditingSpace(id))),
  );
  private readonly homeBoard = toSignal(this.gridService.dadezRootGrid$.pipe(catchError(loggedWithRequest)));
  /** Who will see the tile, where that may surprise. */
  protected readonly viewers = computed(() => {
    const place = this.selectedPlace();
    if (place && this.isInEditingSpace(place)) return 'Diese Stelle liegt neben der Ebene: Dort sehen nur Bearbeiter die Taste.';
    if (place && this.isHidden()) return 'Zu dieser Ebene führt nur der Bearbeitungsraum: Dort sehen nur Bearbeiter die Taste.';
    if (this.input.studentGuid && this.grid().id === this.homeBoard() && this.growsFor(place))
      return 'Auf dieser Ebene beginnen auch andere: Für alle werden die Tasten kleiner.';
    const isShared = this.input.isForOnePerson && this.input.grid.id === this.homeBoard();
    return isShared ? 'Auf dieser Ebene beginnen auch andere: Alle werden die Taste sehen.' : '';
  });

  constructor() {
    this.show(this.grid());
    this.follow(of(this.grid()));
  }

  /** The board becomes as large as the chosen place needs it; none is chosen yet when a row has just been added. */
  private growsFor(place: Place | undefined): boolean {
    const { rows, columns } = this.storedSize();
    return place ? place.row >= rows || place.column >= columns : this.grid().rows > rows || this.grid().columns > columns;
  }

  protected isInEditingSpace(place: Place): boolean {
    return isInEditingSpace(this.grid(), place);
  }

  protected isSelected({ row, column }: Place): boolean {
    const selected = this.selectedPlace();
    return selected?.row === row && selected.column === column;
  }

  protected colorOf({ row }: Place) {
    return rowColor(this.grid().gridDesign, row);
  }

  /** The panel of a view may stand there twice. */
  protected identify({ id, row, column }: Panel): string {
    return `${id} at ${row}/${column}`;
  }

  protected openGrid(gridId: number): void {
    this.follow(this.gridService.getById(gridId, true));
  }

  protected navigateBack(): void {
    this.follow(
      this.gridService.getParentGrid(this.grid().id).pipe(
        filter((parent) => !!parent),
        // The parent came without the panels beside it.
        switchMap(({ id }) => this.gridService.getById(id, true)),
      ),
    );
  }

  protected enlarge(side: 'rows' | 'columns'): void {
    this.selectedPlace.set(undefined);
    this.grid.update((grid) => withMoreRoom(grid, side));
  }

  /** Somebody else may have put something there since the board was loaded. */
  protected readonly choice = action(
    () =>
      this.gridService.getById(this.grid().id, true).pipe(
        switchMap((grid) => this.withViews(grid)),
        switchMap((grid) => {
          const enlarged = this.withRoomForChoice(grid);
          const place = emptyPlaces(this.asSeen(enlarged), true).find((free) => this.isSelected(free));
          return place ? this.moreRoom.store(grid, enlarged).pipe(map(() => ({ grid, place }))) : of({ grid, place });
        }),
      ),
    {
      failure: boardMissing,
      done: ({ grid, place }) => {
        if (place) return this.dialog.close({ ...place, gridId: grid.id });
        this.show(grid);
        this.isTaken.set(true);
      },
    },
  );

  /** A participant sees only his own learning paths: where those of others lie, there is room for his. */
  private asSeen(grid: Grid): Grid {
    const { studentGuid } = this.input;
    if (!studentGuid) return grid;
    return grid.with({ learningPathAllocations: grid.learningPathAllocations.filter((path) => path.studentGuid === studentGuid) });
  }

  /** No larger than the chosen place needs it. */
  private withRoomForChoice(grid: Grid): Grid {
    const [place, shown] = [this.selectedPlace(), this.grid()];
    if (!place) return grid;
    const { rows, columns } = this.isInEditingSpace(place) ? shown : { rows: place.row + 1, columns: place.column + 1 };
    let enlarged = grid;
    while (enlarged.rows < rows) enlarged = withMoreRoom(enlarged, 'rows');
    while (enlarged.columns < columns) enlarged = withMoreRoom(enlarged, 'columns');
    return enlarged;
  }

  private follow(grid$: Observable<Grid>): void {
    this.following?.unsubscribe(); // the last touch counts
    this.following = grid$
      .pipe(
        switchMap((grid) => this.withViews(grid)),
        switchMap((grid) => this.policyHierarchyService.loadRights([grid.id]).then(() => grid)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: (grid) => {
          this.show(grid);
          this.isPrepared.set(true);
        },
        error: (error: unknown) => showFailure(this.toastService, boardMissing, error),
      });
  }

  /** What a view shows on one day covers the place on that day. */
  private withViews(grid: Grid): Observable<Grid> {
    return this.gridViewEntryService.mergeViews(grid);
  }

  private async liesBehindEditingSpace(gridId: number): Promise<boolean> {
    const seen = new Set<number>(); // boards may lead in a circle
    for (let id = gridId; !seen.has(id);) {
      seen.add(id);
      const parent = await firstValueFrom(this.gridService.getParentGrid(id).pipe(catchError(() => of(undefined))));
      const leading = parent?.panels.find(({ navigationGridId }) => navigationGridId === id);
      if (!parent || !leading) return false;
      if (isInEditingSpace(parent, leading)) return true;
      id = parent.id;
    }
    return false;
  }

  private show(grid: Grid): void {
    this.selectedPlace.set(undefined);
    this.isTaken.set(false);
    this.grid.set(grid);
    this.storedSize.set(grid);
    void this.gridBackgroundService.applyGridDesign(grid.id, grid.gridDesign);
  }
}

/** Views may show something else there each day. */
function onePerPlace(panels: readonly Panel[]): Panel[] {
  return panels.filter((panel, index) => panels.findIndex(({ row, column }) => row === panel.row && column === panel.column) === index);
}
