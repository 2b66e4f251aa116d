/*
 * Compares the ending of a file name with the lists of known extensions. All checks end in
 * `checkFileType` and differ just in the list they pass. They look at the name alone, not at the
 * content or media type, and don't exclude each other: a "webm" file passes as sound and as video.
 */
import { Injectable } from '@angular/core';
import { FileExtensionLists } from '../../../model/options/file-extension-lists';

/** Tells kinds of files by the ends of their names. */
@Injectable({ providedIn: 'root' })
export class FileTypeService {
  readonly supportedAudioTypes: readonly string[] = FileExtensionLists.audio;
  readonly supportedImageTypes: readonly string[] = FileExtensionLists.picture;
  readonly supportedVideoTypes: readonly string[] = FileExtensionLists.video;
  /** Presentations. */
  readonly supportedDocumentTypes: readonly string[] = FileExtensionLists.presentation;
  readonly supportedPdfTypes: readonly string[] = FileExtensionLists.pdf;
  readonly supportedHtmlTypes: readonly string[] = FileExtensionLists.html;

  checkAudioFile(name: string): boolean {
    return this.checkFileType(name, this.supportedAudioTypes);
  }

  checkImageFile(name: string): boolean {
    return this.checkFileType(name, this.supportedImageTypes);
  }

  checkVideoFile(name: string): boolean {
    return this.checkFileType(name, this.supportedVideoTypes);
  }

  checkDocumentFile(name: string): boolean {
    return this.checkFileType(name, this.supportedDocumentTypes);
  }

  checkPdfFile(name: string): boolean {
    return this.checkFileType(name, this.supportedPdfTypes);
  }

  checkHtmlFile(name: string): boolean {
    return this.checkFileType(name, this.supportedHtmlTypes);
  }

  /** An exported panel. */
  checkKspFile(name: string): boolean {
    return this.checkFileType(name, ['ksp']);
  }

  /**
   * "a.tar.mp3" gives "mp3". Without a dot, `lastIndexOf` returns -1 and the whole name is
   * compared. The ending is put in lower case, so the extensions passed must be in lower case too.
   */
  checkFileType(name: string, extensions: readonly string[]): boolean {
    return extensions.includes(name.slice(name.lastIndexOf('.') + 1).toLowerCase());
  }
}
