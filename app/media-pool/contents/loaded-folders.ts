import { keyOf, MediaPoolDirectory, type MediaPoolEntry } from '../../model/media-pool/media-pool-entry';

/**
 * What happens to an entry happens to all its records: a search makes new ones beside those of the tree, and the clipboard
 * may hold older ones.
 */

export function removeEntries(loaded: readonly MediaPoolDirectory[], entries: readonly MediaPoolEntry[]): void {
  const keys = new Set(entries.map(keyOf));
  const stays = (entry: MediaPoolEntry) => !keys.has(keyOf(entry));
  for (const folder of foldersIn(loaded)) {
    if (!folder.directories.every(stays)) folder.directories = folder.directories.filter(stays);
    if (!folder.files.every(stays)) folder.files = folder.files.filter(stays);
  }
}

export function addEntries(loaded: readonly MediaPoolDirectory[], target: MediaPoolDirectory, entries: readonly MediaPoolEntry[]): void {
  const [directories, files] = [entries.filter(isDirectory), entries.filter((entry) => !isDirectory(entry))];
  const key = keyOf(target);
  for (const folder of [...foldersIn(loaded)].filter((candidate) => keyOf(candidate) === key)) {
    folder.directories = [...folder.directories, ...directories];
    folder.files = [...folder.files, ...files];
  }
}

/** Those of the tree first; none when the entry lies elsewhere. */
export function recordsOf(loaded: readonly MediaPoolDirectory[], entry: MediaPoolEntry): MediaPoolEntry[] {
  const key = keyOf(entry);
  return [...foldersIn(loaded)].flatMap(({ directories, files }) => [...directories, ...files].filter((record) => keyOf(record) === key));
}

/** Whether the folder is one of the entries or lies below one. */
export function liesWithin(folder: MediaPoolDirectory, entries: readonly MediaPoolEntry[]): boolean {
  const key = keyOf(folder);
  return [...foldersIn(entries.filter(isDirectory))].some((candidate) => keyOf(candidate) === key);
}

function* foldersIn(folders: readonly MediaPoolDirectory[]): Generator<MediaPoolDirectory> {
  for (const folder of folders) {
    yield folder;
    yield* foldersIn(folder.directories);
  }
}

function isDirectory(entry: MediaPoolEntry): entry is MediaPoolDirectory {
  return entry instanceof MediaPoolDirectory;
}
