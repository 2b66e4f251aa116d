import { FileExtensionLists } from '../../model/options/file-extension-lists';

export interface RecordingFormat {
  /** What the browser is asked for. */
  readonly recorded: string;
  /** Of the file. */
  readonly type: string;
  readonly ending: string;
}

const voice: readonly RecordingFormat[] = [
  { recorded: 'audio/webm', type: 'audio/webm', ending: 'webm' },
  // Safari of before version 18.4 knows nothing else.
  { recorded: 'audio/mp4', type: 'audio/mp4', ending: 'm4a' },
];

const film: readonly RecordingFormat[] = [
  // What browsers record when nothing is asked of them doesn't fit into a stream.
  { recorded: 'video/webm;codecs=vp9,opus', type: 'video/webm', ending: 'webm' },
  { recorded: 'video/mp4', type: 'video/mp4', ending: 'mp4' },
  { recorded: 'video/webm', type: 'video/webm', ending: 'webm' },
];

/** The best that this browser can record. */
export const voiceFormat = (): RecordingFormat => firstSupported(voice);
export const filmFormat = (): RecordingFormat => firstSupported(film);

/** Firefox can't: then it is up to the service whether the video can be shown. */
export const canRecordStreams = (): boolean => filmFormat() !== film.at(-1);

function firstSupported(formats: readonly RecordingFormat[]): RecordingFormat {
  return formats.find(({ recorded }) => globalThis.MediaRecorder?.isTypeSupported(recorded)) ?? formats.at(-1)!;
}

/** "Sommerfest 12.7." has none, nor has "Sommerfest 3.Juli". */
export function hasEnding(name: string): boolean {
  const [, ending = ''] = /\.(\w+)$/.exec(name.toLowerCase()) ?? [];
  return Object.values(FileExtensionLists).flat().includes(ending);
}

/** The name of a recording that wasn't cut. */
export function recordingName(typed: string, { ending }: RecordingFormat): string {
  if (!typed) return `Aufnahme.${ending}`;
  return hasEnding(typed) ? typed : `${typed}.${ending}`;
}
