import { DestroyRef, ElementRef, Injectable, afterRenderEffect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest } from 'rxjs';
import { InteractionService, type ReachablePanel, type ReachableTile } from '../../interaction/interaction.service';
import { ReachableParts, isInDialog } from '../../interaction/reachable.directive';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { InputCommand } from '../../model/options/input-command';
import { PageSteps } from './page-steps';
import { PlaybackControl } from './playback-control';

/** One part of a page, or the button that turns it, led to like a tile of a board. */
class PartTile implements ReachableTile {
  private readonly place: ReachablePanel;

  constructor(
    private readonly press: (element: HTMLElement) => void,
    readonly element: HTMLElement,
    column: number,
    name: string,
    sound?: string,
  ) {
    this.place = { row: 0, column, name, sound, panelContentDescriptors: [] };
  }

  panel(): ReachablePanel {
    return this.place;
  }

  async onKeyboardClick(): Promise<void> {
    this.press(this.element);
  }

  onMagicClick(): Promise<void> {
    return this.onKeyboardClick();
  }

  isLike(other: PartTile | undefined): boolean {
    const { column, name, sound } = this.place;
    return this.element === other?.element && column === other.place.column && name === other.place.name && sound === other.place.sound;
  }
}

const noBoard = { id: -1, gridAccessibilitySettings: new GridAccessibilitySettings() };

/** Leads people through a page who can't touch it, by switches and scans, and from there to the next page. */
@Injectable()
export class PartSteps {
  private readonly interactionService = inject(InteractionService);
  private readonly parts = inject(ReachableParts);
  private readonly pageSteps = inject(PageSteps);
  private readonly playbackControl = inject(PlaybackControl);
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private tiles: readonly PartTile[] = [];
  /** The button that turns the page; absent while a dialog is open. */
  private next?: HTMLElement | null;

  constructor() {
    afterRenderEffect(() => {
      const parts = this.parts.inOrder().map((part) => [part.element, part.reachable(), part.reachableSound?.()?.file] as const);
      // It comes with the page.
      this.playbackControl.isHeard();
      untracked(() => this.follow(parts));
    });
    afterRenderEffect(() => {
      // Also where the page has stayed, since an answer is missing.
      const isReady = this.playbackControl.isHeard() && !this.pageSteps.isStepping();
      if (isReady) untracked(() => this.interactionService.isReadingTiles || this.continueScan());
    });
    const { selectedPanel$ } = this.interactionService;
    combineLatest([selectedPanel$, this.interactionService.isKeyboardMode$(), this.interactionService.isScanning()])
      .pipe(takeUntilDestroyed())
      .subscribe(([selected, isKeyboardMode, isScanning]) => this.mark(isKeyboardMode || isScanning ? selected : undefined));
    inject(DestroyRef).onDestroy(() => this.interactionService.leave());
  }

  /** Somebody has been led into a text field or a dialog, and has to get on from there. */
  get isInside(): boolean {
    return this.tiles.some(({ element }) => element === document.activeElement || isInDialog({ element }));
  }

  /**
   * Tells whether a command means a part of the page. Arrow keys turn pages as always, since the tab key leads to the parts,
   * too; switches, which have nothing else, lead through the parts first.
   */
  takes(command: InputCommand, isFromSwitch: boolean): boolean {
    const { tiles, interactionService } = this;
    if (tiles.length === 0) return false;
    // The browser presses the button that has the focus.
    if (!isFromSwitch && command === InputCommand.ENTER && tiles.some(({ element }) => element === document.activeElement)) return true;

    const isScanning = interactionService.getIsScanning();
    const isScan = isScanning || command === InputCommand.SCAN;
    if (!isScan && (!isFromSwitch || command === InputCommand.BACK)) return false;
    if (isScanning && command === InputCommand.ENTER && !interactionService.isReadingTiles) {
      // The page still plays, and nothing has been offered yet.
      this.continueScan();
      return true;
    }
    const selected = tiles.findIndex((tile) => tile === interactionService.selectedTile);
    const isForward = command === InputCommand.RIGHT || command === InputCommand.DOWN;
    if (!isScan && selected < 0) {
      if (!isForward || tiles[0].element === this.next) return false;
      interactionService.setSelectedPanel(tiles[0]);
      tiles[0].element.focus();
      return true;
    }
    const isAtEdge = selected === (isForward ? tiles.length - 1 : 0);
    if (!isScan && command !== InputCommand.ENTER && isAtEdge) {
      if (!this.next) return true;
      interactionService.setSelectedPanel(undefined);
      return false;
    }
    interactionService.handleNavigation(command);
    return true;
  }

  /** Who is led to a text field by a scan chooses it by the key that would begin a new line. Tells whether he has. */
  choosesTextField({ target }: Event, command: InputCommand): boolean {
    const isChosen =
      command === InputCommand.ENTER &&
      this.interactionService.isReadingTiles &&
      this.tiles.some(({ element }) => element === target && isTextField(element));
    if (isChosen) this.interactionService.endScan();
    return isChosen;
  }

  /** After a choice in a scan there may be more to choose. */
  private readonly press = (element: HTMLElement): void => {
    const isScanning = this.interactionService.getIsScanning();
    element.click();
    if (!isScanning || isTextField(element)) return;
    // The next page is heard first.
    if (element === this.next) this.interactionService.stopGridScan(false);
    else this.continueScan();
  };

  private continueScan(): void {
    if (this.tiles.length > 0 && this.interactionService.getIsScanning()) void this.interactionService.startGridScan();
  }

  /** A focus that comes by switches isn't visible by itself. */
  private mark(selected: ReachablePanel | undefined): void {
    for (const tile of this.tiles) tile.element.classList.toggle('reached', tile.panel() === selected);
  }

  private follow(parts: readonly (readonly [element: HTMLElement, name: string | undefined, sound: string | undefined])[]): void {
    const isDialog = parts.some(([element]) => isInDialog({ element }));
    this.next = isDialog ? undefined : this.screen.querySelector<HTMLElement>('frontend-next-button button');
    const buttons = this.next ? [...parts, [this.next, 'Nächste Seite', undefined] as const] : parts;
    const tiles = buttons.map(([element, name = '', sound], index) => {
      const tile = new PartTile(this.press, element, index, name, sound);
      const known = this.tiles[index];
      return tile.isLike(known) ? known : tile;
    });
    if (tiles.length === this.tiles.length && tiles.every((tile, index) => tile === this.tiles[index])) return;
    this.mark(undefined);
    this.tiles = tiles;
    if (tiles.length === 0) {
      this.interactionService.leave();
      return;
    }
    this.interactionService.panelMap = new Map(tiles.map((tile) => [tile.element, tile]));
    this.interactionService.init(tiles, noBoard);
    // A scan leads the focus only where it finds it.
    if (isDialog && this.interactionService.getIsScanning()) tiles[0].element.focus();
    // Who has the focus on a part goes on from there.
    this.interactionService.setSelectedPanel(tiles.find(({ element }) => element === document.activeElement));
    // Somebody has come here by a scan, or has chosen something in one.
    if (this.playbackControl.isHeard()) this.continueScan();
  }
}

function isTextField(element: Element): boolean {
  return element.matches('textarea, input:not([type=checkbox], [type=radio], [type=button])');
}
