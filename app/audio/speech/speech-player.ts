import { signal } from '@angular/core';

/** Lets whoever makes speech hear it. Belongs to one component, which clears it in the end. */
export class SpeechPlayer {
  private readonly element = new Audio();
  private readonly playing = signal(false);
  readonly isPlaying = this.playing.asReadonly();

  constructor() {
    for (const event of ['playing', 'pause', 'ended']) {
      this.element.addEventListener(event, () => this.playing.set(event === 'playing'));
    }
  }

  /** In place of what plays. */
  play(speech: Blob): void {
    this.clear();
    this.element.src = URL.createObjectURL(speech);
    // Stopped before it began.
    this.element.play().catch((error: unknown) => console.warn(error));
  }

  pause(): void {
    this.element.pause();
  }

  clear(): void {
    this.element.pause();
    if (this.element.src) URL.revokeObjectURL(this.element.src);
  }
}
