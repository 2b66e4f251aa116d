/**
 * Speaks texts, in a process of its own: the synthesiser has another licence than this system, and its work would hold up
 * everybody else's requests. Uses an installed espeak-ng, or the one from the packages; gives a soft tone where there is
 * neither. Texts are spoken piece by piece, so that a long one fits into memory and lets short ones pass.
 */
import { spawnSync } from 'node:child_process';
import { setImmediate as others } from 'node:timers/promises';
import { createMp3Encoder } from 'wasm-media-encoders';

process.on('disconnect', () => process.exit());
process.on('message', async ({ id, text, language, isFemale, wordsPerMinute }) => {
  let encoder;
  const parts = [];
  // Ends where a sentence does, or at least a word.
  for (const piece of text.match(/[^]{1,400}(?:[.!?\n]\s|$)|[^]{1,400}\s|[^]{1,400}/gu) ?? [' ']) {
    const request = { text: piece, voice: language + (isFemale ? '+f2' : ''), wordsPerMinute };
    const { samples, sampleRate } = installed(request) ?? (await packaged(request)) ?? tone(piece.length * 0.07);
    if (!encoder) {
      encoder = await createMp3Encoder();
      encoder.configure({ channels: 1, sampleRate, bitrate: 64 });
    }
    const loudness = new Float32Array(samples.length);
    for (let i = 0; i < samples.length; i++) loudness[i] = samples[i] / 32_768;
    parts.push(Buffer.from(encoder.encode([loudness])));
    await others();
  }
  parts.push(Buffer.from(encoder.finalize()));
  process.send({ id, speech: Buffer.concat(parts) });
});

/** Speaks with the program that the system has. */
function installed({ text, voice, wordsPerMinute }) {
  const { status, stdout } = spawnSync('espeak-ng', ['--stdout', '--stdin', '-v', voice, '-s', String(wordsPerMinute)], {
    input: text,
    maxBuffer: 256 * 1024 * 1024,
  });
  if (status !== 0) return undefined;
  const sampleRate = stdout.readUInt32LE(24);
  const data = stdout.subarray(stdout.indexOf('data') + 8);
  return { samples: new Int16Array(new Uint8Array(data.subarray(0, data.length & ~1)).buffer), sampleRate };
}

let speaker;

async function packaged({ text, voice, wordsPerMinute }) {
  speaker ??= import('@echogarden/espeak-ng-emscripten')
    .then(({ default: load }) => load())
    .then((espeak) => new espeak.eSpeakNGWorker())
    .catch(() => undefined);
  const espeak = await speaker;
  if (!espeak) return undefined;
  const pieces = [];
  espeak.set_voice(voice);
  espeak.set_rate(wordsPerMinute);
  espeak.synthesize(text.replaceAll('&', '&amp;').replaceAll('<', '&lt;'), (audio) => void pieces.push(audio));
  const samples = new Int16Array(pieces.reduce((length, piece) => length + piece.length, 0));
  pieces.reduce((start, piece) => (samples.set(piece, start), start + piece.length), 0);
  return { samples, sampleRate: espeak.get_samplerate() };
}

/** Lasts as long as the text would. */
function tone(seconds, sampleRate = 22_050) {
  const length = Math.round(Math.max(seconds, 0.4) * sampleRate);
  const fade = 0.1 * sampleRate;
  const samples = Int16Array.from({ length }, (_, i) => {
    const loudness = Math.min(1, i / fade, (length - i) / fade) * 2500;
    return loudness * Math.sin((2 * Math.PI * 220 * i) / sampleRate);
  });
  return { samples, sampleRate };
}
