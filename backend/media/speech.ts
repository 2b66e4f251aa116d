import { type ChildProcess, fork } from 'node:child_process';
import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createMp3Encoder } from 'wasm-media-encoders';
import { Boards, knownGrids } from '../boards/boards';
import { type StoredFile, writeWhole } from './files';
import { Refusal } from '../store/refusal';
import type { Store } from '../store/store';

export interface SpeechRequest {
  text: string;
  /** Begins with its language, as in "de-DE-KatjaNeural". */
  voice: string;
  /** 1: as usual. */
  speed: number;
}

interface Answer {
  id: number;
  /** MP3. */
  speech: Uint8Array;
}

/** About an hour of speech, which takes a minute. */
const longestText = 50_000;

const program = fileURLToPath(new URL('./speech-program.mjs', import.meta.url));
const waiting = new Map<number, (speech: Uint8Array | undefined) => void>();
/** By the file that will keep it: whoever taps twice waits for the same speech. */
const underWay = new Map<string, Promise<Buffer>>();
let speaker: ChildProcess | undefined;
let lastId = 0;

/** One program speaks for all back ends of this process, and ends with it. */
function startSpeaker(): ChildProcess {
  const child = fork(program, { serialization: 'advanced', execArgv: [], stdio: 'ignore' });
  child.on('message', ({ id, speech }: Answer) => {
    waiting.get(id)?.(speech);
    waiting.delete(id);
    if (waiting.size === 0) child.channel?.unref();
  });
  child.once('exit', () => {
    speaker = undefined;
    for (const answer of waiting.values()) answer(undefined);
    waiting.clear();
  });
  child.unref();
  return child;
}

/** A text as spoken MP3. What was spoken once is kept. */
export async function speak(store: Store, request: SpeechRequest): Promise<Buffer> {
  const file = keptSpeech(store, request);
  const known = await (underWay.get(file) ?? readFile(file).catch(() => undefined));
  if (known?.length) return known; // after a power cut a file may be empty
  const speech = synthesise(request).finally(() => underWay.delete(file));
  underWay.set(file, speech);
  const spoken = await speech;
  try {
    writeWhole(file, spoken);
  } catch (error) {
    console.error('Gesprochenes wird nicht aufgehoben:', error);
  }
  return spoken;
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

async function synthesise({ text, voice, speed }: SpeechRequest): Promise<Buffer> {
  if (text.length > longestText)
    throw new Refusal(413, `Der Text ist zu lang, um ihn auf einmal zu sprechen. Möglich sind ${longestText} Zeichen, etwa 20 Seiten.`);
  speaker ??= startSpeaker();
  speaker.channel?.ref();
  const request = {
    id: ++lastId,
    text,
    language: /^[a-z]{2,3}/.exec(voice)?.[0] ?? 'de',
    isFemale: femaleVoices.test(voice),
    wordsPerMinute: Math.round(150 * Math.min(Math.max(speed || 1, 0.5), 2.5)),
  };
  const speech = await new Promise<Uint8Array | undefined>((resolve) => {
    waiting.set(request.id, resolve);
    speaker?.send(request);
  });
  if (!speech) throw new Refusal(503, 'Die Sprachausgabe ist gerade ausgefallen. Bitte versuchen Sie es noch einmal.');
  return Buffer.from(speech);
}

const femaleVoices = /(a|Elke|Leni|Hollie|Libby|Jenny|Michelle|Emel)Neural$/;

export async function toMp3(samples: Int16Array, sampleRate: number): Promise<Buffer> {
  const encoder = await createMp3Encoder();
  encoder.configure({ channels: 1, sampleRate: sampleRate as 22_050, bitrate: 64 });
  const start = Buffer.from(encoder.encode([Float32Array.from(samples, (sample) => sample / 32_768)]));
  return Buffer.concat([start, Buffer.from(encoder.finalize())]);
}
