/** Where the core service keeps the files of contents: `files/pictures` and so on. */
export type FileFolder = 'pictures' | 'audios' | 'videos' | 'pdfs' | 'htmls';

/** A stored file's URL; the empty text without a file, never the bare prefix. */
export function prefixFileReference(reference: string | null | undefined, prefix: string): string {
  return reference ? prefix + reference : '';
}

/** The id of a stored file from its URL; an id stays as it is. */
export function fileReference(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1);
}

/** The id of a file that has just been stored, from the location that the core service answers; a video's leads to its status. */
export function storedFileId(location: string): string {
  const id = fileReference(location.replace(/\/status$/, ''));
  if (!id) throw new Error('Der Dienst hat nicht gesagt, wo die Datei liegt.');
  return id;
}

/** Contents name a stored video by its stream's manifest: "m" and the id of its file. */
export function videoManifest(fileId: string): string {
  return `m${fileId}`;
}

export function videoFileId(manifest: string): string {
  return fileReference(manifest).slice(1);
}

/** Names a file that is only known to this browser. */
export function isLocalAddress(reference: string): boolean {
  return reference.startsWith('blob:');
}

export function isStoredFile(reference: string | undefined): reference is string {
  return !!reference && !isLocalAddress(reference);
}
