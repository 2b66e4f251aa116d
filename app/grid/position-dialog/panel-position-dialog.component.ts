import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { EMPTY, type Observable, catchError, filter, of, switchMap } from 'rxjs';
import { type Place, emptyPlaces } from '../../core/boards/empty-places';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { GridSaveService } from '../../core/boards/grid-save.service';
import { GridService } from '../../core/boards/grid.service';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { Grid } from '../../model/board/grid';
import { createPreviewAllocation } from '../../model/learning-paths/learning-path-allocation';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { IconComponent } from '../../shell/icon/icon.component';
import { boardSize, displayedPanels, isInEditingSpace, rowColor } from '../board/board-layout';
import { LearningPathAllocationPanelComponent } from '../allocations/learning-path-allocation-panel.component';
import { PanelComponent } from '../panel/panel.component';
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
  private readonly gridSaveService = inject(GridSaveService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly input = this.dialog.data;

  protected readonly background = this.gridBackgroundService.gridBackgroundString;
  protected readonly grid = signal(this.input.grid);
  protected readonly selectedPlace = signal<Place | undefined>(undefined);
  protected readonly panel = this.input.panel;
  protected readonly leaveOutRest = this.input.leaveOutRest;
  /** Several may be asked for one after the other. */
  protected readonly itemName = (this.input.panel ?? this.input.path)?.name;
  protected readonly allocation = computed(() => createPreviewAllocation(this.grid().id, this.input.path));

  protected readonly size = computed(() => boardSize(this.grid(), true));
  protected readonly panelsToDisplay = computed(() => displayedPanels(this.grid(), true));
  protected readonly emptyPanels = computed(() => emptyPlaces(this.grid(), true));
  private readonly isTaken = signal(false);
  protected readonly title = computed(() => {
    if (this.isTaken()) return 'Dort liegt inzwischen etwas anderes. Wählen Sie eine andere Stelle aus:';
    return this.panel?.parentGridId === this.grid().id
      ? 'Die vorherige Position der Taste ist belegt. Wählen Sie eine freie Stelle aus:'
      : 'Wählen Sie eine freie Stelle für die Taste aus:';
  });
  protected readonly isRoot = toSignal(
    toObservable(this.grid).pipe(switchMap(({ id }) => this.gridService.isRoot(id).pipe(catchError(() => of(false))))),
    { initialValue: true },
  );

  private readonly homeBoard = toSignal(this.gridService.dadezRootGrid$.pipe(catchError(() => EMPTY)));
  /** Who will see the tile, where that may surprise. */
  protected readonly viewers = computed(() => {
    const place = this.selectedPlace();
    if (place && this.isInEditingSpace(place)) return 'Diese Stelle liegt neben der Ebene: Dort sehen nur Bearbeiter die Taste.';
    const isShared = this.input.isForOnePerson && this.input.grid.id === this.homeBoard();
    return isShared ? 'Auf dieser Ebene beginnen auch andere: Alle werden die Taste sehen.' : '';
  });

  constructor() {
    this.show(this.grid());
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

  protected enlarge(change: { rows: number } | { columns: number }): void {
    const grid = this.grid();
    const { rows, columns } = { rows: 0, columns: 0, ...change };
    this.follow(
      this.gridSaveService
        .updateGrid(
          grid.id,
          grid.rows + rows,
          grid.columns + columns,
          grid.editingRows,
          grid.editingColumns,
          grid.gridAccessibilitySettings,
        )
        .pipe(switchMap(() => this.gridService.getById(grid.id, true))),
    );
  }

  /** Somebody else may have put something there since the board was loaded. */
  protected readonly choice = action(() => this.gridService.getById(this.grid().id, true), {
    failure: boardMissing,
    done: (grid) => {
      const place = emptyPlaces(grid, true).find((free) => this.isSelected(free));
      if (place) return this.dialog.close({ ...place, gridId: grid.id });
      this.show(grid);
      this.isTaken.set(true);
    },
  });

  private follow(grid$: Observable<Grid>): void {
    grid$.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({
      next: (grid) => this.show(grid),
      error: (error: unknown) => showFailure(this.toastService, boardMissing, error),
    });
  }

  private show(grid: Grid): void {
    this.selectedPlace.set(undefined);
    this.isTaken.set(false);
    this.grid.set(grid);
    void this.gridBackgroundService.applyGridDesign(grid.id, grid.gridDesign);
  }
}
