import { DOCUMENT, Injectable, inject } from '@angular/core';
import { firstValueFrom, fromEvent, merge, timer } from 'rxjs';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { InputCommand } from '../model/options/input-command';
import { InteractionService, type ReachablePanel, type ReachableTile } from './interaction.service';
import { TileReader, type Utterance } from './tile-reader';
import { stepFrom, transposedCommands } from './tile-steps';

/** Time to choose a tile after it was read (milliseconds). */
const scanPause = 3000;

/** Takes people from tile to tile, step by step or in a scan. */
@Injectable({ providedIn: 'root' })
export class BoardGuide {
  private readonly interactionService = inject(InteractionService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly tileReader = inject(TileReader);
  private readonly document = inject(DOCUMENT);

  follow(command: InputCommand): void {
    const selected = this.interactionService.selectedTile ?? this.interactionService.tiles.at(0);
    if (!selected) return;
    this.interactionService.setSelectedPanel(selected);
    if (command === InputCommand.ENTER) {
      this.open(selected);
      return;
    }
    const wasScanning = this.interactionService.getIsScanning();
    if (wasScanning) this.interactionService.endScan();
    const end: Utterance[] = wasScanning ? ['Vorlesen beendet'] : [];

    if (command === InputCommand.BACK || command === InputCommand.SCAN) {
      if (command === InputCommand.SCAN && !wasScanning && this.mayScan) {
        void this.interactionService.startGridScan('Alle Tasten werden vorgelesen.');
      } else void this.tileReader.say(...end);
      return;
    }
    void this.tileReader.say(...end, ...this.step(selected.panel(), command));
  }

  /** Resolves when all tiles were read, or soon after the scan was ended. */
  async readTiles(end: AbortSignal, introduction?: string): Promise<void> {
    if (end.aborted) return;
    end.addEventListener('abort', () => this.tileReader.hush(), { once: true });
    if (introduction) await this.tileReader.say(introduction);
    for (const tile of this.interactionService.tiles) {
      if (end.aborted) return;
      this.interactionService.setSelectedPanel(tile);
      if (this.isFocusOnBoard) this.focus(tile);
      await this.tileReader.say(this.tileReader.nameOf(tile.panel()));
      if (!end.aborted) await firstValueFrom(merge(timer(scanPause), fromEvent(end, 'abort')));
    }
    if (!end.aborted) await this.tileReader.say(...this.readLimitReached(false));
  }

  /** Gives what there is to say about the place that was reached. */
  private step(from: ReachablePanel, command: InputCommand): Utterance[] {
    const { tiles, isTransposed } = this.interactionService;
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

  private open(tile: ReachableTile): void {
    this.tileReader.hush();
    this.interactionService.choose(() => tile.onKeyboardClick()).catch((error: unknown) => console.error(error));
  }

  private focus(tile: ReachableTile): void {
    const [element] = [...this.interactionService.panelMap].find(([, each]) => each === tile) ?? [];
    if (element instanceof HTMLElement) element.focus();
  }

  /** Else somebody is working beside the board while it is being read. */
  private get isFocusOnBoard(): boolean {
    const { activeElement, body } = this.document;
    return !activeElement || activeElement === body || this.interactionService.panelMap.has(activeElement);
  }

  /** Somebody who hears only what all hear would wait for nothing. */
  private get mayScan(): boolean {
    return this.accessibilityService.getIsActive() && !!this.accessibilityService.currentConfig?.voiceOutput.readAdditionalInfo;
  }
}
