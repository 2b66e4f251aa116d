import type { MediaKind } from '../../media-pool/media-kind';

/** A folder with everything in it, to any depth. */
export interface MediaPoolDirectoryRecord {
  id: number | string;
  name: string;
  directories: MediaPoolDirectoryRecord[];
  files: MediaPoolFileRecord[];
  isLoaded: boolean;
  isDeleted: boolean;
  size: number;
}

export interface MediaPoolFileRecord {
  /** Of the entry in the media pool. */
  id: number | string;
  /** Of the stored file; with an "m" before it for videos. */
  fileGuid: string;
  fileName: string;
  fileType: MediaKind;
  /** Bytes. */
  fileSize: number;
  isDeleted: boolean;
}

/** The entry of a file that has been uploaded. */
export type MediaPoolFileRequest = Omit<MediaPoolFileRecord, 'id' | 'isDeleted'>;

interface CopyStatusRecord {
  /** 0 to 100 */
  percentage: number;
  /** Any other text than "finished" while the job runs. */
  progression: string;
  /** Why the job as a whole has failed. */
  error?: string;
}

export interface DirectoryCopyStatusRecord extends CopyStatusRecord {
  result?: { directory?: MediaPoolDirectoryRecord; errors?: { fileId: number | string; error: string }[] };
}

export interface FileCopyStatusRecord extends CopyStatusRecord {
  file?: MediaPoolFileRecord;
}
