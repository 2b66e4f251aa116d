/*
 * Turns an action and a media pool entry into what a job needs: the task that the progress dialog
 * shows, and the address of the request. Both functions tell a folder from a file by its class,
 * and neither sends anything or changes the entry.
 */
import { MediaPoolDirectory, type MediaPoolEntry, nameOf } from '../model/media-pool/media-pool-entry';
import { MediaPoolTask, MediaPoolTaskType } from './progress/media-pool-progress';

const actions = {
  delete: [MediaPoolTaskType.DIRECTORY_DELETION, MediaPoolTaskType.FILE_DELETION, 'löschen', 'wird gelöscht'],
  restore: [MediaPoolTaskType.DIRECTORY_RESTORE, MediaPoolTaskType.FILE_RESTORE, 'wiederherstellen', 'wird wiederhergestellt'],
  copy: [MediaPoolTaskType.DIRECTORY_COPY, MediaPoolTaskType.FILE_COPY, 'kopieren', 'wird kopiert'],
  move: [MediaPoolTaskType.DIRECTORY_MOVE, MediaPoolTaskType.FILE_MOVE, 'verschieben', 'wird verschoben'],
  rename: [MediaPoolTaskType.DIRECTORY_RENAME, MediaPoolTaskType.FILE_RENAME, 'wird umbenannt', 'wird umbenannt'],
} as const;

/** What the progress dialog says of one entry. */
export function taskFor(action: keyof typeof actions, entry: MediaPoolEntry, name = nameOf(entry)): MediaPoolTask {
  // The order in the table counts: folder type, file type, words for the step to come, words for
  // the step under way. Deleting a file "a.png" gives 'Datei "a.png" löschen' and 'Datei "a.png"
  // wird gelöscht'.
  const [directoryType, fileType, todo, doing] = actions[action];
  const isDirectory = entry instanceof MediaPoolDirectory;
  const subject = `${isDirectory ? 'Ordner' : 'Datei'} "${name}"`;
  return new MediaPoolTask(isDirectory ? directoryType : fileType, `${subject} ${todo}`, `${subject} ${doing}`);
}

/** Where the core service has the entry. */
export function pathOf(entry: MediaPoolEntry): string {
  // Folder 1 gives media-pool/directories/1, file 2 gives media-pool/files/2; callers append
  // endings such as /restore.
  return `media-pool/${entry instanceof MediaPoolDirectory ? 'directories' : 'files'}/${entry.id}`;
}
