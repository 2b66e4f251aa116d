/*
 * Holds the state and handlers behind the staff's part of a board's bar: selection, favourite,
 * simulated date and tile menu. Its signals derive from BoardState, FavoritesService and
 * SelectedPanelsService. Menu commands go on to PanelSelection, which the component provides for
 * itself, while the selected ids are kept in SelectedPanelsService. After the first render the
 * tile menu is handed to BoardState and ContextMenuService, so that code outside the component can
 * reach it.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, afterNextRender, computed, inject, viewChild } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import type { MenuItem } from 'primeng/api';
import { ContextMenu } from 'primeng/contextmenu';
import { Menu } from 'primeng/menu';
import { Subject, switchMap } from 'rxjs';
import { ContextMenuService } from '../../core/boards/context-menu.service';
import { FavoritesService } from '../../core/boards/favorites.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { CreateFavoriteDialogComponent } from '../../shell/favourites/create-favorite-dialog.component';
import type { DialogPosition } from '../../shell/favourites/dialog-position';
import { BarButtonComponent } from '../../shell/navbar/bar-button.component';
import { BoardState } from '../board/board-state';
import { DateSimulation } from '../board/date-simulation';
import { PanelSelection } from './panel-selection';

/** What coordinators and editors have in the bar of a board, with the menus and questions that belong to it. */
@Component({
  selector: 'frontend-staff-tools',
  imports: [BarButtonComponent, ContextMenu, CreateFavoriteDialogComponent, datePicker, FormsModule, Menu],
  templateUrl: './staff-tools.component.html',
  styleUrl: './staff-tools.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PanelSelection],
})
export class StaffToolsComponent {
  private readonly favoritesService = inject(FavoritesService);
  protected readonly state = inject(BoardState);
  protected readonly dateSimulation = inject(DateSimulation);
  protected readonly panelSelection = inject(PanelSelection);
  protected readonly selectedPanelsService = inject(SelectedPanelsService);

  private readonly tileMenu = viewChild.required(ContextMenu);

  protected readonly iconSize = computed(() => (this.state.isMediumScreen() ? 30 : 60));
  /**
   * Rows or columns alone are enough: 0 rows and 2 columns give true. Without a board it is false.
   */
  protected readonly hasEditingSpace = computed(() => {
    const grid = this.state.grid();
    return !!grid && grid.editingRows + grid.editingColumns > 0;
  });
  /**
   * switchMap leaves the stream of the board before, so a late answer for it can't mark the new
   * one. Until the first answer the value is false.
   */
  protected readonly isFavorite = toSignal(
    toObservable(this.state.currentGridId).pipe(switchMap((gridId) => this.favoritesService.isFavorite(gridId))),
    { initialValue: false },
  );

  private readonly isNothingSelected = computed(() => !this.selectedPanelsService.selectedPanelIds.length);
  /**
   * A new array comes when isNothingSelected changes: going from 0 to 1 chosen panel builds one,
   * going from 1 to 2 keeps it. The commands look up the selection when they are clicked, so they
   * need no new array.
   */
  protected readonly selectionMenu = computed((): MenuItem[] => [
    { label: 'Alle Tasten auswählen', icon: 'custom-icon-selectAll', command: () => this.panelSelection.selectAllPanels() },
    { label: 'Mehrfachauswahl beenden', icon: 'custom-icon-deselectAll', command: () => this.panelSelection.endSelectionMode() },
    { separator: true },
    {
      label: 'Tasten bearbeiten',
      icon: 'custom-icon-edit',
      disabled: this.isNothingSelected(),
      visible: this.panelSelection.canEditTogether,
      command: () => this.panelSelection.editSelectedPanels(),
    },
    {
      label: 'Tasten exportieren',
      icon: 'custom-icon-file-download',
      disabled: this.isNothingSelected(),
      command: () => this.panelSelection.exportSelectedPanels(),
    },
    {
      label: 'Tasten löschen',
      icon: 'custom-icon-delete',
      disabled: this.isNothingSelected(),
      command: () => this.panelSelection.deleteSelectedPanels(),
    },
    {
      label: 'Untermenüs löschen',
      icon: 'custom-icon-grid-delete',
      disabled: this.isNothingSelected(),
      command: () => this.panelSelection.deleteContextMenusForPanels(),
    },
  ]);

  protected readonly favoriteDialogControl$ = new Subject<boolean>();
  protected readonly favoriteDialogPosition$ = new Subject<DialogPosition>();

  constructor() {
    const contextMenuService = inject(ContextMenuService);
    const destroyRef = inject(DestroyRef);
    // viewChild.required throws when it is read before the view exists, hence the wait for the
    // render. inject() needs the constructor's context, so both services are fetched ahead. The
    // removal is registered in here, so it concerns a menu that was really added.
    afterNextRender(() => {
      const menu = this.tileMenu();
      this.state.tileMenu.set(menu);
      contextMenuService.addContextMenu(menu);
      destroyRef.onDestroy(() => contextMenuService.removeContextMenu(menu));
    });
  }

  protected openFavoriteDialog({ currentTarget }: Event): void {
    // currentTarget is the element with the listener, even if something inside it was hit. A
    // button with left 40 and bottom 70 puts the dialog at left 40, top 70, right below it.
    const { left, bottom } = (currentTarget as Element).getBoundingClientRect();
    this.favoriteDialogPosition$.next({ left, top: bottom });
    this.favoriteDialogControl$.next(true);
  }

  /**
   * The first press starts the mode. While it lasts, presses open or close the menu, which also
   * has the entry that ends it.
   */
  protected handleSelectionButton(event: Event, menu: Menu): void {
    if (this.selectedPanelsService.selectionActive) menu.toggle(event);
    else this.selectedPanelsService.selectionActive = true;
  }
}
