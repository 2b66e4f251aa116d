import type { PlaybackEnd } from '../core/media/sound/audio-queue-entry';

/** A video that plays in a frame, from the command to start until somebody learns how it ended. */
export class FramePlay {
  isPaused = false;
  readonly end: Promise<PlaybackEnd>;
  finish!: (end: PlaybackEnd) => void;
  fail!: (error: unknown) => void;

  constructor(readonly iframe: HTMLIFrameElement) {
    this.end = new Promise((resolve, reject) => {
      this.finish = resolve;
      this.fail = reject;
    });
  }

  /** Frames of any origin get these messages; they hold no secrets. */
  post(message: string): void {
    this.iframe.contentWindow?.postMessage(message, '*');
  }
}
