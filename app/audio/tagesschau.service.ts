import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import type { PlaybackEnd } from '../core/media/sound/audio-queue-entry';
import { VolumeService } from '../core/media/sound/volume.service';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { FramePlay } from './frame-play';
import { type NewsVariant, newsPage } from './news-page';

const toastTitle = 'Tagesschau nicht verfügbar';

/** Drives the news player in its frame by messages. The player is an HTML document that staff put on a page. */
@Injectable({ providedIn: 'root' })
export class TagesschauService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly volumeService = inject(VolumeService);
  private readonly toastService = inject(ToastService);
  private current?: FramePlay;

  constructor() {
    this.volumeService.volumeChange$.subscribe(() => this.setVideoVolume());
  }

  /**
   * Fails after a toast when the news can't be had.
   *
   * @param documentText the frame's document, whose origin is a foreign one: it can't be looked into
   */
  async playVideo(iframe: HTMLIFrameElement, documentText: string): Promise<PlaybackEnd> {
    this.stopVideo();
    const play = (this.current = new FramePlay(iframe));
    iframe.style.pointerEvents = 'none';
    this.setUp(play, documentText).catch((error: unknown) => {
      if (play !== this.current) return;
      this.report(error);
      this.current = undefined;
      play.fail(error);
    });
    return play.end;
  }

  pauseVideo(): void {
    this.setPaused(true);
  }

  resumeVideo(): void {
    this.setPaused(false);
  }

  stopVideo(): void {
    this.current?.post('PAUSE');
    this.clear();
  }

  setVideoVolume(): void {
    const { isMuted, baseVolume } = this.volumeService;
    this.current?.post(`VOLUME=${isMuted ? 0 : baseVolume / 100}`);
  }

  processMessage(iframe: HTMLIFrameElement, text: string): void {
    if (text !== 'END' || iframe !== this.current?.iframe) return;
    this.current.finish('ended');
    this.current = undefined;
  }

  clear(): void {
    this.current?.finish('stopped');
    this.current = undefined;
  }

  getTagesschauHTML(variant: NewsVariant = 'tagesschau-simple-speech'): string {
    return newsPage(variant);
  }

  private async setUp(play: FramePlay, documentText: string): Promise<void> {
    const variant: NewsVariant = 'tagesschau-sign-language';
    const path = documentText.includes(variant) ? 'tagesschau/sign-language' : 'tagesschau/simple-speech';
    const url = await firstValueFrom(this.coreHttpService.getText(path));
    if (play !== this.current) return;
    play.post(`URL=${url}`);
    // Else it would be as quiet as the sound before it.
    if (!this.volumeService.sliderHasBeenUsed) this.volumeService.setStartVolume(1);
    this.setVideoVolume();
    // The player starts by itself; somebody has paused it while the address was on its way.
    if (play.isPaused) play.post('PAUSE');
  }

  private setPaused(isPaused: boolean): void {
    if (!this.current) return;
    this.current.isPaused = isPaused;
    this.current.post(isPaused ? 'PAUSE' : 'PLAY');
  }

  private report(error: unknown): void {
    switch (error instanceof HttpErrorResponse ? error.status : undefined) {
      case 429:
        this.toastService.warn(toastTitle, 'Die Tagesschau wurde zu oft in kurzer Zeit aufgerufen, probieren sie es später erneut.', 5000);
        break;
      case 404:
        this.toastService.warn(toastTitle, 'Die aktuelle Tagesschau ist noch nicht in der gewünschten Form verfügbar', 5000);
        break;
      default:
        showFailure(this.toastService, { summary: toastTitle, detail: 'Die Tagesschau kann nicht abgespielt werden' }, error);
    }
  }
}
