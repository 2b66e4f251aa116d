import { Injectable, NgZone, inject } from '@angular/core';
import { BehaviorSubject, Subject, filter, firstValueFrom, map, race, timer } from 'rxjs';
import type { PlaybackEnd } from '../core/media/sound/audio-queue-entry';
import { WebContent } from '../model/contents/web-content';
import type { YouTubeContent } from '../model/contents/you-tube-content';
import { newsAnnouncement, newsProgress } from './news-page';
import { StallWatch } from './stall-watch';
import { TagesschauService } from './tagesschau.service';
import { YtIframePlaybackService } from './yt-iframe-playback.service';

export type FrameContent = WebContent | YouTubeContent;

/** A frame whose video can be played. */
interface PlayableFrame {
  content: FrameContent;
  iframe: HTMLIFrameElement;
  player: TagesschauService | YtIframePlaybackService;
  play(): Promise<PlaybackEnd>;
  /** Changes as the video gets on; absent until a clip's player has told. */
  position: number | undefined;
}

/** Finds out which frames of the page hold a video, and plays one of them at a time. */
@Injectable({ providedIn: 'root' })
export class IframePlaybackService {
  /** How long (milliseconds) a document has to say that it holds a news player. */
  readonly IFrameDetectionTimeout = 2000;

  private readonly ytIframePlaybackService = inject(YtIframePlaybackService);
  private readonly tagesschauService = inject(TagesschauService);
  private readonly stallWatch = inject(StallWatch);
  private readonly zone = inject(NgZone);

  /** By clip id or document address; where a page shows one twice, the newer frame counts. */
  private readonly playable = new Map<string | undefined, PlayableFrame>();
  /** Windows that have announced a news player, before or after their frame had loaded. */
  private readonly newsWindows = new WeakSet<object>();
  private readonly newsAnnounced = new Subject<MessageEventSource | null>();

  private playing?: PlayableFrame;
  private readonly paused = new BehaviorSubject(false);
  readonly isPaused$ = this.paused.asObservable();
  private readonly initialized = new Subject<FrameContent>();
  /** It is known whether the content can be played. */
  readonly contentInitialized$ = this.initialized.asObservable();
  /** Somebody has started it by its own controls: the page has to play it, else it goes on as if nothing played. */
  readonly startedByHand$ = this.ytIframePlaybackService.startEvent$.pipe(
    map((iframe) => [...this.playable.values()].find((frame) => frame.iframe === iframe)?.content),
    filter((content) => !!content),
  );

  constructor() {
    // Players report their progress many times a second.
    this.zone.runOutsideAngular(() => window.addEventListener('message', (message) => this.hear(message)));
    this.ytIframePlaybackService.pauseEvent$.subscribe((isPaused) => this.paused.next(isPaused));
  }

  get isPaused(): boolean {
    return this.paused.value;
  }

  get hasPlayableIframes(): boolean {
    return this.playable.size > 0;
  }

  /**
   * A stored document has loaded in its frame.
   *
   * @param documentText the document's text; frames of stored documents can't be looked into
   */
  async onIframeLoad(iframe: HTMLIFrameElement, content: WebContent, documentText = iframe.srcdoc): Promise<void> {
    const { contentWindow } = iframe;
    if (!contentWindow) return;
    if (!this.newsWindows.has(contentWindow)) {
      const announced$ = this.newsAnnounced.pipe(filter((source) => source === contentWindow));
      await firstValueFrom(race(announced$, timer(this.IFrameDetectionTimeout)));
    }
    // The page may have gone on meanwhile.
    if (this.newsWindows.delete(contentWindow) && iframe.contentWindow === contentWindow) {
      const player = this.tagesschauService;
      this.playable.set(idOf(content), { content, iframe, player, play: () => player.playVideo(iframe, documentText), position: 0 });
    }
    this.initialized.next(content);
  }

  /**
   * The video platform's player has loaded in its frame.
   *
   * @param place the document that holds the clip, if any
   */
  onYtIframeLoad(iframe: HTMLIFrameElement, content: YouTubeContent, place: FrameContent = content): void {
    const player = this.ytIframePlaybackService;
    this.playable.set(idOf(place), {
      content: place,
      iframe,
      player,
      play: () => player.playVideo(iframe, content.showControls),
      position: undefined,
    });
    this.initialized.next(place);
  }

  /** Contents without a video have ended at once. */
  async playIFrame(content: FrameContent): Promise<PlaybackEnd> {
    const frame = this.playable.get(idOf(content));
    if (!frame) return 'ended';
    this.stopIFrame();
    // A copy of its own, so that an earlier play of the same frame doesn't end this one.
    const playing = (this.playing = { ...frame });
    const standstill = this.stallWatch
      .watch({ position: () => frame.position, isPaused: () => this.isPaused })
      .subscribe(() => this.stopIFrame());
    try {
      return await frame.play();
    } finally {
      standstill.unsubscribe();
      if (this.playing === playing) this.forgetPlaying();
    }
  }

  isPlayed(content: FrameContent): boolean {
    return this.playing?.content === content;
  }

  pauseIFrame(): void {
    if (!this.playing || this.isPaused) return;
    this.playing.player.pauseVideo();
    this.paused.next(true);
  }

  resumeIFrame(): void {
    if (!this.playing || !this.isPaused) return;
    this.playing.player.resumeVideo();
    this.paused.next(false);
  }

  stopIFrame(): void {
    this.playing?.player.stopVideo();
    this.forgetPlaying();
  }

  /** Forgets the frames of the page. */
  clear(): void {
    this.playable.clear();
    this.forgetPlaying();
    this.ytIframePlaybackService.clear();
    this.tagesschauService.clear();
  }

  private forgetPlaying(): void {
    this.playing = undefined;
    if (this.isPaused) this.paused.next(false);
  }

  private hear({ source, data }: MessageEvent<unknown>): void {
    if (!source || typeof data !== 'string') return;
    if (data === newsAnnouncement) {
      this.newsWindows.add(source);
      this.zone.run(() => this.newsAnnounced.next(source));
      return;
    }
    // Only the frame itself may speak for its player.
    for (const frame of this.playable.values()) {
      if (frame.iframe.contentWindow !== source) continue;
      frame.position = data === newsProgress ? (frame.position ?? 0) + 1 : (clipPosition(data) ?? frame.position);
      frame.player.processMessage(frame.iframe, data);
    }
  }
}

/** Seconds, where the message of a clip's player tells them. */
function clipPosition(message: string): number | undefined {
  const position = /"currentTime":([\d.]+)/.exec(message)?.[1];
  return position === undefined ? undefined : Number(position);
}

function idOf(content: FrameContent): string | undefined {
  return content instanceof WebContent ? content.filePath : content.videoId;
}
