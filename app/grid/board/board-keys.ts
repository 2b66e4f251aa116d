import { Injectable, effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TileKeys } from '../../interaction/tile-keys';
import type { Grid } from '../../model/board/grid';
import type { Panel } from '../../model/board/panel';
import type { PanelComponent } from '../panel/panel.component';
import { firstPanel } from './board-layout';
import { BoardNavigation } from './board-navigation';
import { BoardState } from './board-state';

/** Keys and gamepads on a board. */
@Injectable()
export class BoardKeys extends TileKeys {
  private readonly state = inject(BoardState);
  private readonly boardNavigation = inject(BoardNavigation);

  constructor() {
    super();
    this.interactionService.selectedPanel$
      .pipe(takeUntilDestroyed())
      .subscribe((panel) => this.state.selectedPanel.set(panel as Panel | undefined)); // a board has no other tiles
    effect(() => {
      this.interactionService.isTransposed = this.state.isPortrait() && this.state.upright().isTransposed;
    });
    // Nobody can choose a tile any more that is read while the next board is on its way.
    effect(() => {
      if (this.state.isOpening()) untracked(() => this.interactionService.stopGridScan(false));
    });
  }

  /** The first tile of the top row gets the focus. */
  followTiles(tiles: readonly PanelComponent[], elements: readonly HTMLElement[], grid: Grid): void {
    const panels = tiles.map((tile) => tile.panel());
    const first = firstPanel(panels);
    if (this.follow(tiles, elements, grid, first && tiles[panels.indexOf(first)])) this.state.selectedPanel.set(first);
  }

  protected override isWaiting(): boolean {
    return this.state.isOpening();
  }

  protected override canGoBack(): boolean {
    return !this.state.isRootGrid() && this.boardNavigation.canNavigateBack;
  }

  protected override goBack(): void {
    if (this.canGoBack()) this.boardNavigation.navigateBack();
  }
}
