import type { AcceptKind } from '../../core/media/files/accept-attribute-factory';
import type { MediaKind } from '../../model/media-pool/media-kind';

/** What the system's file chooser offers for each kind of the media pool. */
export const acceptKinds: Record<MediaKind, AcceptKind> = {
  picture: 'Image',
  video: 'Video',
  audio: 'Audio',
  document: 'Document',
  pdf: 'Pdf',
};
