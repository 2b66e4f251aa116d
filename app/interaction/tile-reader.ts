import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom, fromEvent } from 'rxjs';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { PanelService } from '../core/boards/panel.service';
import type { AudioQueueEntry, PlaybackEnd } from '../core/media/sound/audio-queue-entry';
import { AudioService } from '../core/media/sound/audio.service';
import { TtsService } from '../core/media/sound/tts.service';
import { untilHeard } from '../core/media/sound/until-heard';
import { InteractionService, type ReachablePanel } from './interaction.service';
import { headersOf } from './tile-steps';

/** A text to be spoken, or a sound. */
export type Utterance = string | AudioQueueEntry;

/** Says where people are on the board. */
@Injectable({ providedIn: 'root' })
export class TileReader {
  private readonly interactionService = inject(InteractionService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly panelService = inject(PanelService);
  private readonly audioService = inject(AudioService);
  private readonly ttsService = inject(TtsService);
  private turn = 0;

  constructor() {
    const document = inject(DOCUMENT);
    // Whoever touches a tile hears that tile's sound, and goes on when it has ended.
    const click$ = fromEvent(document, 'click', { capture: true }).pipe(takeUntilDestroyed());
    inject(NgZone).runOutsideAngular(() => click$.subscribe(() => this.hush()));
  }

  /** People want to hear more than the sounds that everybody hears. */
  get isTellingMore(): boolean {
    const { currentConfig, currentOverrideAccessibilitySettings } = this.accessibilityService;
    const isActive = this.accessibilityService.getIsActive() && !!currentConfig?.voiceOutput.readAdditionalInfo;
    return isActive || currentOverrideAccessibilitySettings;
  }

  /**
   * One after the other. Only the latest call is heard, however late its speech arrives; without speech it stays silent.
   * Resolves when all was heard, cut off by something else, or doesn't begin.
   */
  async say(...utterances: readonly Utterance[]): Promise<void> {
    const turn = ++this.turn;
    const isSpeakable = utterances.every((each) => typeof each !== 'string' || this.ttsService.isValidText(each));
    if (!isSpeakable || utterances.length === 0) return;
    try {
      await untilHeard(this.audioService, this.play(utterances, turn));
    } catch (error) {
      console.error(error); // nobody waits for a sound that can't be had
    }
  }

  /** What hasn't been heard yet isn't said any more. */
  hush(): void {
    this.turn++;
  }

  /** The tile's own sound, else its name. One that can't be spoken, such as "👍", has its place. */
  nameOf(panel: ReachablePanel): Utterance {
    const [sound] = this.transitionAudioOf(panel);
    if (sound || this.ttsService.isValidText(panel.name)) return sound ?? panel.name;
    const { tiles, besides } = this.interactionService;
    return `Taste ${[...tiles, ...besides.values()].findIndex((tile) => tile.panel() === panel) + 1}`;
  }

  /** The sounds of the tiles that name the column and the row. */
  readRowColPanel(column: number, row: number): AudioQueueEntry[] {
    const { grid, tiles } = this.interactionService;
    if (!grid) return [];
    const panels = tiles.map((tile) => tile.panel());
    return headersOf(panels, { column, row }, grid.gridAccessibilitySettings).flatMap((panel) => this.transitionAudioOf(panel));
  }

  transitionAudioOf(panel: ReachablePanel): AudioQueueEntry[] {
    const audio = panel.sound ?? this.panelService.getPreTransitionAudio(panel);
    // Those who can't see have nothing else to know the tile by.
    const substitute = this.ttsService.isValidText(panel.name) ? () => this.createSpeech(panel.name) : undefined;
    return audio ? [{ audio, volume: 1, audioType: 'fileId', substitute }] : [];
  }

  private async play(utterances: readonly Utterance[], turn: number): Promise<PlaybackEnd> {
    const sounds = await Promise.all(utterances.map((each) => (typeof each === 'string' ? this.speak(each) : each)));
    return turn === this.turn ? this.audioService.playAudioQueue(sounds) : 'stopped';
  }

  private async speak(text: string): Promise<AudioQueueEntry> {
    return { audio: await this.createSpeech(text), volume: 1, audioType: 'blob' };
  }

  private createSpeech(text: string): Promise<Blob> {
    const { ttsVoiceName: voice, ttsVoiceSpeed: speed } = this.accessibilityService.currentConfig!.voiceOutput;
    return firstValueFrom(this.ttsService.createAudioToHear({ text, voice, speed }));
  }
}
