import { expect, test } from './support/test';

/** What goes to the loudspeaker. */
interface Sound {
  seconds: number;
  /** Of its loudest moment, 0 to 1. */
  loudness: number;
  hasEnded: boolean;
}

declare global {
  interface Window {
    sounds: Sound[];
  }
}

test('a tile that is held down speaks, and is heard to its end', async ({ page, logIn }) => {
  await page.addInitScript(() => {
    window.sounds = [];
    const { start } = AudioBufferSourceNode.prototype;
    AudioBufferSourceNode.prototype.start = function (...when) {
      const samples = this.buffer?.getChannelData(0) ?? new Float32Array();
      const sound = { seconds: samples.length / this.context.sampleRate, loudness: samples.reduce((a, b) => Math.max(a, b), 0), hasEnded: false };
      window.sounds.push(sound);
      this.addEventListener('ended', () => (sound.hasEnded = true));
      start.apply(this, when);
    };
  });
  await logIn('Betrachter');
  await page.locator('frontend-panel', { hasText: 'Essen und Trinken' }).hover();
  await page.mouse.down();

  await expect.poll(() => page.evaluate(() => window.sounds.map(({ hasEnded }) => hasEnded))).toEqual([true]);
  const [{ seconds, loudness }] = await page.evaluate(() => window.sounds);
  expect(seconds).toBeGreaterThan(0.5);
  expect(loudness).toBeGreaterThan(0.1);
});
