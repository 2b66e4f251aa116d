import type { Page } from '@playwright/test';

/** What goes to the loudspeaker. */
interface Sound {
  seconds: number;
  /** Of its loudest moment, 0 to 1. */
  loudness: number;
  hasEnded: boolean;
  /** Sounds that could still be heard when this one began. */
  beside: number;
}

declare global {
  interface Window {
    sounds: Sound[];
  }
}

/** To be called before the page is opened; gives what has been heard since, oldest first. */
export async function listen(page: Page): Promise<() => Promise<Sound[]>> {
  await page.addInitScript(() => {
    window.sounds = [];
    const { start } = AudioBufferSourceNode.prototype;
    AudioBufferSourceNode.prototype.start = function (...when) {
      const samples = this.buffer?.getChannelData(0) ?? new Float32Array();
      const sound = {
        seconds: samples.length / this.context.sampleRate,
        loudness: samples.reduce((a, b) => Math.max(a, b), 0),
        hasEnded: false,
        beside: window.sounds.filter(({ hasEnded }) => !hasEnded).length,
      };
      window.sounds.push(sound);
      this.addEventListener('ended', () => (sound.hasEnded = true));
      start.apply(this, when);
    };
  });
  return () => page.evaluate(() => window.sounds);
}

/**
 * To be called before the page is opened: it is mute until somebody touches it, as browsers keep pages. They take each question
 * that a test asks for a touch, too.
 */
export async function muteUntilTouched(page: Page): Promise<void> {
  await page.addInitScript(() => {
    let isTouched = false;
    for (const type of ['touchend', 'click', 'keydown']) window.addEventListener(type, () => (isTouched = true), true);
    Object.defineProperty(navigator, 'userActivation', { value: { get hasBeenActive() { return isTouched; } } }); // prettier-ignore
    const state = Object.getOwnPropertyDescriptor(BaseAudioContext.prototype, 'state')!;
    Object.defineProperty(BaseAudioContext.prototype, 'state', {
      get(this: BaseAudioContext) {
        return isTouched ? (state.get!.call(this) as string) : 'suspended';
      },
    });
  });
}

/** A fifth of a second of silence, as a WAV file. */
export function shortSound(): Buffer {
  const header = Buffer.from('RIFF....WAVEfmt ....................data....', 'latin1');
  const numbers: [place: number, value: number][] = [
    [4, 3236],
    [16, 16],
    [20, 0x10001],
    [24, 8000],
    [28, 16000],
    [32, 0x100002],
    [40, 3200],
  ];
  const sound = Buffer.concat([header, Buffer.alloc(3200)]);
  for (const [place, value] of numbers) sound.writeUInt32LE(value, place);
  return sound;
}
