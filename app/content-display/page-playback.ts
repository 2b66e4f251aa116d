import { DestroyRef, type OutputEmitterRef, type Signal, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import {
  NEVER,
  Observable,
  Subject,
  defer,
  filter,
  firstValueFrom,
  forkJoin,
  fromEvent,
  merge,
  skip,
  startWith,
  switchMap,
  takeUntil,
  timeout,
  timer,
} from 'rxjs';
import { type FrameContent, IframePlaybackService } from '../audio/iframe-playback.service';
import { VideoService } from '../audio/video.service';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { AudioService } from '../core/media/sound/audio.service';
import { type TtsRequest, TtsService } from '../core/media/sound/tts.service';
import { PATIENCE } from '../core/media/sound/until-heard';
import type { LayoutCell } from '../model/board/layout-cell';
import type { PanelContentDescriptor } from '../model/board/panel-content-descriptor';
import type { PanelSettings } from '../model/board/panel-settings';
import type { AudioContent } from '../model/contents/audio-content';
import type { BoxedWebVideoContent } from '../model/contents/boxed-web-video-content';
import type { CompositionContent } from '../model/contents/composition-content';
import type { VideoContent } from '../model/contents/video-content';
import type { WebContent } from '../model/contents/web-content';
import type { YouTubeContent } from '../model/contents/you-tube-content';
import { AudioStatus } from '../model/options/audio-status';
import type { WidgetSettings } from '../model/widgets/widget-settings';
import { WidgetAudioService } from '../widgets/shared/widget-audio.service';
import type { CellDisplay } from './cell-kinds/cell-display';
import { ContentPlaybackService } from './content-playback.service';
import { CMD_KEEP, CMD_PAUSE, CMD_PLAY, CMD_PLAY_ALL_BOXES, CMD_RESUME, CMD_STOP } from './playback-command';
import type { LoadedClip, LoadedDocument } from './frames/stored-document-frame.component';
import { pageTraits } from './page-traits';
import { playersOf } from './players-of';
import { WebVideoPlayerService } from './video/web-video-player.service';

/** The display as far as playing its page concerns it. */
export interface PlayedDisplay {
  readonly contentController$: Signal<Observable<string> | undefined>;
  readonly panelSettings: Signal<PanelSettings | undefined>;
  readonly preAudioText: Signal<string | undefined>;
  readonly playbackStatus: OutputEmitterRef<AudioStatus>;
  readonly userInteraction: OutputEmitterRef<void>;
  readonly saveH5pContentState: Signal<Observable<unknown>>;
  readonly saveH5pContentStateOut: OutputEmitterRef<true>;
  readonly finishH5pQuestionSetState: Signal<Observable<unknown>>;
  readonly finishH5pQuestionSetStateOut: OutputEmitterRef<true>;
  displaysIn(content: CompositionContent): CellDisplay[];
}

/** A page starts to play when its players are ready, but no later than this (milliseconds) after it was shown. */
const PlayerInitializationTimeout = 5000;
/** Speech that hasn't come by then (milliseconds) is not waited for. */
const speechLimit = 15_000;

/** Plays one page for its display: by itself, on the host's commands, and what people touch. */
export class PagePlayback {
  private readonly contentPlaybackService = inject(ContentPlaybackService);
  private readonly audioService = inject(AudioService);
  private readonly videoService = inject(VideoService);
  private readonly boxedWebVideoService = inject(WebVideoPlayerService);
  private readonly iframePlaybackService = inject(IframePlaybackService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly ttsService = inject(TtsService);
  private readonly widgetAudioService = inject(WidgetAudioService);

  private page?: PanelContentDescriptor;
  private shownAt = 0;
  /** The host has stopped the page: it doesn't start again. */
  private stopped = false;
  private readonly currentPlaybacks = new Set<object>();
  private lastStatus?: AudioStatus;
  /** Contents whose player is ready, or has failed. */
  private readonly initializedContentPlayers = new Set<object>();
  private readonly playerReports = new Subject<void>();
  /** Ends the sequences of a page that has gone, or of an earlier start. */
  private playersChangedAbortion = new AbortController();
  /** What somebody started by a touch. The page goes on by itself when it has ended. */
  private touched?: Promise<void>;
  /** Ends the wait for speech that nobody wants to hear any more. */
  private speechAbortion = new AbortController();
  /** What somebody has touched and doesn't hear yet. */
  private awaited?: { words: string; speaker: object };
  private isDestroyed = false;

  constructor(private readonly display: PlayedDisplay) {
    latestOf(display.contentController$).subscribe((command) => this.obey(command));
    latestOf(display.saveH5pContentState).subscribe(() => display.saveH5pContentStateOut.emit(true));
    latestOf(display.finishH5pQuestionSetState).subscribe(() => display.finishH5pQuestionSetStateOut.emit(true));
    this.contentPlaybackService.currentlyPaused$.pipe(skip(1), takeUntilDestroyed()).subscribe(() => this.emitStatus());
    this.iframePlaybackService.contentInitialized$.pipe(takeUntilDestroyed()).subscribe((content) => this.reportPlayer(content));
    this.iframePlaybackService.startedByHand$.pipe(takeUntilDestroyed()).subscribe((clip) => this.playClip(clip));
    this.widgetAudioService.widget$.pipe(takeUntilDestroyed()).subscribe((widgets) => void this.speakFor(widgets));
    inject(DestroyRef).onDestroy(() => {
      this.isDestroyed = true;
      this.playersChangedAbortion.abort();
      this.speechAbortion.abort();
      this.stopRemains();
      this.contentPlaybackService.endReports();
    });
  }

  showPage(page: PanelContentDescriptor, startsByItself: boolean): void {
    this.playersChangedAbortion.abort();
    this.speechAbortion.abort();
    this.stopRemains();
    this.contentPlaybackService.clear();
    this.contentPlaybackService.turnsByItself = pageTraits(page, this.display.panelSettings() ?? {}).interval > 0;
    this.initializedContentPlayers.clear();
    this.stopped = false;
    this.page = page;
    this.shownAt = Date.now();
    if (startsByItself) void this.playContents();
  }

  private obey(command: string): void {
    switch (command) {
      case CMD_PLAY:
        return void this.playContents();
      case CMD_PLAY_ALL_BOXES:
        return void this.playAllBoxes();
      case CMD_PAUSE:
        this.speechAbortion.abort();
        return this.contentPlaybackService.pausePlayback();
      case CMD_RESUME:
        return this.contentPlaybackService.resumePlayback();
      case CMD_STOP:
        this.stopped = true;
        this.speechAbortion.abort();
        return void this.contentPlaybackService.stopPlayback();
      case CMD_KEEP:
        this.startSequence(); // what was stopped doesn't go on by itself
        this.stopped = false;
    }
  }

  /** The content's player is ready, or will never be. */
  reportPlayer(content: object): void {
    this.initializedContentPlayers.add(content);
    this.playerReports.next();
  }

  /** A stored document may hold a news player; what is shown in its place is ready at once. */
  reportDocument(content: WebContent, document: LoadedDocument | LoadedClip | undefined): void {
    if (!document) this.reportPlayer(content);
    else if ('text' in document) void this.iframePlaybackService.onIframeLoad(document.iframe, content, document.text);
    else this.iframePlaybackService.onYtIframeLoad(document.iframe, document.content, content);
  }

  reportClip({ iframe, content }: { iframe: HTMLIFrameElement; content: YouTubeContent }): void {
    this.iframePlaybackService.onYtIframeLoad(iframe, content);
  }

  isAudioContentPlayed(audio: AudioContent | null | undefined): boolean {
    return !!audio && this.audioService.isAudioOfBoxPlayed(audio.file, audio.transcriptionData?.text);
  }

  isVideoContentPlayed(manifestUrl: string | undefined): boolean {
    return !!manifestUrl && this.videoService.fileOfCurrentlyPlayingVideo.includes(manifestUrl);
  }

  playAudio(audio: AudioContent): void {
    this.display.userInteraction.emit();
    void this.playTouched(audio, () => this.audioService.playAudioContent(audio));
  }

  /** A playing video pauses, a paused one goes on. */
  playVideo(video: VideoContent, element: HTMLVideoElement): void {
    this.display.userInteraction.emit();
    if (this.videoService.currentlyPlayingElements.has(element)) this.videoService.pause();
    else if (this.videoService.currentlyPausedElements.has(element)) this.videoService.resume();
    else void this.playTouched(video, () => this.videoService.play(video.manifestUrl));
  }

  /** @param kind "toggle" for a touch, "initial" after somebody has chosen another place in the video */
  playWebVideoBox(box: BoxedWebVideoContent, kind: 'toggle' | 'initial'): void {
    if (!this.boxedWebVideoService.isActive(box)) {
      void this.playTouched(box, () => this.boxedWebVideoService.play(box));
    } else if (kind === 'toggle') {
      if (this.boxedWebVideoService.isPaused) this.boxedWebVideoService.resumeVideo();
      else this.boxedWebVideoService.pauseVideo();
    }
  }

  /** A clip without controls of its own. */
  toggleClip(clip: FrameContent): void {
    if (!this.iframePlaybackService.isPlayed(clip)) this.playClip(clip);
    else if (this.contentPlaybackService.currentlyPaused) this.contentPlaybackService.resumePlayback();
    else this.contentPlaybackService.pausePlayback();
  }

  private playClip(clip: FrameContent): void {
    void this.playTouched(clip, () => this.iframePlaybackService.playIFrame(clip));
  }

  /**
   * Speaks the texts one after the other. Resolves when all are heard, something stops them or no speech can be had.
   *
   * @param speaker the touched display: two clocks say the same but for the time
   */
  async playTts(requests: readonly TtsRequest[], speaker: object): Promise<void> {
    // Speech takes a moment. Whoever touches a clock again meanwhile needn't wait anew, though it says another minute.
    const words = requests.map(({ text }) => text.replace(/\d+/g, '')).join();
    if (this.awaited?.speaker === speaker && this.awaited.words === words) return;
    const heard = this.whilePlaying(requests, () => this.playSpeech(async () => requests));
    this.awaited = { words, speaker };
    await heard;
  }

  /** The same for what displays have to say. */
  speak(displays: readonly CellDisplay[]): Promise<void> {
    // Counts as playing at once: speech takes a moment, and whoever hears nothing yet would press again.
    return this.whilePlaying(displays, () => this.playSpeech(() => textsOf(displays)));
  }

  /** Whoever asked for it waits for its end, also when there was nothing to hear. */
  private async speakFor(widgets: readonly WidgetSettings[]): Promise<void> {
    await this.speak(widgets.map((widget) => ({ speech: () => this.widgetAudioService.composeTts([widget]) })));
    this.widgetAudioService.finishedPlaying$.next();
  }

  private async playContents(): Promise<void> {
    const signal = this.startSequence();
    try {
      await this.announcePage(signal);
      if (this.stopped || !(await this.waitForPlayersToBeReady(signal))) return;
      for (const cell of this.page?.layoutContent.cells ?? []) {
        await wait(1);
        await this.untilTouchedEnds();
        if (this.stopped || signal.aborted) return;
        await this.playCell(cell, signal);
      }
    } finally {
      if (this.lastStatus) this.emitStatus(); // nothing may have followed the announcement
    }
  }

  private async playCell(cell: LayoutCell, signal: AbortSignal): Promise<void> {
    const { content } = cell;
    this.change(() => this.currentPlaybacks.add(content));
    await this.contentPlaybackService.playContent(content);
    if (this.stopped || !this.shouldAutoplayBoxedContents()) {
      this.change(() => this.currentPlaybacks.delete(content));
      return;
    }
    // Told only after the boxes: the cell plays on.
    this.currentPlaybacks.delete(content);
    await this.playBoxedContents(cell, signal);
    const speakers = this.display.displaysIn(content).filter(({ speech }) => speech);
    if (speakers.length > 0) await this.contentPlaybackService.untilAudible(signal);
    await this.untilTouchedEnds();
    if (speakers.length > 0 && !this.stopped && !signal.aborted) await this.speak(speakers);
  }

  private async playAllBoxes(): Promise<void> {
    const { signal } = this.playersChangedAbortion;
    for (const cell of this.page?.layoutContent.cells ?? []) {
      if (signal.aborted) return;
      await this.playBoxedContents(cell, signal);
    }
  }

  /** Only the first picture of a cell plays its boxes. */
  private async playBoxedContents({ content }: LayoutCell, signal: AbortSignal): Promise<void> {
    const isReady = await this.waitForPlayersToBeReady(signal);
    await this.untilTouchedEnds();
    if (!isReady || signal.aborted) return;
    const [picture] = content.pictureWithSubContents;
    if (picture) await this.whilePlaying(picture, () => this.contentPlaybackService.playBoxedContent(picture, signal));
    else this.emitStatus();
  }

  private shouldAutoplayBoxedContents(): boolean {
    return this.page?.boxedContentAutoplay ?? this.display.panelSettings()?.boxedContentAutoplay ?? false;
  }

  private async announcePage(signal: AbortSignal): Promise<void> {
    const text = this.display.preAudioText();
    const voiceOutput = this.accessibilityService.currentConfig?.voiceOutput;
    if (!text || !voiceOutput || !this.accessibilityService.getIsActive()) return;
    const { ttsVoiceName: voice, ttsVoiceSpeed: speed } = voiceOutput;
    try {
      const speech$ = this.ttsService.createAudioToHear({ text, voice, speed }).pipe(timeout(PATIENCE));
      const speech = await firstValueFrom(speech$, { defaultValue: undefined });
      // Speech that comes late must not name a page that has gone, nor cut off what somebody listens to.
      const isWanted = () => !signal.aborted && !this.stopped && !this.touched;
      if (!speech || !isWanted()) return;
      this.change(() => this.currentPlaybacks.add(signal));
      await this.contentPlaybackService.untilAudible(signal);
      if (isWanted()) await this.audioService.playAudioFile(speech, 1);
    } catch (error) {
      console.error('The page is shown without its announcement', error);
    } finally {
      this.currentPlaybacks.delete(signal); // told only with what follows: the page plays on
    }
  }

  /** Says whether the page is still the same. */
  private async waitForPlayersToBeReady(signal: AbortSignal): Promise<boolean> {
    if (signal.aborted) return false;
    const awaited = playersOf(this.page);
    const isReady = () => awaited.every((content) => this.initializedContentPlayers.has(content));
    await firstValueFrom(
      merge(
        this.playerReports.pipe(startWith(undefined), filter(isReady)),
        timer(new Date(this.shownAt + PlayerInitializationTimeout)),
        fromEvent(signal, 'abort'),
      ),
    );
    return !signal.aborted;
  }

  private startSequence(): AbortSignal {
    this.playersChangedAbortion.abort();
    this.playersChangedAbortion = new AbortController();
    return this.playersChangedAbortion.signal;
  }

  /** Somebody may touch one thing after another. */
  private async untilTouchedEnds(): Promise<void> {
    while (this.touched) await this.touched;
  }

  private async playSpeech(compose: () => Promise<readonly TtsRequest[]>): Promise<void> {
    this.speechAbortion.abort();
    this.awaited = undefined;
    const { signal } = (this.speechAbortion = new AbortController());
    const speech$ = defer(compose).pipe(
      switchMap((requests) => forkJoin(requests.map(this.ttsService.createTtsFunction))),
      timeout(speechLimit),
      takeUntil(fromEvent(signal, 'abort')),
    );
    // The speech service has told the user and the HTTP layer has logged why there is none.
    const speeches = await firstValueFrom(speech$, { defaultValue: [] }).catch(() => []);
    if (this.speechAbortion.signal === signal) this.awaited = undefined;
    if (speeches.length === 0) return;
    await this.playTouched(speeches, async () => {
      for (const speech of speeches) {
        if ((await this.audioService.playAudioFile(speech, 1)) === 'stopped') return;
      }
    });
  }

  private playTouched(content: object, play: () => Promise<unknown>): Promise<void> {
    this.speechAbortion.abort();
    const touched = this.contentPlaybackService.stopPlayback().then(async () => {
      // Something else was touched meanwhile.
      if (this.touched !== touched) return;
      // The touched thing stops being active; that says enough.
      await this.whilePlaying(content, play).catch((error: unknown) => console.error(error));
      if (this.touched === touched) this.touched = undefined;
    });
    this.touched = touched;
    return touched;
  }

  private async whilePlaying(content: object, play: () => Promise<unknown>): Promise<void> {
    this.change(() => this.currentPlaybacks.add(content));
    try {
      await play();
    } finally {
      this.change(() => this.currentPlaybacks.delete(content));
    }
  }

  private change(change: () => void): void {
    change();
    this.emitStatus();
  }

  private emitStatus(): void {
    const status = this.status;
    if (status === this.lastStatus || this.isDestroyed) return;
    this.lastStatus = status;
    this.display.playbackStatus.emit(status);
  }

  private get status(): AudioStatus {
    if (this.contentPlaybackService.currentlyPaused) return AudioStatus.PAUSED;
    return this.currentPlaybacks.size > 0 ? AudioStatus.PLAYING : AudioStatus.STOPPED;
  }

  /** What the last page or a closed display has left playing. */
  private stopRemains(): void {
    if (this.currentPlaybacks.size > 0) void this.contentPlaybackService.stopPlayback();
  }
}

/** Each text once, in the order of the displays. One that can't say anything doesn't silence the others. */
async function textsOf(displays: readonly CellDisplay[]): Promise<TtsRequest[]> {
  const answers = await Promise.allSettled(displays.map((display) => display.speech?.() ?? []));
  const requests = answers.flatMap((answer) => (answer.status === 'fulfilled' ? answer.value : []));
  return requests.filter(({ text }, index) => text.trim() && requests.findIndex((first) => first.text === text) === index);
}

/** What the stream in the input delivers, whichever it is at the time. */
function latestOf<T>(input: Signal<Observable<T> | undefined>): Observable<T> {
  return toObservable(input).pipe(
    switchMap((stream) => stream ?? NEVER),
    takeUntilDestroyed(),
  );
}

function wait(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}
