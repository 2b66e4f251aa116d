import { mkdirSync, rmSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import {
  ALL_FORMATS,
  CmafOutputFormat,
  Conversion,
  FilePathSource,
  FilePathTarget,
  HlsOutputFormat,
  Input,
  Output,
  PathedTarget,
  WebMOutputFormat,
} from 'mediabunny';
import { filePath, type StoredFile } from './files';
import { found } from '../store/refusal';
import type { Store } from '../store/store';

/** How far a video is on its way into a stream; the numbers are those of the wire. */
const progression = { transcoding: 1, finished: 3, failed: 4 } as const;

interface VideoStatus {
  id: string;
  progression: number;
  percentage: number;
}

/** Stands in for a stream. */
const wholeFile = 'whole.webm';

const statuses = (store: Store) => store.records<VideoStatus>('videos');
const streamFolder = (store: Store, id: string) => `${filePath(store, id)}.stream`;

/** Cuts a stored video into a stream, in the background. Pictures and sound stay as they are. */
export async function convertVideo(store: Store, id: string): Promise<void> {
  const status = statuses(store);
  status.put({ id, progression: progression.transcoding, percentage: 0 });
  const folder = streamFolder(store, id);
  mkdirSync(folder, { recursive: true });
  await cut(filePath(store, id), folder, id).then(
    () => status.put({ id, progression: progression.finished, percentage: 100 }),
    (error: unknown) => {
      console.error('Ein Video konnte nicht umgewandelt werden:', error);
      rmSync(folder, { recursive: true, force: true });
      status.put({ id, progression: progression.failed, percentage: 0 });
    },
  );
}

/** Videos whose conversion ended with the program would never be ready. */
export function resumeConversions(store: Store): void {
  for (const { id } of statuses(store).where('progression', progression.transcoding)) void convertVideo(store, id);
}

async function cut(source: string, folder: string, id: string): Promise<void> {
  const input = new Input({ source: new FilePathSource(source), formats: ALL_FORMATS });
  const format = new HlsOutputFormat({
    segmentFormat: new CmafOutputFormat(),
    targetDuration: 4,
    // Read relative to the stream's own address, which ends in "m" and the id.
    getPlaylistPath: ({ n }) => `m${id}/playlist-${n}.m3u8`,
  });
  const target = new PathedTarget('master.m3u8', ({ path }) => new FilePathTarget(join(folder, basename(path))));
  const conversion = await Conversion.init({ input, output: new Output({ format, target }), showWarnings: false });
  const codecs = await Promise.all(conversion.utilizedTracks.map((track) => track.getCodec()));
  // Phones may film in HEVC, which most browsers can't show.
  if (!conversion.isValid || codecs.includes('hevc')) throw new Error('no browser plays its codecs in a stream');
  if (!codecs.includes('vp8')) return conversion.execute();
  // What Firefox records fits into no stream: it stays a file, with its length, which recordings lack.
  await conversion.cancel();
  const whole = new Output({ format: new WebMOutputFormat(), target: new FilePathTarget(join(folder, wholeFile)) });
  await (await Conversion.init({ input, output: whole, showWarnings: false })).execute();
}

export function videoStatus(store: Store, id: string): Omit<VideoStatus, 'id'> {
  found(store.records<StoredFile>('files').get(id));
  const status = statuses(store).get(id);
  // Example videos are converted when somebody first watches them.
  return { progression: status?.progression ?? progression.finished, percentage: status?.percentage ?? 100 };
}

/** What the address of a video gives: the playlist of its stream, or the video itself. */
export async function readVideo(store: Store, id: string): Promise<{ type: string; content: Buffer }> {
  const playlist = await readVideoFile(store, id, 'master.m3u8').catch(() => undefined);
  if (playlist) return { type: 'application/vnd.apple.mpegurl', content: playlist };
  return { type: 'video/webm', content: await readVideoFile(store, id, wholeFile) };
}

/** A playlist or a piece of a video's stream. */
export async function readVideoFile(store: Store, id: string, name: string): Promise<Buffer> {
  found(store.records<StoredFile>('files').get(id));
  // Example videos are converted when somebody first watches them.
  if (!statuses(store).get(id)) await convertVideo(store, id);
  const file = join(streamFolder(store, id), basename(name));
  return found(dirname(file) === streamFolder(store, id) ? await readFile(file).catch(() => undefined) : undefined);
}

/** Stands for the first picture of what can't be drawn here. */
export function thumbnailOf(kind: 'videos' | 'pdfs'): string {
  const sign = kind === 'videos' ? '<path d="M130 80l70 45-70 45z"/>' : '<path d="M115 65h50l30 30v90h-80zM160 65v35h35"/>';
  return `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="250" viewBox="0 0 320 250"><rect width="320" height="250" fill="#eaf3f9"/><g fill="#fff" stroke="#0f70b7" stroke-width="6" stroke-linejoin="round">${sign}</g></svg>`;
}
