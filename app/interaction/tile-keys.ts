import { DOCUMENT, DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { debounceTime, filter, fromEvent, tap } from 'rxjs';
import { Dialogs } from '../core/dialogs/dialogs';
import { InputCommand, commandForKey } from '../model/options/input-command';
import { GamepadService } from './gamepad.service';
import { InteractionService, type ReachableBoard, type ReachableTile, keyReaders } from './interaction.service';

/** A key pressed again within this time counts once (milliseconds). */
const QUIET_TIME = 100;

/** Hands keys, gamepad buttons and a screen's tiles to those who lead people over them without a touch. */
@Injectable()
export abstract class TileKeys {
  protected readonly interactionService = inject(InteractionService);
  private readonly dialogs = inject(Dialogs);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);

  /** Somebody works with keys or a gamepad. */
  readonly isKeyboardMode = toSignal(this.interactionService.isKeyboardMode$(), { initialValue: false });

  private followed: readonly HTMLElement[] = [];

  constructor() {
    this.interactionService.moveBack$.pipe(takeUntilDestroyed()).subscribe(() => this.goBack());
    inject(GamepadService)
      .getNavigationInput$()
      .pipe(
        filter(() => !this.dialogs.isOpen()),
        takeUntilDestroyed(),
      )
      .subscribe((command) => {
        if (command === InputCommand.BACK) this.goBack();
        else if (!this.isWaiting()) this.interactionService.handleNavigation(command);
      });
    this.zone.runOutsideAngular(() => {
      fromEvent<KeyboardEvent>(this.document, 'keydown')
        .pipe(
          tap((event) => this.keepPageStill(event)),
          // A key held too long would lead all the way home. An open window has all keys to itself.
          filter((event) => !event.repeat && !this.dialogs.isOpen() && !this.goBackWithKey(event)),
          debounceTime(QUIET_TIME),
          filter(() => !this.isWaiting()),
          takeUntilDestroyed(),
        )
        .subscribe((event) => this.interactionService.handleKeyboardNavigation(event));
    });
    inject(DestroyRef).onDestroy(() => this.interactionService.leave());
  }

  /** Other tiles are on their way. */
  protected abstract isWaiting(): boolean;
  protected abstract canGoBack(): boolean;
  protected abstract goBack(): void;

  /**
   * Takes over the tiles that are on the page now, in reading order. When they are others than before, `first` gets the
   * focus; tells whether it did.
   */
  follow(tiles: readonly ReachableTile[], elements: readonly HTMLElement[], grid: ReachableBoard, first?: ReachableTile): boolean {
    const isOtherBoard = grid.id !== this.interactionService.grid?.id;
    this.interactionService.panelMap = new Map(elements.map((element, index) => [element, tiles[index]]));
    this.interactionService.init(tiles, grid);

    const hasChanged =
      isOtherBoard || elements.length !== this.followed.length || elements.some((element, index) => element !== this.followed[index]);
    this.followed = elements;
    if (first && hasChanged && !this.isWorkingElsewhere()) {
      this.focusLater(elements[tiles.indexOf(first)]);
      return true;
    }
    // Who has the focus on a tile that has stayed goes on from there.
    const reached = this.interactionService.panelMap.get(this.document.activeElement!);
    if (reached && hasChanged) this.interactionService.setSelectedPanel(reached);
    return false;
  }

  /** Once the tiles are painted: before that, the focus would have the browser lay them out one time more. */
  private focusLater(element: HTMLElement): void {
    const { activeElement } = this.document;
    const focus = () => {
      const isStillWanted = this.document.activeElement === activeElement && this.followed.includes(element);
      if (!isStillWanted) return;
      // Else nobody would hear that another panel stands where the focus is.
      if (activeElement === element) element.blur();
      element.focus({ preventScroll: true });
    };
    this.zone.runOutsideAngular(() => requestAnimationFrame(() => setTimeout(focus)));
  }

  /** Whoever types or answers a dialog keeps the focus. */
  private isWorkingElsewhere(): boolean {
    return !!this.document.activeElement?.closest(`input, textarea, ${keyReaders}`);
  }

  /** On a tile, arrows and space mean tiles: the browser would scroll, too. */
  private keepPageStill(event: KeyboardEvent): void {
    const isOnTile = !!this.interactionService.tileOf(event.target as Element);
    if (isOnTile && commandForKey(event) !== undefined) event.preventDefault();
  }

  /** Tells whether the key has led back. */
  private goBackWithKey(event: KeyboardEvent): boolean {
    if (event.key !== 'Backspace' || this.interactionService.isForOthers(event, InputCommand.BACK) || !this.canGoBack()) return false;
    this.zone.run(() => this.goBack());
    return true;
  }
}
