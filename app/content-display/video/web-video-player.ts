import { Observable, Subject, fromEvent, map, merge } from 'rxjs';
import { YouTubePlayerState } from '../../model/options/you-tube-player-state';

/** A player that can't be used any more has failed: the clip is gone, or nothing was heard of it. */
export type WebVideoState = 'playing' | 'paused' | 'ended' | 'failed';

/** What a web video box and the page's playback ask of a player, wherever the video comes from. Times are seconds. */
export interface WebVideoPlayer {
  readonly state$: Observable<WebVideoState>;
  readonly currentTime: number;
  readonly duration: number;
  play(): void;
  pause(): void;
  stop(): void;
  seekTo(time: number): void;
  /** 0 to 100. */
  setVolume(percent: number): void;
  setMuted(isMuted: boolean): void;
  destroy(): void;
}

/** A video file, shown by the browser itself. */
export class ElementPlayer implements WebVideoPlayer {
  private readonly refusals = new Subject<WebVideoState>();
  readonly state$: Observable<WebVideoState>;
  private readonly silencings = new Subject<void>();
  /** The browser holds the sound back until somebody touches the video, which plays without it. */
  readonly silenced$ = this.silencings.asObservable();
  private percent = 100;
  private isMuted = false;

  constructor(private readonly element: HTMLVideoElement) {
    const state = (event: string, value: WebVideoState) => fromEvent(element, event).pipe(map(() => value));
    this.state$ = merge(
      this.refusals,
      state('play', 'playing'),
      state('pause', 'paused'),
      state('ended', 'ended'),
      state('error', 'failed'),
    );
  }

  get currentTime(): number {
    return this.element.currentTime;
  }

  get duration(): number {
    return this.element.duration || 0;
  }

  play(): void {
    this.element.play().catch((error: unknown) => {
      const name = error instanceof DOMException ? error.name : '';
      if (name === 'NotAllowedError' && !this.element.muted) {
        this.setMuted(true);
        this.silencings.next();
        this.play();
      } else if (name !== 'AbortError') this.refusals.next('failed'); // a pause that comes before the first picture is no failure
    });
  }

  pause(): void {
    this.element.pause();
  }

  stop(): void {
    this.element.pause();
    this.element.currentTime = 0;
  }

  seekTo(time: number): void {
    this.element.currentTime = time;
  }

  setVolume(percent: number): void {
    this.percent = percent;
    this.adjustSound();
  }

  setMuted(isMuted: boolean): void {
    this.isMuted = isMuted;
    this.adjustSound();
  }

  destroy(): void {
    this.element.pause();
    this.element.removeAttribute('src');
  }

  private adjustSound(): void {
    this.element.volume = this.percent / 100;
    this.element.muted = this.isMuted || this.percent === 0; // iPads and iPhones take notice of nothing else
  }
}

interface PlatformMessage {
  event?: string;
  info?: number | { playerState?: YouTubePlayerState; currentTime?: number; duration?: number; muted?: boolean } | null;
}

/** How often (milliseconds) the platform's player is asked to report, until it does. */
const callInterval = 250;
/** A player that doesn't start within this time (milliseconds) has failed; nobody shall wait for its end. */
const startLimit = 10_000;

const states: Partial<Record<YouTubePlayerState, WebVideoState>> = {
  [YouTubePlayerState.PLAYING]: 'playing',
  [YouTubePlayerState.PAUSED]: 'paused',
  [YouTubePlayerState.ENDED]: 'ended',
};

/** The video platform's player in its frame; both sides talk by messages. */
export class PlatformPlayer implements WebVideoPlayer {
  currentTime = 0;
  duration = 0;
  private state?: WebVideoState;
  private readonly states = new Subject<WebVideoState>();
  readonly state$ = this.states.asObservable();
  /** Resolves when the player has answered. */
  readonly ready: Promise<void>;

  private readonly origin: string;
  private reportReady!: () => void;
  private readonly calling: ReturnType<typeof setInterval>;
  private starting?: ReturnType<typeof setTimeout>;

  constructor(private readonly frame: HTMLIFrameElement) {
    this.origin = new URL(frame.src).origin;
    this.ready = new Promise((resolve) => (this.reportReady = resolve));
    window.addEventListener('message', this.hear);
    this.calling = setInterval(() => this.post({ event: 'listening' }), callInterval);
    this.post({ event: 'listening' });
  }

  destroy(): void {
    window.removeEventListener('message', this.hear);
    clearInterval(this.calling);
    clearTimeout(this.starting);
  }

  play(): void {
    if (this.state === 'playing') this.state = undefined; // the platform tells of a stopped film in words of its own
    this.command('playVideo');
    clearTimeout(this.starting);
    this.starting = setTimeout(() => this.enter('failed'), startLimit);
  }

  pause(): void {
    this.command('pauseVideo');
  }

  stop(): void {
    clearTimeout(this.starting);
    this.command('stopVideo');
  }

  seekTo(time: number): void {
    this.command('seekTo', time, true);
  }

  setVolume(percent: number): void {
    this.command('setVolume', percent);
  }

  setMuted(isMuted: boolean): void {
    this.command(isMuted ? 'mute' : 'unMute');
  }

  private command(func: string, ...args: unknown[]): void {
    this.post({ event: 'command', func, args });
  }

  private post(message: object): void {
    this.frame.contentWindow?.postMessage(JSON.stringify(message), this.origin);
  }

  /** Any window may send messages; only the player's own frame is listened to. */
  private readonly hear = ({ source, origin, data }: MessageEvent<unknown>): void => {
    if (source !== this.frame.contentWindow || origin !== this.origin || typeof data !== 'string') return;
    const message = parse(data);
    if (!message) return;
    clearInterval(this.calling);
    this.reportReady();
    if (message.event === 'onError') this.enter('failed');
    if (!message.info || typeof message.info !== 'object') return;
    const { playerState, currentTime, duration } = message.info;
    this.currentTime = currentTime ?? this.currentTime;
    this.duration = duration ?? this.duration;
    const state = playerState === undefined ? undefined : states[playerState];
    if (state && state !== this.state) this.enter(state);
  };

  private enter(state: WebVideoState): void {
    clearTimeout(this.starting);
    this.state = state;
    this.states.next(state);
  }
}

function parse(text: string): PlatformMessage | undefined {
  try {
    const message = JSON.parse(text) as PlatformMessage | null;
    return message ?? undefined;
  } catch {
    return undefined;
  }
}
