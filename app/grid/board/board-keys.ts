import { DOCUMENT, DestroyRef, Injectable, NgZone, effect, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { debounceTime, filter, fromEvent, tap } from 'rxjs';
import type { Grid } from '../../model/board/grid';
import { InputCommand, commandForKey } from '../../model/options/input-command';
import { GamepadService } from '../../interaction/gamepad.service';
import { InteractionService, keyReaders } from '../../interaction/interaction.service';
import type { PanelComponent } from '../panel/panel.component';
import { firstPanel } from './board-layout';
import { BoardNavigation } from './board-navigation';
import { BoardState } from './board-state';

/** A key pressed again within this time counts once (milliseconds). */
const QUIET_TIME = 100;

/** Hands keys, gamepad buttons and the board's tiles to those who lead people over the board without a touch. */
@Injectable()
export class BoardKeys {
  private readonly state = inject(BoardState);
  private readonly boardNavigation = inject(BoardNavigation);
  private readonly interactionService = inject(InteractionService);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);

  /** Somebody works with keys or a gamepad. */
  readonly isKeyboardMode = toSignal(this.interactionService.isKeyboardMode$(), { initialValue: false });

  private followed: readonly HTMLElement[] = [];

  constructor() {
    this.interactionService.selectedPanel$.pipe(takeUntilDestroyed()).subscribe((panel) => this.state.selectedPanel.set(panel));
    this.interactionService.moveBack$.pipe(takeUntilDestroyed()).subscribe(() => this.boardNavigation.navigateBack());
    inject(GamepadService)
      .getNavigationInput$()
      .pipe(takeUntilDestroyed())
      .subscribe((command) => {
        if (command === InputCommand.BACK) this.boardNavigation.navigateBack();
        else if (!this.state.isOpening()) this.interactionService.handleNavigation(command);
      });
    effect(() => {
      this.interactionService.isTransposed = this.state.isPortrait() && this.state.upright().isTransposed;
    });
    this.zone.runOutsideAngular(() => {
      fromEvent<KeyboardEvent>(this.document, 'keydown')
        .pipe(
          tap((event) => this.keepPageStill(event)),
          // A key held too long would lead all the way home.
          filter((event) => !event.repeat && !this.goBackWithKey(event)),
          debounceTime(QUIET_TIME),
          filter(() => !this.state.isOpening()),
          takeUntilDestroyed(),
        )
        .subscribe((event) => this.interactionService.handleKeyboardNavigation(event));
    });
    inject(DestroyRef).onDestroy(() => this.interactionService.leave());
  }

  /** Takes over the tiles that are on the page now, in reading order; the first of the top row gets the focus. */
  followTiles(tiles: readonly PanelComponent[], elements: readonly HTMLElement[], grid: Grid): void {
    this.interactionService.panelMap = new Map(elements.map((element, index) => [element, tiles[index]]));
    this.interactionService.init(tiles, grid);

    const hasChanged = elements.length !== this.followed.length || elements.some((element, index) => element !== this.followed[index]);
    this.followed = elements;
    const panels = tiles.map((tile) => tile.panel());
    const first = firstPanel(panels);
    if (!first || !hasChanged || this.isWorkingElsewhere()) return;
    this.state.selectedPanel.set(first);
    elements[panels.indexOf(first)].focus({ preventScroll: true });
  }

  /** Whoever types or answers a dialog keeps the focus. */
  private isWorkingElsewhere(): boolean {
    return !!this.document.activeElement?.closest(`input, textarea, ${keyReaders}`);
  }

  /** On a tile, arrows and space mean tiles: the browser would scroll, too. */
  private keepPageStill(event: KeyboardEvent): void {
    const isOnTile = this.interactionService.panelMap.has(event.target as Element);
    if (isOnTile && commandForKey(event) !== undefined) event.preventDefault();
  }

  /** Tells whether the key has led back. */
  private goBackWithKey(event: KeyboardEvent): boolean {
    if (event.key !== 'Backspace' || this.interactionService.isKeyboardEventInNonNavigationTarget(event)) return false;
    if (this.state.isRootGrid() || !this.boardNavigation.canNavigateBack) return false;
    this.zone.run(() => this.boardNavigation.navigateBack());
    return true;
  }
}
