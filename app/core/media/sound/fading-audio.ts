import { type AudioOutput, touches } from './audio-output';

/** A fade takes so many steps, each this long (milliseconds). */
const steps = 10;
const stepTime = 100;

/** An audio file that comes and goes softly. */
export class FadingAudio {
  private readonly element: HTMLAudioElement;
  private readonly gain: GainNode;
  private readonly address: string;
  /** Steps between silence and the wished volume. */
  private level = 0;
  private isWanted = false;
  private isLeaving = false;
  private timer?: ReturnType<typeof setInterval>;

  /** @param getVolume the wished volume, 0 to 1 */
  constructor(
    file: Blob,
    loop: boolean,
    private readonly getVolume: () => number,
    private readonly output: AudioOutput,
  ) {
    this.address = URL.createObjectURL(file);
    this.element = new Audio(this.address);
    this.element.loop = loop;
    this.gain = output.connect(this.element);
  }

  /** A sound that has played to its end and doesn't loop stays silent. */
  play(): void {
    if (this.isWanted || this.element.ended) return;
    this.isWanted = true;
    this.adjustVolume();
    void this.output.resume();
    // Browsers refuse sound before the first touch, Safari all that no touch has started: the next touch or `play` tries again.
    this.element.play().catch(() => {
      if (!this.isWanted) return;
      this.isWanted = false;
      touches.forEach((type) => document.addEventListener(type, this.playByTouch, true));
    });
    this.fade();
  }

  private readonly playByTouch = (): void => {
    this.forgetTouches();
    this.play();
  };

  private forgetTouches(): void {
    touches.forEach((type) => document.removeEventListener(type, this.playByTouch, true));
  }

  pause(): void {
    this.forgetTouches();
    this.isWanted = false;
    this.fade();
  }

  /** Fades out and is gone. */
  leave(): void {
    this.isLeaving = true;
    this.pause();
  }

  adjustVolume(): void {
    this.gain.gain.value = (this.getVolume() * this.level) / steps;
  }

  /** Silent at once and for good. */
  remove(): void {
    this.forgetTouches();
    this.isWanted = false;
    clearInterval(this.timer);
    this.element.pause();
    this.gain.disconnect();
    // A browser keeps what has gone through the output until the page is closed, and has only so many players: this one goes.
    this.element.removeAttribute('src');
    this.element.load();
    URL.revokeObjectURL(this.address);
  }

  /** A fade that is under way turns round by itself. */
  private fade(): void {
    this.timer ??= setInterval(() => {
      this.level = Math.min(Math.max(this.level + (this.isWanted ? 1 : -1), 0), steps);
      this.adjustVolume();
      if (this.level > 0 && this.level < steps) return;
      clearInterval(this.timer);
      this.timer = undefined;
      if (this.isLeaving) this.remove();
      else if (!this.isWanted) this.element.pause();
    }, stepTime);
  }
}
