/*
 * Turns media pool records into model objects by recursion: a directory maps its subdirectories
 * through the same function and its files through the file mapper, so one call on the root
 * converts the tree. Nothing is substituted, so `directories` and `files` must be lists.
 */
import { MediaPoolDirectory, MediaPoolFile } from '../media-pool/media-pool-entry';
import type { MediaPoolDirectoryRecord, MediaPoolFileRecord } from './records/media-pool.record';

export function fromMediaPoolDirectoryRecord(record: MediaPoolDirectoryRecord): MediaPoolDirectory {
  const { id, name, directories, files, isLoaded, isDeleted, size } = record;
  return new MediaPoolDirectory(
    id,
    name,
    directories.map(fromMediaPoolDirectoryRecord),
    files.map(fromMediaPoolFileRecord),
    isLoaded,
    isDeleted,
    size,
  );
}

export function fromMediaPoolFileRecord(record: MediaPoolFileRecord): MediaPoolFile {
  const { id, fileGuid, fileName, fileType, fileSize, isDeleted } = record;
  return new MediaPoolFile(id, fileGuid, fileName, fileType, fileSize, isDeleted);
}
