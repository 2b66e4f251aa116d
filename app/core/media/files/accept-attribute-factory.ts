/*
 * Turns kinds of media into the comma-separated list that a file input takes.
 * `generateAcceptAttribute` looks each kind up in a table of generators, and these combine a file
 * extension list with the first half of a media type. The kind for all media goes through the same
 * method again with a fixed choice of kinds.
 */
import { Injectable } from '@angular/core';
import { FileExtensionLists as extensions } from '../../../model/options/file-extension-lists';

export type AcceptKind = 'Image' | 'BoxedImage' | 'Video' | 'BoxedVideo' | 'Audio' | 'Pdf' | 'Html' | 'Document' | 'All';

/** Writes the `accept` attribute of file inputs. Some entries are no registered media types; browsers ignore those. */
@Injectable({ providedIn: 'root' })
export class AcceptAttributeFactory {
  /**
   * The `Record` type makes the compiler demand a generator for each new kind. The keys are also
   * what decides at run time whether a kind is known.
   */
  private readonly generators: Record<AcceptKind, () => string> = {
    Image: () => this.generateAcceptImageAttribute(),
    BoxedImage: () => this.generateAcceptBoxedImageAttribute(),
    Video: () => this.generateAcceptVideoAttribute(),
    BoxedVideo: () => this.generateAcceptBoxedVideoAttribute(),
    Audio: () => this.generateAcceptAudioAttribute(),
    Pdf: () => this.generateAcceptPdfAttribute(),
    Html: () => this.generateAcceptHtmlAttribute(),
    Document: () => this.generateAcceptDocumentAttribute(),
    All: () => this.generateAcceptAttributeForAllMedia(),
  };

  /** Unknown kinds add nothing. Documents are files of any kind: with them nothing may be hidden. */
  generateAcceptAttribute(...kinds: (AcceptKind | (string & {}))[]): string {
    // One document among the kinds empties the whole result: "Pdf" with "Document" gives "", which
    // lets the chooser show every file.
    if (kinds.includes('Document')) return '';
    // `Object.hasOwn` also keeps out names that any object inherits: "Pdf", "toString", "Html"
    // becomes "application/pdf,text/html".
    return kinds
      .filter((kind): kind is AcceptKind => Object.hasOwn(this.generators, kind))
      .map((kind) => this.generators[kind]())
      .join(',');
  }

  generateAcceptImageAttribute(): string {
    return this.generateAcceptAttributeString(extensions.picture, 'image');
  }

  generateAcceptBoxedImageAttribute(): string {
    return this.generateAcceptAttributeString(extensions.picture, 'image');
  }

  generateAcceptVideoAttribute(): string {
    return this.generateAcceptAttributeString(extensions.video, 'video');
  }

  generateAcceptBoxedVideoAttribute(): string {
    return this.generateAcceptAttributeString(extensions.videoWithoutAvi, 'video');
  }

  generateAcceptAudioAttribute(): string {
    return this.generateAcceptAttributeString(extensions.audio, 'audio');
  }

  generateAcceptPdfAttribute(): string {
    return this.generateAcceptAttributeString(extensions.pdf, 'application');
  }

  generateAcceptHtmlAttribute(): string {
    return this.generateAcceptAttributeString(extensions.html, 'text');
  }

  generateAcceptDocumentAttribute(): string {
    return '';
  }

  /**
   * "Document" must stay out of this list, or the result would be empty.
   */
  generateAcceptAttributeForAllMedia(): string {
    return this.generateAcceptAttribute('Image', 'Audio', 'Video', 'Pdf', 'Html');
  }

  generateAcceptAttributeString(list: readonly string[], prefix: string): string {
    return list.map((extension) => `${prefix}/${extension}`).join(',');
  }
}
