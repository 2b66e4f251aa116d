/*
 * Keeps the state of one board of contents in signals. The id of the board and the search text go
 * in; the loaded board, the hits, the panels to show, the empty places and the selected panels are
 * derived from them. While there is a search text the panels are the hits, otherwise those of the
 * loaded board. Changes to a single panel are written into the loaded values on the spot, while a
 * reload asks for the board and the hits again.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { emptyPlaces } from '../../core/boards/empty-places';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { changingResource } from '../../core/platform/changing-resource';
import { displayedPanels } from '../../grid/board/board-layout';
import type { Panel } from '../../model/board/panel';

/** A board of learning contents, or what was found on it and on the boards below. */
@Injectable()
export class ContentsBoard {
  private readonly gridService = inject(GridService);
  private readonly panelService = inject(PanelService);
  private readonly selectedPanelsService = inject(SelectedPanelsService);

  readonly gridId = signal<number | undefined>(undefined);
  /** Empty: the board itself is shown. */
  readonly searchText = signal('');
  readonly isSearching = computed(() => !!this.searchText());

  readonly loadedGrid = changingResource({ params: () => this.gridId(), stream: ({ params: id }) => this.gridService.getById(id, true) });
  readonly grid = computed(() => (this.loadedGrid.hasValue() ? this.loadedGrid.value() : undefined));
  /**
   * Without a text the params are undefined, which keeps the resource idle: nothing is searched
   * until a text is set.
   */
  readonly found = changingResource({
    params: () => (this.searchText() ? { recursiveParentGridId: this.gridId(), name: this.searchText() } : undefined),
    stream: ({ params }) => this.panelService.get(params),
  });

  readonly panels = computed((): readonly Panel[] => {
    if (this.isSearching()) return this.found.hasValue() ? this.found.value() : [];
    const grid = this.grid();
    return grid ? displayedPanels(grid, false) : [];
  });
  readonly emptyPanels = computed(() => {
    const grid = this.grid();
    return grid && !this.isSearching() ? emptyPlaces(grid, false) : [];
  });
  /**
   * Ids that aren't among the panels shown are left out: with 4 and 9 selected and panels 4 and 5
   * on show, only panel 4 is given.
   */
  readonly selectedPanels = computed(() => {
    const ids = new Set(this.selectedPanelsService.selectedPanelIds);
    return this.panels().filter(({ id }) => ids.has(id));
  });

  reload(): void {
    this.loadedGrid.reload();
    this.found.reload();
  }

  /** Puts a panel in the place of its former state, or adds it. */
  replacePanel(panel: Panel): void {
    const replaced = (panels: readonly Panel[]) => panels.map((each) => (each.id === panel.id ? panel : each));
    const grid = this.grid();
    const isKnown = grid?.panels.some(({ id }) => id === panel.id);
    // What was found may lie on another board.
    if (grid?.id === panel.parentGridId)
      this.loadedGrid.set(grid.with({ panels: isKnown ? replaced(grid.panels) : [...grid.panels, panel] }));
    // Here panels are only replaced, not added: whether a new one matches the search text is not
    // known on this side.
    if (this.isSearching()) this.found.update((panels) => panels && replaced(panels));
  }

  removePanel({ id }: Panel): void {
    const remaining = (panels: readonly Panel[]) => panels.filter((panel) => panel.id !== id);
    const grid = this.grid();
    // No check of the parent board is needed as in replacePanel: filtering by id leaves the panels
    // of a board without this one as they are.
    if (grid) this.loadedGrid.set(grid.with({ panels: remaining(grid.panels) }));
    if (this.isSearching()) this.found.update((panels) => panels && remaining(panels));
  }
}
