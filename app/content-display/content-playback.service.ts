import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, delay, distinctUntilChanged, filter, firstValueFrom, fromEvent, merge } from 'rxjs';
import { IframePlaybackService } from '../audio/iframe-playback.service';
import { VideoService } from '../audio/video.service';
import { AudioOutput, touches } from '../core/media/sound/audio-output';
import { AudioService } from '../core/media/sound/audio.service';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import type { AudioContent } from '../model/contents/audio-content';
import type { CompositionContent } from '../model/contents/composition-content';
import type { PictureWithSubContent } from '../model/contents/picture-with-sub-content';
import { WebVideoPlayerService } from './video/web-video-player.service';
import { type BoxStart, groupBoxes } from './box-groups';
import { PausableDelays } from './pausable-delays';

/** Milliseconds in which the first touch is answered: on the play button it finds the page as people saw it. */
const TOUCH_TIME = 300;

/** Plays the contents of one cell one after the other, and the boxes on one picture in their order. */
@Injectable({ providedIn: 'root' })
export class ContentPlaybackService {
  private readonly audioService = inject(AudioService);
  private readonly videoService = inject(VideoService);
  private readonly boxedWebVideoService = inject(WebVideoPlayerService);
  private readonly iframePlaybackService = inject(IframePlaybackService);
  private readonly output = inject(AudioOutput);
  private readonly toastService = inject(ToastService);

  /** The cell or picture that plays; aborted when it is to start nothing further. */
  private run = new AbortController();
  private readonly delays = new PausableDelays();
  /** How many things wait for the first touch. */
  private readonly unheard = new BehaviorSubject(0);
  private readonly paused = new BehaviorSubject(false);
  readonly currentlyPaused$ = this.paused.pipe(distinctUntilChanged());

  /** The page turns by itself after a while: it waits for nobody, since nobody may come. */
  turnsByItself = false;

  /** The page on show. */
  private page = new AbortController();

  constructor() {
    merge(
      this.delays.isPaused$,
      this.unheard,
      this.audioService.isPaused$,
      this.videoService.isPaused$,
      this.boxedWebVideoService.isPaused$,
      this.iframePlaybackService.isPaused$,
    ).subscribe(() => this.paused.next(this.currentlyPaused));
  }

  /** Any of the players is paused. */
  get currentlyPaused(): boolean {
    return (
      this.delays.isPaused ||
      this.unheard.value > 0 ||
      this.audioService.isPaused ||
      this.videoService.isPaused ||
      this.boxedWebVideoService.isPaused ||
      this.iframePlaybackService.isPaused
    );
  }

  /** Sounds, then videos, then web contents and clips. A failure is told, and the next content follows. */
  async playContent({ audioContents, videoContents, webContents, youTubeContents }: CompositionContent): Promise<void> {
    const { signal } = this.startRun();
    const contents = [
      ...audioContents.map((audio) => ['Audio', () => this.playAudibly(audio, signal)] as const),
      ...this.shownOf(videoContents.map(({ manifestUrl }) => manifestUrl)).map(
        (url) => ['Video', () => this.videoService.play(url)] as const,
      ),
      ...[...webContents, ...youTubeContents].map((web) => ['Webinhalt', () => this.iframePlaybackService.playIFrame(web)] as const),
    ];
    for (const [name, play] of contents) {
      if (signal.aborted) return;
      await this.orReport(name, play);
    }
  }

  /** One group of boxes after the other. */
  async playBoxedContent(picture: PictureWithSubContent, abortion: AbortSignal): Promise<void> {
    const signal = AbortSignal.any([this.startRun().signal, abortion]);
    for (const group of groupBoxes(picture)) await Promise.all(group.map((start) => this.playBoxes(start, signal)));
  }

  /** Before the first touch browsers keep a page mute. What plays by itself waits for that, as if it were paused. */
  async untilAudible(signal: AbortSignal): Promise<void> {
    if (this.turnsByItself || !this.output.isBeforeFirstTouch || (await this.output.resume())) return;
    this.unheard.next(this.unheard.value + 1);
    const touched$ = merge(...touches.map((type) => fromEvent(document, type, { capture: true }))).pipe(
      delay(TOUCH_TIME),
      filter(() => !this.output.isBeforeFirstTouch),
    );
    if (!signal.aborted) await firstValueFrom(merge(touched$, fromEvent(signal, 'abort')));
    this.unheard.next(this.unheard.value - 1);
  }

  async stopPlayback(): Promise<void> {
    this.run.abort();
    this.run = new AbortController(); // the former one keeps whoever has aborted it, and with him a page that has gone
    await this.audioService.stopAudio();
    this.videoService.stop();
    this.boxedWebVideoService.stopAll();
    this.iframePlaybackService.stopIFrame();
  }

  pausePlayback(): void {
    this.delays.pause();
    this.audioService.pauseAudio();
    this.videoService.pause();
    this.boxedWebVideoService.pauseVideo();
    this.iframePlaybackService.pauseIFrame();
  }

  resumePlayback(): void {
    this.delays.resume();
    this.audioService.resumeAudio();
    this.videoService.resume();
    this.boxedWebVideoService.resumeVideo();
    this.iframePlaybackService.resumeIFrame();
  }

  /** What couldn't be played on a page that has gone concerns nobody on the next one. */
  endReports(): void {
    this.page.abort();
    this.page = new AbortController();
  }

  /** Forgets the players of the page that was shown. */
  clear(): void {
    this.endReports();
    this.videoService.clear();
    this.boxedWebVideoService.clear();
    this.iframePlaybackService.clear();
  }

  /** Whoever starts to play ends what was to follow elsewhere. */
  private startRun(): AbortController {
    this.run.abort();
    return (this.run = new AbortController());
  }

  private async playBoxes({ delay, sounds, videos, webVideos }: BoxStart, signal: AbortSignal): Promise<void> {
    if (delay) await this.delays.wait(delay, signal);
    if (sounds.length > 0) await this.untilAudible(signal);
    if (signal.aborted) return;
    await Promise.all([
      // The audio player plays one request at a time, so sounds that start together are one.
      sounds.length > 0 && this.orReport('Audiobox', () => this.audioService.playAudioContentsParallel(sounds)),
      ...this.shownOf(videos).map((url) => this.orReport('Videobox', () => this.videoService.playMultiple([url]))),
      ...webVideos.map((box) => this.orReport('Webvideobox', () => this.boxedWebVideoService.playParallel([box]))),
    ]);
  }

  private async playAudibly(audio: AudioContent, signal: AbortSignal): Promise<void> {
    await this.untilAudible(signal);
    if (!signal.aborted) await this.audioService.playAudioContent(audio);
  }

  /** A video that is still being converted says so in its place. */
  private shownOf(manifestUrls: readonly string[]): readonly string[] {
    return manifestUrls.filter((url) => this.videoService.isLoaded(url));
  }

  /** A content that can't be played doesn't hold up the others. */
  private async orReport(name: string, play: () => Promise<unknown>): Promise<void> {
    const { signal } = this.page;
    try {
      await play();
    } catch (error) {
      if (signal.aborted) console.error(error);
      else showFailure(this.toastService, { summary: `${name} konnte nicht abgespielt werden`, until: signal }, error);
    }
  }
}
