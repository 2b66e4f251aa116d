import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom, fromEvent, merge, timer } from 'rxjs';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { InputCommand } from '../model/options/input-command';
import { ButtonTile } from './button-tile';
import { InteractionService, type ReachablePanel, type ReachableTile } from './interaction.service';
import { type ReachablePart, ReachableParts } from './reachable.directive';
import { TileReader, type Utterance } from './tile-reader';
import { stepFrom, transposedCommands } from './tile-steps';

/** Time to choose a tile after it was read (milliseconds). */
const scanPause = 3000;

/** Row of what stands beside the tiles: it follows the last of them. */
const BESIDE = 1000;

/** Takes people from tile to tile, step by step or in a scan. */
@Injectable({ providedIn: 'root' })
export class BoardGuide {
  private readonly interactionService = inject(InteractionService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly tileReader = inject(TileReader);
  private readonly parts = inject(ReachableParts);
  private readonly document = inject(DOCUMENT);

  private marked?: HTMLElement;

  constructor() {
    const { selectedPanel$ } = this.interactionService;
    merge(selectedPanel$, this.interactionService.isKeyboardMode$(), this.interactionService.isScanning())
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.markBeside());
  }

  follow(command: InputCommand): void {
    const selected = this.interactionService.selectedTile ?? this.interactionService.tiles.at(0) ?? this.takeBesides().at(0);
    if (command === InputCommand.ENTER && this.interactionService.isOpening(selected)) return;
    this.interactionService.setSelectedPanel(selected);
    const wasScanning = this.interactionService.getIsScanning();
    if (command === InputCommand.SCAN && !wasScanning) {
      // Also on an empty board, which has a way back.
      if (this.mayScan) void this.interactionService.startGridScan('Alle Tasten werden vorgelesen.');
      return;
    }
    if (command === InputCommand.ENTER) {
      if (this.interactionService.meansSelectedTile() && selected) this.open(selected);
      else if (this.interactionService.getIsScanning()) void this.interactionService.startGridScan();
      return;
    }
    if (!selected) return;
    if (wasScanning) this.interactionService.endScan();
    const end: Utterance[] = wasScanning ? ['Vorlesen beendet'] : [];
    const isStep = command !== InputCommand.BACK && command !== InputCommand.SCAN;
    void this.tileReader.say(...end, ...(isStep ? this.step(selected.panel(), command) : []));
  }

  /** Resolves when all was read that people can choose, or soon after the scan was ended. */
  async readTiles(end: AbortSignal, introduction?: string, first?: ReachableTile): Promise<void> {
    if (end.aborted) return;
    end.addEventListener('abort', () => this.tileReader.hush(), { once: true });
    this.freeFocus();
    if (introduction) await this.tileReader.say(introduction);
    const { tiles } = this.interactionService;
    const start = first ? Math.max(0, tiles.indexOf(first)) : 0;
    for (const tile of tiles.slice(start)) await this.offer(tile, end);
    if (end.aborted) return;
    const besides = this.takeBesides(this.parts.waysOut());
    for (const tile of besides) await this.offer(tile, end);
    if (end.aborted) return;
    if (besides.length > 0 && tiles.length > 0) this.select(tiles[tiles.length - 1]);
    await this.tileReader.say(...this.readLimitReached(false));
  }

  private async offer(tile: ReachableTile, end: AbortSignal): Promise<void> {
    if (end.aborted) return;
    this.select(tile);
    await this.tileReader.say(this.tileReader.nameOf(tile.panel()));
    if (!end.aborted) await firstValueFrom(merge(timer(scanPause), fromEvent(end, 'abort')));
  }

  private select(tile: ReachableTile): void {
    this.interactionService.setSelectedPanel(tile);
    if (this.isFocusOnBoard) this.focus(tile);
    // Also for those who only look on.
    else this.elementOf(tile)?.scrollIntoView({ block: 'nearest' });
  }

  /** Who has touched a button before the scan would press it again in place of the tile that is read. */
  private freeFocus(): void {
    const { activeElement } = this.document;
    const isBusy = activeElement?.matches('input, textarea, select, [contenteditable]');
    if (activeElement instanceof HTMLElement && !isBusy && !this.interactionService.tileOf(activeElement)) activeElement.blur();
  }

  /** What stands beside the tiles now, and last the ways to other screens. */
  takeBesides(waysOut: readonly ReachablePart[] = []): ButtonTile[] {
    const parts = this.parts.inOrder().filter(({ element }) => !this.interactionService.isOnTile(element));
    const besides = [...parts, ...waysOut].map((part, index) => {
      const place = part.reachablePlace?.() ?? { row: BESIDE, column: BESIDE + index };
      return new ButtonTile(this.press, part.element, { ...place, name: part.reachable() ?? '', sound: part.reachableSound?.()?.file });
    });
    this.interactionService.besides = new Map(besides.map((tile) => [tile.element, tile]));
    return besides;
  }

  /** Tiles see for themselves that somebody has reached them. */
  private markBeside(): void {
    const { selectedTile, besides, isKeyboardMode } = this.interactionService;
    const isShown = isKeyboardMode || this.interactionService.getIsScanning();
    this.marked?.classList.remove('reached');
    this.marked = isShown && selectedTile instanceof ButtonTile && besides.has(selectedTile.element) ? selectedTile.element : undefined;
    this.marked?.classList.add('reached');
  }

  /** Gives what there is to say about the place that was reached. */
  private step(from: ReachablePanel, command: InputCommand): Utterance[] {
    const { isTransposed } = this.interactionService;
    const tiles = [...this.interactionService.tiles, ...this.takeBesides()];
    const panels = tiles.map((tile) => tile.panel());
    const panel = stepFrom(panels, from, (isTransposed ? transposedCommands[command] : undefined) ?? command);
    const tile = tiles.find((each) => each.panel() === panel);
    if (!tile || !panel) return this.readLimitReached(command === InputCommand.UP || command === InputCommand.LEFT);
    this.interactionService.setSelectedPanel(tile);
    this.focus(tile);
    if (!this.tileReader.isTellingMore) return [];
    return [...this.tileReader.readRowColPanel(panel.column, panel.row), this.tileReader.nameOf(panel)];
  }

  private readLimitReached(isStart: boolean): Utterance[] {
    if (!this.tileReader.isTellingMore) return [];
    return [isStart ? 'Anfang der Tasten erreicht' : 'Ende der Tasten erreicht'];
  }

  /** The next screen is read, too. */
  private readonly press = (element: HTMLElement): void => {
    this.interactionService.stopGridScan(false);
    element.click();
  };

  private open(tile: ReachableTile): void {
    this.tileReader.hush();
    this.interactionService.choose(() => tile.onKeyboardClick(), tile).catch((error: unknown) => console.error(error));
  }

  private focus(tile: ReachableTile): void {
    const element = this.elementOf(tile);
    if (element instanceof HTMLElement) element.focus();
  }

  private elementOf(tile: ReachableTile): Element | undefined {
    const { panelMap, besides } = this.interactionService;
    return [...panelMap, ...besides].find(([, each]) => each === tile)?.[0];
  }

  /** Else somebody is working beside the board while it is being read. Frames take the focus for themselves. */
  private get isFocusOnBoard(): boolean {
    const { activeElement, body } = this.document;
    if (!activeElement || activeElement === body || this.interactionService.tileOf(activeElement)) return true;
    return activeElement.matches(this.interactionService.isKeyboardMode ? 'iframe' : 'iframe, a, button');
  }

  /** Somebody who hears only what all hear would wait for nothing. */
  private get mayScan(): boolean {
    return this.accessibilityService.getIsActive() && !!this.accessibilityService.currentConfig?.voiceOutput.readAdditionalInfo;
  }
}
