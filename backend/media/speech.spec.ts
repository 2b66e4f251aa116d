/*
 * Plays, speaks and cuts sounds and judges the results by their duration in seconds. The second
 * test is one chain of requests by one person: the speech it gets back is what it cuts, and the
 * order matters, since a single new text uses up the daily limit.
 */
import { ALL_FORMATS, BufferSource, Input } from 'mediabunny';
import { expect, it } from 'vitest';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { playTune } from './tunes';

const backend = await startTestBackend({ dailySpeechLimit: 1 });

const seconds = async (sound: ArrayBuffer | Buffer) =>
  new Input({ source: new BufferSource(sound), formats: ALL_FORMATS }).computeDuration();

it('plays a tune for as long as its notes last', async () => {
  // Four beats at the default 120 a minute make 2 seconds; zero digits allow a difference below
  // half a second.
  expect(await seconds(await playTune('c4 e4-2 g4'))).toBeCloseTo(2, 0);
  // It may come from anywhere.
  await expect(playTune('c4 c4-30000')).rejects.toThrow('zu lang');
});

it('speaks, cuts what it spoke, and stops at the daily limit', async () => {
  const oskar = await logIn(backend, 'Oskar Lindner');
  const authorization = `Bearer ${oskar.tokens.access_token}`;
  const speak = (text: string) =>
    fetch(`${backend.address}/core/tts/limit`, {
      method: 'POST',
      headers: { authorization, 'content-type': 'application/json' },
      body: JSON.stringify({ text, voice: 'de-DE-KatjaNeural', speed: 1, sentenceBoundaryLength: 200 }),
    });

  // 100,000 characters, twice what is spoken at once.
  expect((await speak('Wort '.repeat(20_000))).status).toBe(413); // and counts nowhere
  const spoken = await (await speak('Herzlich willkommen! Schön, dass Sie da sind.')).arrayBuffer();
  expect(await seconds(spoken)).toBeGreaterThan(2);

  const form = new FormData();
  form.append('audio', new File([spoken], 'Gruß.mp3'));
  form.append('StartMs', '500');
  form.append('EndMs', '1500');
  const cut = await fetch(`${backend.address}/core/convert/from/audio/to/trimmed`, {
    method: 'POST',
    headers: { authorization },
    body: form,
  });
  expect(await seconds(await cut.arrayBuffer())).toBeCloseTo(1, 0);

  // The same text, voice and speed lead to the same kept file, so the used-up limit doesn't
  // matter.
  expect((await speak('Herzlich willkommen! Schön, dass Sie da sind.')).status).toBe(200); // spoken before
  expect((await speak('Noch etwas')).status).toBe(429);
});
