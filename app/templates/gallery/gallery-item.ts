/** A picture or a video that somebody has chosen. */
export interface GalleryItem {
  readonly id: number;
  /** As people know it. */
  readonly name: string;
  /** A photo as it will be stored, once it has been read. */
  readonly file: File;
  readonly type: 'Image' | 'Video';
  /** Where it can be seen; nothing while a photo is being read. */
  readonly url?: string;
}
