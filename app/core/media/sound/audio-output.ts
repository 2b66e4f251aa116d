import { Injectable, NgZone, inject } from '@angular/core';
import { BrowserDetectionService } from '../../platform/browser/browser-detection.service';
import { playThoughSilenced } from './audio-session';

/** How long a browser may take (milliseconds) to switch its sound on: television sets and headphones are slow to wake. */
const wakeTime = 3000;
/** The same once that was in vain: there may be no loudspeaker, and nobody shall wait for it at each touch. */
const nextWakeTime = 500;
/** The same while nobody has touched the page: most browsers wait for that, however long it takes. */
const wakeTimeUntouched = 1000;

/** When the browser may start its sound system (milliseconds after our start), so that the first sound needn't wait for it. */
const preparationDelay = 2000;
/** A touch that needs no sound is answered first (milliseconds). */
const touchTime = 300;

/** By which people wake the sound. */
export const touches = ['touchend', 'click', 'keydown'];

/** The application's one way to the loudspeaker: a mixing context and a gain stage that all short sounds pass. */
@Injectable({ providedIn: 'root' })
export class AudioOutput {
  private readonly isSafari = inject(BrowserDetectionService).isSafari();
  private nodes?: { context: AudioContext; gain: GainNode };
  private preparation?: Promise<unknown>;
  private hasBeenTouched = false;
  private wasInVain = false;

  constructor() {
    inject(NgZone).runOutsideAngular(() => {
      touches.forEach((type) => document.addEventListener(type, this.openByTouch, true));
      setTimeout(() => void this.prepare().catch(() => undefined), preparationDelay);
    });
  }

  get context(): AudioContext {
    return this.open().context;
  }

  get gain(): GainNode {
    return this.open().gain;
  }

  /**
   * Switches the output on where the browser holds it back, and tells whether it runs.
   * Browsers leave this question open until somebody touches the page, so the answer "no" comes after a second.
   */
  async resume(): Promise<boolean> {
    if (!this.nodes && !this.isSafari) await atMost(wakeTimeUntouched, this.prepare());
    const { context } = this.open();
    if (isRunning(context)) this.wasInVain = false;
    else {
      const isTouched = this.hasBeenTouched || navigator.userActivation?.hasBeenActive;
      const patience = this.wasInVain ? nextWakeTime : isTouched ? wakeTime : wakeTimeUntouched;
      await atMost(patience, context.resume());
      this.wasInVain = isTouched && !isRunning(context);
    }
    return isRunning(context);
  }

  /** Browsers keep the page mute until then, unless they are set up to allow sound at once. */
  get isBeforeFirstTouch(): boolean {
    return navigator.userActivation ? !navigator.userActivation.hasBeenActive : !this.hasBeenTouched;
  }

  /** `resume` for an output that is already in use. */
  async resumeIfOpen(): Promise<void> {
    if (this.nodes) await this.resume();
  }

  /** Gives an element a volume of its own; the one that it has already is ignored by iPads and iPhones. */
  connect(element: HTMLMediaElement): GainNode {
    const { context } = this.open();
    const gain = context.createGain();
    context.createMediaElementSource(element).connect(gain).connect(context.destination);
    return gain;
  }

  /** The first touch wakes it, whatever it was for. Safari admits sound only when that happens while the touch is handled. */
  private readonly openByTouch = async () => {
    this.hasBeenTouched = true;
    if (!this.isSafari) await atMost(touchTime);
    if (await this.resume()) touches.forEach((type) => document.removeEventListener(type, this.openByTouch, true));
  };

  /** Opening the output would hold up the whole page meanwhile; asking for the devices starts the same system aside. */
  private prepare(): Promise<unknown> {
    return (this.preparation ??= Promise.resolve(navigator.mediaDevices?.enumerateDevices()));
  }

  /** Opened on first use: before the first touch browsers warn about it, and it takes a moment. */
  private open(): { context: AudioContext; gain: GainNode } {
    if (!this.nodes) {
      playThoughSilenced();
      const context = new AudioContext();
      const gain = context.createGain();
      gain.connect(context.destination);
      this.nodes = { context, gain };
    }
    return this.nodes;
  }
}

function isRunning({ state }: AudioContext): boolean {
  return state === 'running';
}

/** Waits until this has ended in one way or the other, or the time (milliseconds) is up. */
async function atMost(time: number, wait: Promise<unknown> = new Promise(() => undefined)): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeUp = new Promise((resolve) => (timer = setTimeout(resolve, time)));
  await Promise.race([wait.catch(() => undefined), timeUp]);
  clearTimeout(timer);
}
