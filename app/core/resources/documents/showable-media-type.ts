import { FileExtensionLists } from '../../../model/options/file-extension-lists';

/** Subtypes of media types that differ from the extension. */
const subtypes: Record<string, string> = {
  jpg: 'jpeg',
  jfif: 'jpeg',
  mp3: 'mpeg',
  m4a: 'mp4',
  aif: 'aiff',
  au: 'basic',
  wma: 'x-ms-wma',
  mkv: 'x-matroska',
  mov: 'quicktime',
  avi: 'x-msvideo',
  wmv: 'x-ms-wmv',
};

const kinds: [type: string, extensions: string[]][] = [
  // An SVG picture can hold scripts, which would run as a page of the application.
  ['image', FileExtensionLists.picture.filter((extension) => !extension.startsWith('svg'))],
  ['video', FileExtensionLists.video],
  ['audio', FileExtensionLists.audio],
  ['application', FileExtensionLists.pdf],
];

/** The media type under which a browser may show the file; nothing when it has to be downloaded. */
export function showableMediaType(fileName: string): string | undefined {
  const extension = fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase();
  const kind = kinds.find(([, extensions]) => extensions.includes(extension));
  return kind && `${kind[0]}/${subtypes[extension] ?? extension}`;
}
