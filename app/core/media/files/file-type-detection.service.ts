import { Injectable } from '@angular/core';
import { type MediaKind, mediaKindOf } from '../../../model/media-pool/media-kind';

/** Sorts files from the computer into the kinds of the media pool. */
@Injectable({ providedIn: 'root' })
export class FileTypeDetectionService {
  detectFileType(file: File): MediaKind {
    return mediaKindOf(file.type);
  }
}
