/*
 * Finds the icon for a file extension in a table that is filled once, when the module loads.
 */
import { Injectable } from '@angular/core';

const iconsByExtension: Record<string, string> = {
  pdf: 'pdf_colored',
  docx: 'docx',
  pptx: 'pptx',
  mov: 'video_mov_colored',
  mkv: 'video_mkv_colored',
  mp4: 'video_mp4_colored',
  ...iconFor('picture', 'png', 'jpg', 'jpeg', 'bmp', 'gif', 'svg', 'webp', 'ico', 'heic'),
  ...iconFor('audio_file', 'mp3', 'wav', 'flac', 'aac', 'ogg', 'wma', 'm4a'),
  ...iconFor('xlsx', 'xlsx', 'xls', 'xlsm'),
};

@Injectable({ providedIn: 'root' })
export class FileIconService {
  /** The name of an icon for files with this extension. */
  getIconByExtension(extension: string): string {
    // The extension is compared as it comes, in lower case and without a dot: "pdf" gives
    // "pdf_colored", but "PDF" or ".pdf" gives "generic_file".
    return Object.hasOwn(iconsByExtension, extension) ? iconsByExtension[extension] : 'generic_file';
  }
}

/**
 * Must stay a function declaration: the table above calls it before this line is reached.
 */
function iconFor(icon: string, ...extensions: string[]): Record<string, string> {
  return Object.fromEntries(extensions.map((extension) => [extension, icon]));
}
