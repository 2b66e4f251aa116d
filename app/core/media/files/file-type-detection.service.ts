import { Injectable } from '@angular/core';
import { FileExtensionLists } from '../../../model/options/file-extension-lists';
import { type MediaKind, mediaKindOf } from '../../../model/media-pool/media-kind';

const { picture, video, audio, presentation: document, pdf } = FileExtensionLists;
const ends: Record<MediaKind, readonly string[]> = { picture, video, audio, document, pdf };
const allKinds = Object.keys(ends) as MediaKind[];

/** Sorts files from the computer into the kinds of the media pool. */
@Injectable({ providedIn: 'root' })
export class FileTypeDetectionService {
  /**
   * Browsers don't know every kind, such as photos of some telephones, and take a recorded voice for a film. So where certain
   * kinds are asked for, or nothing is known, the end of a file's name counts, too.
   */
  detectFileType({ name, type }: File, wanted: readonly MediaKind[] = []): MediaKind {
    const kind = mediaKindOf(type);
    if (wanted.length ? wanted.includes(kind) : kind !== 'document') return kind;
    const end = name.slice(name.lastIndexOf('.') + 1).toLowerCase();
    return (wanted.length ? wanted : allKinds).find((each) => ends[each].includes(end)) ?? kind;
  }
}
