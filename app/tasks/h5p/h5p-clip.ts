import { signal } from '@angular/core';
import { AudioStatus } from '../../model/options/audio-status';
import { withClass } from './h5p-buttons';

/** Milliseconds between two looks for the frame, which the runtime draws when it gets to it. */
const PAUSE = 250;
const TRIES = 20;

const states: [text: string, status: AudioStatus][] = [
  ['"playerState":0', AudioStatus.STOPPED],
  ['"playerState":1', AudioStatus.PLAYING],
  ['"playerState":2', AudioStatus.PAUSED],
];

/** A clip of the video platform inside an H5P content: talks to the platform's player in its frame. */
export class H5pClip {
  private readonly status = signal(AudioStatus.PAUSED);
  readonly playbackStatus = this.status.asReadonly();
  private volume?: number;

  /** @param onMessage after everything that the player tells */
  private constructor(
    private readonly frame: HTMLIFrameElement,
    private readonly origin: string,
    private readonly startsByItself: boolean,
    private readonly onMessage?: () => void,
  ) {
    window.addEventListener('message', this.listen);
    // A touch reaches the video's own element, which knows what to do.
    frame.style.pointerEvents = 'none';
    this.post('{"event": "listening"}');
  }

  /**
   * Looks for the clip for a while.
   *
   * @param jsonContent the content's settings
   * @param origins those of the video platform
   * @param isWanted ends the search
   */
  static async find(
    place: Document | HTMLElement,
    jsonContent: string,
    origins: readonly string[],
    isWanted: AbortSignal,
    onMessage?: () => void,
  ): Promise<H5pClip | undefined> {
    if (!jsonContent.includes('"mime":"video/YouTube"')) return undefined;
    for (let attempt = 0; attempt < TRIES && !isWanted.aborted; attempt++) {
      const frame = place.querySelector<HTMLIFrameElement>('iframe[id^="h5p-youtube-"]');
      const origin = origins.find((each) => frame?.src.startsWith(`${each}/`));
      if (frame && origin && withClass(place, 'h5p-video').length > 0) {
        return new H5pClip(frame, origin, jsonContent.includes('"autoplay":true'), onMessage);
      }
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
    return undefined;
  }

  toggle(): void {
    this.command(this.status() === AudioStatus.PAUSED ? 'playVideo' : 'pauseVideo');
  }

  /** @param volume 0 to 1; a player that isn't ready yet hears of it then */
  setVolume(volume: number): void {
    this.volume = volume;
    this.post(`{"event":"command","func":"setVolume","args":[${Math.round(100 * volume)}]}`);
  }

  close(): void {
    window.removeEventListener('message', this.listen);
  }

  /** Every frame of the page can send messages; those of the clip's player count. */
  private readonly listen = ({ data, source, origin }: MessageEvent): void => {
    if (source !== this.frame.contentWindow || origin !== this.origin || typeof data !== 'string') return;
    const state = states.find(([text]) => data.includes(text));
    if (state) this.status.set(state[1]);
    if (data.includes('onReady')) {
      this.status.set(AudioStatus.PAUSED);
      if (this.volume !== undefined) this.setVolume(this.volume);
      if (this.startsByItself) this.command('playVideo');
    }
    this.onMessage?.();
  };

  private command(func: 'playVideo' | 'pauseVideo'): void {
    this.post(`{"event":"command","func":"${func}","args":""}`);
  }

  private post(message: string): void {
    this.frame.contentWindow?.postMessage(message, this.origin);
  }
}
