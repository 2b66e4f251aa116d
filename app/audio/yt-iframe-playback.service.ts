import { Injectable, NgZone, inject } from '@angular/core';
import { Subject } from 'rxjs';
import type { PlaybackEnd } from '../core/media/sound/audio-queue-entry';
import { VolumeService } from '../core/media/sound/volume.service';
import { UserPresence } from '../core/session/activity/user-presence';
import { YouTubePlayerState } from '../model/options/you-tube-player-state';
import { FramePlay } from './frame-play';

const { ENDED, PLAYING, PAUSED } = YouTubePlayerState;

/** A player that has said nothing by then (milliseconds) isn't there: no internet, or a clip that can't be embedded. */
const silenceLimit = 10_000;

/** Drives the video platform's players in their frames by messages. */
@Injectable({ providedIn: 'root' })
export class YtIframePlaybackService {
  private readonly volumeService = inject(VolumeService);
  private readonly zone = inject(NgZone);
  private current?: FramePlay & { showControls?: boolean };
  /** What each frame reported last; players repeat their state all the time. */
  private states = new WeakMap<HTMLIFrameElement, YouTubePlayerState>();
  private silence?: ReturnType<typeof setTimeout>;
  /** Where a clip played last, also one that somebody has started again by its own controls. */
  private lastPlaying?: HTMLIFrameElement;

  private readonly pauses = new Subject<boolean>();
  /** Somebody paused the playing clip (true) or let it go on (false) by its own controls. */
  readonly pauseEvent$ = this.pauses.asObservable();
  private readonly starts = new Subject<HTMLIFrameElement>();
  /** Somebody started a clip by its own controls that nobody had played. */
  readonly startEvent$ = this.starts.asObservable();

  constructor() {
    this.volumeService.volumeChange$.subscribe(() => this.setVolume());
    inject(UserPresence).watch(() => !!this.lastPlaying?.isConnected && this.states.get(this.lastPlaying) === PLAYING);
  }

  playVideo(iframe: HTMLIFrameElement, showControls: boolean): Promise<PlaybackEnd> {
    this.stopVideo();
    const play = (this.current = Object.assign(new FramePlay(iframe), { showControls }));
    iframe.style.pointerEvents = showControls ? '' : 'none';
    iframe.style.visibility = '';
    command(play, 'playVideo');
    // Else it would be as quiet as the sound before it.
    if (!this.volumeService.sliderHasBeenUsed) this.volumeService.setStartVolume(1);
    this.setVolume();
    this.silence = setTimeout(() => this.finish('ended'), silenceLimit);
    return play.end;
  }

  pauseVideo(): void {
    if (!this.current || this.current.isPaused) return;
    this.current.isPaused = true;
    command(this.current, 'pauseVideo');
  }

  resumeVideo(): void {
    if (!this.current?.isPaused) return;
    this.current.isPaused = false;
    command(this.current, 'playVideo');
  }

  stopVideo(): void {
    if (this.current) command(this.current, 'pauseVideo');
    this.finish('stopped');
    this.lastPlaying = undefined; // a player that hangs never says that it has stopped
  }

  setVolume(): void {
    const { isMuted, baseVolume } = this.volumeService;
    if (this.current) command(this.current, 'setVolume', [isMuted ? 0 : baseVolume]);
  }

  /** What a frame's player says; text that isn't meant for us is passed over. */
  processMessage(iframe: HTMLIFrameElement, text: string): void {
    if (iframe === this.current?.iframe) clearTimeout(this.silence);
    const message = parse(text);
    if (message?.event === 'onError' && iframe === this.current?.iframe) this.finish('ended');
    const state = message?.info?.playerState;
    if (state === undefined || state === this.states.get(iframe)) return;
    this.states.set(iframe, state);
    if (state === PLAYING) this.lastPlaying = iframe;
    if (iframe === this.current?.iframe) this.follow(this.current, state);
    // A clip that was just stopped may still report that it plays, but whoever stopped it is no longer in its frame.
    else if (state === PLAYING && iframe.ownerDocument.activeElement === iframe) this.zone.run(() => this.starts.next(iframe));
  }

  clear(): void {
    this.finish('stopped');
    this.states = new WeakMap();
  }

  private follow(play: FramePlay & { showControls?: boolean }, state: YouTubePlayerState): void {
    // At the end the platform shows other clips, which lead away from the page.
    if (!play.showControls) play.iframe.style.visibility = state === ENDED ? 'hidden' : '';
    if (state === ENDED) this.finish('ended');
    if (state === PAUSED && !play.isPaused) this.notePause(play, true);
    if (state === PLAYING && play.isPaused) this.notePause(play, false);
  }

  private notePause(play: FramePlay, isPaused: boolean): void {
    play.isPaused = isPaused;
    this.zone.run(() => this.pauses.next(isPaused));
  }

  private finish(end: PlaybackEnd): void {
    clearTimeout(this.silence);
    this.current?.finish(end);
    this.current = undefined;
  }
}

interface PlayerMessage {
  event?: string;
  info?: { playerState?: YouTubePlayerState } | null;
}

function parse(text: string): PlayerMessage | null | undefined {
  try {
    return JSON.parse(text) as PlayerMessage | null;
  } catch {
    return undefined;
  }
}

function command(play: FramePlay, func: string, args?: number[]): void {
  play.post(JSON.stringify({ event: 'command', func, args }));
}
