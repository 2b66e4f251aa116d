/** What the media pool tells files apart by. */
export type MediaKind = 'picture' | 'video' | 'audio' | 'document' | 'pdf';

/** Where the core service keeps the files of each kind; a file's address is this path, a slash and its id. */
export const storagePaths: Record<MediaKind, string> = {
  picture: 'files/pictures',
  video: 'files/videos',
  audio: 'files/audios',
  document: 'files/documents',
  pdf: 'files/pdfs',
};

const kindsByStart: Record<string, MediaKind> = { 'image/': 'picture', 'video/': 'video', 'audio/': 'audio', 'application/pdf': 'pdf' };

/** Whatever is unknown counts as a document. */
export function mediaKindOf(contentType: string): MediaKind {
  const start = Object.keys(kindsByStart).find((known) => contentType.startsWith(known));
  return start ? kindsByStart[start] : 'document';
}
