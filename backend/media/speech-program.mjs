/**
 * Speaks texts, in a process of its own: the synthesiser has another licence than this system, and its work would
 * hold up everybody else's requests. Uses an installed espeak-ng, or the one from the packages; answers with nothing
 * where there is neither.
 */
import { spawnSync } from 'node:child_process';

process.on('disconnect', () => process.exit());
process.on('message', async ({ id, text, language, isFemale, wordsPerMinute }) => {
  const request = { text, voice: language + (isFemale ? '+f2' : ''), wordsPerMinute };
  process.send({ id, ...(installed(request) ?? (await packaged(request)) ?? { samples: undefined }) });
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
