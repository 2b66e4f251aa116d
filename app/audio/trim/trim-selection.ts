/** The part of a sound that stays; milliseconds. */
export interface TrimSelection {
  startMs: number;
  endMs: number;
  /** Of the whole sound. */
  durationMs: number;
  /** False for the whole sound. */
  hasChanges: boolean;
}

/** Milliseconds; a shorter sound couldn't be heard, nor its ends be taken hold of. */
const shortest = 100;

/** Moves the ends as little as needed, so that something is left to hear. */
export function selectRange(durationMs: number, startMs: number, endMs: number): TrimSelection {
  const start = Math.min(Math.max(startMs, 0), Math.max(0, endMs - shortest));
  const end = Math.min(Math.max(endMs, start + shortest), durationMs);
  return { startMs: start, endMs: end, durationMs, hasChanges: durationMs > 0 && (start > 0 || end < durationMs) };
}

/** As in "1:23,5". */
export function lengthText(milliseconds: number): string {
  const tenths = Math.round(milliseconds / 100);
  return `${minutesText(tenths * 100)},${tenths % 10}`;
}

/** As in "1:23". */
export function minutesText(milliseconds: number): string {
  const seconds = Math.floor(milliseconds / 1000);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}

/** "Ansage.mp3" becomes "Ansage (geschnitten).mp3", once. */
export function buildTrimmedFileName(name: string): string {
  const [, stem, extension] = /^(.*?)(\.[^.]*)?$/s.exec(name) ?? [];
  const shortened = stem.trimEnd();
  return shortened.endsWith('(geschnitten)') ? name : `${shortened} (geschnitten)${extension ?? ''}`;
}

/** What was cut comes back as MP3. */
export function toMp3FileName(name: string): string {
  return `${name.replace(/\.[^.]*$/, '')}.mp3`;
}
