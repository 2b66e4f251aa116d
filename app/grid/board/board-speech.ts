import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { GridService } from '../../core/boards/grid.service';
import { AudioService } from '../../core/media/sound/audio.service';
import { InteractionService } from '../../interaction/interaction.service';
import { BoardState } from './board-state';

/** Tells people who can't see it which board they are on. */
@Injectable()
export class BoardSpeech {
  private readonly state = inject(BoardState);
  private readonly gridService = inject(GridService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly audioService = inject(AudioService);
  private readonly interactionService = inject(InteractionService);

  async playGridAudio(): Promise<void> {
    const { currentConfig, currentOverrideAccessibilitySettings: isOverridden } = this.accessibilityService;
    const isActive = this.accessibilityService.getIsActive();
    const isScanning = isActive && this.interactionService.getIsScanning();
    const isTellingMore = isOverridden || (isActive && !!currentConfig?.voiceOutput.readAdditionalInfo);
    if (!isScanning && !isTellingMore) return;

    const isMyTurn = this.audioService.takeTurn();
    const gridId = this.state.currentGridId();
    // A scan goes on without the name, if need be.
    const name = await this.nameBoard(gridId).catch(() => 'Ebene');
    if (gridId !== this.state.currentGridId()) return; // somebody has gone on
    // Whoever has touched a tile meanwhile hears that.
    if (!isMyTurn() && !isScanning) return;
    if (!isScanning) {
      const [first] = this.state.readablePanels();
      await this.accessibilityService.playSound(first ? `${name}. Erste Taste: ${first.name}` : name);
      return;
    }
    if (isMyTurn()) await this.interactionService.playSound(name);
    // The scan of the board before has ended with it; on this one it starts over, unless somebody has ended it meanwhile.
    if (gridId === this.state.currentGridId() && this.interactionService.getIsScanning()) void this.interactionService.startGridScan();
  }

  private async nameBoard(gridId: number): Promise<string> {
    if (await firstValueFrom(this.gridService.isRoot(gridId))) return 'Startebene';
    const leading = await firstValueFrom(this.gridService.getParentPanel(gridId));
    return `Ebene. ${leading?.name ?? ''}`;
  }
}
