import { Injectable, inject } from '@angular/core';
import { AudioService } from '../core/media/sound/audio.service';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { InteractionService } from './interaction.service';

/** Tells people who can't see it on which screen they are, and goes on there with a scan. */
@Injectable({ providedIn: 'root' })
export class ArrivalSpeech {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly audioService = inject(AudioService);
  private readonly interactionService = inject(InteractionService);

  /**
   * To be called when the tiles of a screen are there.
   * @param nameScreen asked only where somebody listens
   * @param isThere nobody has gone on since
   */
  async tell(nameScreen: () => Promise<string>, isThere: () => boolean): Promise<void> {
    const { currentConfig, currentOverrideAccessibilitySettings: isOverridden } = this.accessibilityService;
    const isActive = this.accessibilityService.getIsActive();
    const isScanning = isActive && this.interactionService.getIsScanning();
    const isTellingMore = isOverridden || (isActive && !!currentConfig?.voiceOutput.readAdditionalInfo);
    if (!isScanning && !isTellingMore) return;

    const isMyTurn = this.audioService.takeTurn();
    const name = await nameScreen();
    if (!isThere()) return;
    // Whoever has touched a tile meanwhile hears that.
    if (isMyTurn()) {
      const first = isScanning ? undefined : this.interactionService.tiles.at(0)?.panel().name;
      const text = first ? `${name}. Erste Taste: ${first}` : name;
      await this.accessibilityService.playSound(text).catch((error: unknown) => console.error(error));
    }
    // The scan of the screen before has ended with it; on this one it starts over, unless somebody has ended it meanwhile.
    if (isScanning && isThere() && this.interactionService.getIsScanning()) void this.interactionService.startGridScan();
  }
}
