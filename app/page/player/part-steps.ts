import { DestroyRef, ElementRef, Injectable, NgZone, afterRenderEffect, computed, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest, fromEvent } from 'rxjs';
import { outsideZone } from '../../core/platform/browser/outside-zone';
import { ButtonTile } from '../../interaction/button-tile';
import { InteractionService, type ReachablePanel, type ReachableTile } from '../../interaction/interaction.service';
import { ReachableParts, isInDialog } from '../../interaction/reachable.directive';
import { TileReader } from '../../interaction/tile-reader';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { InputCommand } from '../../model/options/input-command';
import { InactivityAdvance } from './inactivity-advance';
import { PageNews } from './page-news';
import { PageState } from './page-state';
import { PageSteps } from './page-steps';
import { PlaybackControl } from './playback-control';

/** Whoever presses again so soon (milliseconds) after he has turned the page can't know the next one, and has meant that. */
const TIME_TO_NOTICE = 1000;

const noBoard = { id: -1, gridAccessibilitySettings: new GridAccessibilitySettings() };

/** Leads people through a page who can't touch it, by switches and scans, and from there to the next page. */
@Injectable()
export class PartSteps {
  private readonly interactionService = inject(InteractionService);
  private readonly parts = inject(ReachableParts);
  private readonly state = inject(PageState);
  private readonly pageSteps = inject(PageSteps);
  private readonly pageNews = inject(PageNews);
  private readonly playbackControl = inject(PlaybackControl);
  private readonly inactivityAdvance = inject(InactivityAdvance);
  private readonly tileReader = inject(TileReader);
  /** Names what people see: a page, a question of its survey, or what follows the last page. */
  private readonly place = computed(() => {
    const { state } = this;
    return [state.currentIndex(), state.display()?.currentIndex, state.showTaskResults(), state.showAttachmentLinks()].join();
  });
  /** Where somebody has come to the part that has the focus. */
  private focusedAt?: string;
  /** A scan would cut off how somebody did. */
  private readonly isHeard = computed(
    () => this.playbackControl.isHeard() && !this.pageNews.isSpeaking() && !this.inactivityAdvance.isResultSpoken(),
  );
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private tiles: readonly ButtonTile[] = [];
  /** The button that turns the page; absent while a dialog is open, or an answer is missing. */
  private next?: HTMLElement | null;
  /** Somebody has chosen it in a scan, which waits until he has left it. */
  private textField?: HTMLElement;
  /** When the page was turned in a scan. */
  private turnedAt = -Infinity;
  /** Where a scan goes on once the page has been heard. */
  private interrupted?: ReachableTile;

  constructor() {
    afterRenderEffect(() => {
      const parts = this.parts.inOrder().map((part) => [part.element, part.reachable(), part.reachableSound?.()?.file] as const);
      // It comes with the page.
      this.isHeard();
      this.place();
      const canGoOn = this.state.hasEnded() || !(this.state.isQuestionLoading() || this.state.display()?.shouldBlockNext);
      untracked(() => this.follow(parts, canGoOn));
    });
    afterRenderEffect(() => {
      const isHeard = this.isHeard();
      // Also where the page has stayed, since an answer is missing, or the button was still closed.
      const isReady = isHeard && !this.pageSteps.isStepping() && !this.pageSteps.isNew();
      untracked(() => {
        if (!isHeard) this.interruptScan();
        else if (isReady && !this.interactionService.isReadingTiles) this.continueScan(this.interrupted);
      });
    });
    // Also a page without any parts has a way back.
    this.interactionService.init([], noBoard);
    const { selectedPanel$ } = this.interactionService;
    combineLatest([selectedPanel$, this.interactionService.isKeyboardMode$(), this.interactionService.isScanning()])
      .pipe(takeUntilDestroyed())
      .subscribe(([selected, isKeyboardMode, isScanning]) => this.mark(isKeyboardMode || isScanning ? selected : undefined));
    fromEvent(this.screen, 'focusin')
      .pipe(outsideZone(inject(NgZone)), takeUntilDestroyed())
      .subscribe(() => (this.focusedAt = this.place()));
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
    const isScanning = interactionService.getIsScanning();
    if (command === InputCommand.ENTER && (isScanning || interactionService.hasScanEnded)) {
      this.choose();
      return true;
    }
    // The browser presses the button that has the focus.
    if (!isFromSwitch && command === InputCommand.ENTER && interactionService.tileOf(document.activeElement)) return true;

    // The last button of an open window closes it.
    const last = tiles.at(-1);
    if (isFromSwitch && command === InputCommand.BACK && last && isInDialog(last)) {
      last.element.click();
      return true;
    }
    const isScan = isScanning || command === InputCommand.SCAN;
    if (!isScan && (!isFromSwitch || command === InputCommand.BACK)) return false;
    if (!isScan && tiles.length === 0) return false;
    const selected = tiles.findIndex((tile) => tile === interactionService.selectedTile);
    const isForward = command === InputCommand.RIGHT || command === InputCommand.DOWN;
    if (!isScan && selected < 0) {
      if (!isForward || tiles[0].element === this.next) return false;
      interactionService.setSelectedPanel(tiles[0]);
      tiles[0].element.focus();
      if (this.tileReader.isTellingMore) void this.tileReader.say(this.tileReader.nameOf(tiles[0].panel()));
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

  /**
   * Tells whether a scan takes the key that would begin a new line, or do nothing: it chooses the text field that is being
   * read, and on an empty line it leads out again. Who chooses too late is led on, too.
   */
  takesInScan({ target, key, repeat }: KeyboardEvent, command: InputCommand): boolean {
    if (command !== InputCommand.ENTER || !(target instanceof HTMLElement)) return false;
    const { interactionService } = this;
    const isScanning = interactionService.getIsScanning();
    const isOnPart = target === document.body || !!interactionService.tileOf(target);
    if (isOnPart && (interactionService.hasScanEnded || (isScanning && !isTextField(target)))) {
      if (!repeat) this.choose();
      return true;
    }
    if (!isScanning || !isTextField(target)) return false;
    if (target !== this.textField) this.write(target);
    else if (isOnEmptyLine(target) || (key === 'Enter' && target instanceof HTMLInputElement)) target.blur();
    else return false;
    return true;
  }

  /** Somebody with one switch presses it. */
  private choose(): void {
    const { interactionService } = this;
    if (performance.now() - this.turnedAt < TIME_TO_NOTICE) return;
    if (interactionService.hasScanEnded || interactionService.isReadingTiles) {
      interactionService.handleNavigation(InputCommand.ENTER);
      return;
    }
    // The page still plays, and nothing has been offered yet. Or somebody is in a text field, where switches don't write.
    this.textField = undefined;
    this.continueScan(this.interrupted);
  }

  /** After a choice in a scan there may be more to choose. */
  private readonly press = (element: HTMLElement): void => {
    const isScanning = this.interactionService.getIsScanning();
    if (isScanning && isTextField(element)) return this.write(element);
    // What is locked stays as it is.
    const wasChosen = element.matches('[aria-disabled=true]') ? null : element.getAttribute('aria-checked');
    element.click();
    const choice = wasChosen && (wasChosen === 'true' ? 'Nicht mehr gewählt' : 'Gewählt');
    if (!isScanning) {
      if (choice && this.tileReader.isTellingMore) void this.tileReader.say(choice);
      return;
    }
    const tile = this.tiles.find((each) => each.element === element);
    if (element === this.next) {
      // The next page is heard first.
      this.turnedAt = performance.now();
      this.interactionService.stopGridScan(false);
    } else if (choice) {
      // Who can't see the tick would press again. The scan goes on once this was said.
      this.interactionService.stopGridScan(false);
      this.interrupted = tile;
      void this.pageNews.speak(choice);
    } else this.continueScan(tile);
  };

  /** The scan goes on as soon as somebody leaves the field. */
  private write(textField: HTMLElement): void {
    this.interactionService.stopGridScan(false);
    this.textField = textField;
    textField.focus();
    const goOn = () => {
      if (this.textField !== textField) return;
      this.textField = undefined;
      this.continueScan();
    };
    textField.addEventListener('blur', goOn, { once: true });
  }

  private continueScan(first?: ReachableTile): void {
    this.interrupted = undefined;
    if (this.textField?.isConnected || !this.interactionService.getIsScanning()) return;
    void this.interactionService.startGridScan(undefined, first);
  }

  /** Who has chosen something to hear it hears the whole of it. */
  private interruptScan(): void {
    if (!this.interactionService.isReadingTiles) return;
    this.interrupted = this.interactionService.selectedTile;
    this.interactionService.stopGridScan(false);
  }

  /** A focus that comes by switches isn't visible by itself. */
  private mark(selected: ReachablePanel | undefined): void {
    for (const tile of this.tiles) tile.element.classList.toggle('reached', tile.panel() === selected);
  }

  private follow(
    parts: readonly (readonly [element: HTMLElement, name: string | undefined, sound: string | undefined])[],
    canGoOn: boolean,
  ): void {
    const isDialog = parts.some(([element]) => isInDialog({ element }));
    this.next = isDialog || !canGoOn ? undefined : this.screen.querySelector<HTMLElement>('frontend-next-button button');
    const buttons = this.next ? [...parts, [this.next, 'Nächste Seite', undefined] as const] : parts;
    const tiles = buttons.map(([element, name = '', sound], index) => {
      const tile = new ButtonTile(this.press, element, { row: 0, column: index, name, sound });
      const known = this.tiles[index];
      return tile.isLike(known) ? known : tile;
    });
    // Who has turned the page still has the focus on its button, and hasn't been anywhere on the new one.
    const isFocusOld = document.activeElement === this.next && tiles.length > 1 && this.focusedAt !== this.place();
    if (tiles.length === this.tiles.length && tiles.every((tile, index) => tile === this.tiles[index])) {
      if (isFocusOld) this.interactionService.setSelectedPanel(undefined);
      return;
    }
    this.mark(undefined);
    this.tiles = tiles;
    this.interactionService.panelMap = new Map(tiles.map((tile) => [tile.element, tile]));
    this.interactionService.init(tiles, noBoard);
    // A scan leads the focus only where it finds it.
    if (isDialog && this.interactionService.getIsScanning()) tiles.at(0)?.element.focus();
    // Who has the focus on a part goes on from there.
    this.interactionService.setSelectedPanel(isFocusOld ? undefined : tiles.find(({ element }) => element === document.activeElement));
    // Somebody has come here by a scan, or has chosen something in one.
    if (this.isHeard()) this.continueScan();
  }
}

function isTextField(element: Element): boolean {
  return element.matches('textarea, input:not([type=checkbox], [type=radio], [type=button])');
}

/** Nothing stands before the cursor on its line. */
function isOnEmptyLine(textField: HTMLElement): boolean {
  const { value, selectionStart } = textField as HTMLTextAreaElement;
  return /(^|\n)$/.test(value.slice(0, selectionStart));
}
