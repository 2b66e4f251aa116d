import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { PanelService } from '../../core/boards/panel.service';
import { AudioService } from '../../core/media/sound/audio.service';
import type { Panel } from '../../model/board/panel';

/** Milliseconds for which a tile is pressed until it is enlarged. */
const PRESS_TIME = 1500;
/** Seconds for which it stays so. */
const SHOW_TIME = 15;

/** The tile that somebody holds down to see it better. */
@Injectable()
export class PanelZoom {
  private readonly panelService = inject(PanelService);
  private readonly audioService = inject(AudioService);

  private readonly shownPanel = signal<Panel | undefined>(undefined);
  private readonly secondsLeft = signal(0);
  readonly zoomPanel = this.shownPanel.asReadonly();
  readonly zoomDialogTimeLeft = this.secondsLeft.asReadonly();

  private waiting?: ReturnType<typeof setTimeout>;
  private countdown?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stopTimers());
  }

  startWaiting(panel: Panel): void {
    this.stopWaiting();
    if (!this.countdown) this.waiting = setTimeout(() => this.open(panel), PRESS_TIME);
  }

  stopWaiting(): void {
    clearTimeout(this.waiting);
  }

  /** Shows the enlarged tile as it is now, after it has changed. */
  update(panel: Panel): void {
    if (this.shownPanel()?.id === panel.id) this.shownPanel.set(panel);
  }

  /** Its sound goes on to its end. */
  hide(): void {
    this.stopTimers();
    this.shownPanel.set(undefined);
  }

  /** Somebody has had enough of it, or another board comes. */
  close(): void {
    const panel = this.shownPanel();
    this.hide();
    if (!panel) return;
    const audio = this.panelService.getPreTransitionAudio(panel);
    if (audio && this.audioService.isAudioOfBoxPlayed(audio)) void this.audioService.stopAudio();
  }

  private open(panel: Panel): void {
    this.shownPanel.set(panel);
    this.secondsLeft.set(SHOW_TIME);
    const audio = this.panelService.getPreTransitionAudio(panel);
    if (audio) this.audioService.playAudioFileId(audio, 1).catch((error: unknown) => console.error(error));
    this.countdown = setInterval(() => {
      if (this.secondsLeft() > 0) this.secondsLeft.update((seconds) => seconds - 1);
      else this.hide();
    }, 1000);
  }

  private stopTimers(): void {
    this.stopWaiting();
    clearInterval(this.countdown);
    this.countdown = undefined;
  }
}
