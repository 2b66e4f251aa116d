import { type ChildProcess, fork } from 'node:child_process';
import { createHash } from 'node:crypto';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createMp3Encoder } from 'wasm-media-encoders';
import { Boards, knownGrids } from '../boards/boards';
import type { StoredFile } from './files';
import type { Store } from '../store/store';

export interface SpeechRequest {
  text: string;
  /** Begins with its language, as in "de-DE-KatjaNeural". */
  voice: string;
  /** 1: as usual. */
  speed: number;
}

interface Sound {
  samples?: Int16Array;
  sampleRate: number;
}

const program = fileURLToPath(new URL('./speech-program.mjs', import.meta.url));
const waiting = new Map<number, (sound: Sound) => void>();
let speaker: ChildProcess | undefined;
let lastId = 0;

/** One program speaks for all back ends of this process, and ends with it. */
function startSpeaker(): ChildProcess {
  const child = fork(program, { serialization: 'advanced', execArgv: [], stdio: 'ignore' });
  child.on('message', (answer: Sound & { id: number }) => {
    waiting.get(answer.id)?.(answer);
    waiting.delete(answer.id);
    if (waiting.size === 0) child.channel?.unref();
  });
  child.once('exit', () => {
    speaker = undefined;
    for (const answer of waiting.values()) answer({ sampleRate: 0 });
    waiting.clear();
  });
  child.unref();
  return child;
}

/** A text as spoken MP3. What was spoken once is kept. */
export async function speak(store: Store, request: SpeechRequest): Promise<Buffer> {
  const file = keptSpeech(store, request);
  const known = await readFile(file).catch(() => undefined);
  if (known) return known;
  const speech = await synthesise(request);
  await writeFile(file, speech);
  return speech;
}

export function keptSpeech(store: Store, { text, voice, speed }: SpeechRequest): string {
  const name = createHash('sha1')
    .update(JSON.stringify([text, voice, speed]))
    .digest('hex');
  return join(store.filesFolder, `speech-${name}`);
}

/** Speaks what the tiles of the home board say. The first touch shall be answered at once, and the first sound takes seconds. */
export async function speakHomeBoard(store: Store): Promise<void> {
  const files = store.records<StoredFile>('files');
  const tiles = new Boards(store).panels
    .where('parentGridId', knownGrids.home)
    .flatMap(({ panelContentDescriptors }) => panelContentDescriptors);
  const sounds = tiles.flatMap(({ layoutContent }) => layoutContent.cells.flatMap(({ content }) => content.audioContents));
  for (const { file } of sounds) {
    const speech = files.get(file)?.speech;
    if (speech) await speak(store, speech);
  }
}

/** Where nothing can speak, it gives a soft tone that lasts as long as the text would. */
async function synthesise({ text, voice, speed }: SpeechRequest): Promise<Buffer> {
  speaker ??= startSpeaker();
  speaker.channel?.ref();
  const request = {
    id: ++lastId,
    text,
    language: /^[a-z]{2,3}/.exec(voice)?.[0] ?? 'de',
    isFemale: femaleVoices.test(voice),
    wordsPerMinute: Math.round(150 * Math.min(Math.max(speed || 1, 0.5), 2.5)),
  };
  const { samples, sampleRate } = await new Promise<Sound>((resolve) => {
    waiting.set(request.id, resolve);
    speaker?.send(request);
  });
  return samples ? toMp3(samples, sampleRate) : toMp3(tone(text.length * 0.07), 22_050);
}

const femaleVoices = /(a|Elke|Leni|Hollie|Libby|Jenny|Michelle|Emel)Neural$/;

function tone(seconds: number, sampleRate = 22_050): Int16Array {
  const length = Math.round(Math.max(seconds, 0.4) * sampleRate);
  const fade = 0.1 * sampleRate;
  return Int16Array.from({ length }, (_, i) => {
    const loudness = Math.min(1, i / fade, (length - i) / fade) * 2500;
    return loudness * Math.sin((2 * Math.PI * 220 * i) / sampleRate);
  });
}

export async function toMp3(samples: Int16Array, sampleRate: number): Promise<Buffer> {
  const encoder = await createMp3Encoder();
  encoder.configure({ channels: 1, sampleRate: sampleRate as 22_050, bitrate: 64 });
  const start = Buffer.from(encoder.encode([Float32Array.from(samples, (sample) => sample / 32_768)]));
  return Buffer.concat([start, Buffer.from(encoder.finalize())]);
}
