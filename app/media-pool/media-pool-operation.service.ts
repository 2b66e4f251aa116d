/*
 * Runs each action as a set of tasks, one per entry, whose state the progress dialog reads. Moving
 * and renaming take one request per entry, while a copy is a job on the server that is started and
 * then asked for its status until it has finished. Errors reported in a copy's final status are
 * written to its task, and an entry that yielded nothing is left out of the result, so callers
 * learn from the delivered entries what was done.
 */
import { inject, Injectable } from '@angular/core';
import { exhaustMap, last, map, mergeMap, type Observable, of, EMPTY, switchMap, takeWhile, tap, timer } from 'rxjs';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { fromMediaPoolDirectoryRecord, fromMediaPoolFileRecord } from '../model/mappers/media-pool.mapper';
import type { DirectoryCopyStatusRecord, FileCopyStatusRecord } from '../model/mappers/records/media-pool.record';
import { MediaPoolDirectory, type MediaPoolEntry, type MediaPoolFile, setName } from '../model/media-pool/media-pool-entry';
import { pathOf, taskFor } from './media-pool-tasks';
import { MediaPoolJobs, noteFailure, ownError } from './progress/media-pool-jobs';
import { MediaPoolProgress, type MediaPoolTask } from './progress/media-pool-progress';

/**
 * Milliseconds between two ticks of the timer in copy. A tick is skipped while a status request is
 * open: if one takes 2.5 seconds, the ticks at 1 and 2 seconds are dropped and the next question
 * goes out at 3.
 */
const pollInterval = 1000;

/** Copies, moves and renames what lies in the media pool. Failures stand in the progress dialog; no stream fails. */
@Injectable({ providedIn: 'root' })
export class MediaPoolOperationService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly jobs = inject(MediaPoolJobs);

  /** Delivers the new entries. */
  copyEntries(entries: readonly MediaPoolEntry[], targetId: MediaPoolEntry['id']): Observable<MediaPoolEntry[]> {
    // The tasks were made from the entries in the same order, so a task's index also finds its
    // entry.
    return this.jobs.run(progressOf('copy', entries), (task, index): Observable<MediaPoolEntry> => {
      const entry = entries[index];
      return entry instanceof MediaPoolDirectory ? this.copyDirectory(entry, targetId, task) : this.copyFile(entry, targetId, task);
    });
  }

  /** A folder some of whose files couldn't be copied is there all the same. */
  copyDirectory(directory: MediaPoolDirectory, targetId: MediaPoolEntry['id'], task: MediaPoolTask): Observable<MediaPoolDirectory> {
    return this.copy<DirectoryCopyStatusRecord>(directory, targetId, task).pipe(
      mergeMap(({ error, result }) => {
        // The final status can lack a result, for instance when the folder itself failed; then
        // there are no single files to report.
        const failures = (result?.errors ?? []).map(
          (failed) =>
            `Datei "${failed.fileId}" innerhalb des Ordners "${directory.name}" konnte nicht kopiert werden. Fehler: ${failed.error}`,
        );
        // Put in front, so that the folder's own failure is read before those of its files.
        if (error) failures.unshift(`Ordner ${directory.name} konnte nicht kopiert werden. Fehler: ${error}`);
        if (failures.length) task.error = ownError(failures.join(''));
        // Depends on the folder alone, not on the failures: with two files failed the task has an
        // error and the folder is still delivered. Without a folder the stream ends empty, and
        // nothing gets added to the tree.
        return result?.directory ? of(fromMediaPoolDirectoryRecord(result.directory)) : EMPTY;
      }),
    );
  }

  copyFile(file: MediaPoolFile, targetId: MediaPoolEntry['id'], task: MediaPoolTask): Observable<MediaPoolFile> {
    return this.copy<FileCopyStatusRecord>(file, targetId, task).pipe(
      mergeMap(({ error, file: copied }) => {
        // Error and file are looked at separately: the error goes to the task, and a file is
        // delivered whenever the status contains one.
        if (error) task.error = ownError(`Datei "${file.fileName}" konnte nicht kopiert werden. Fehler: ${error}`);
        return copied ? of(fromMediaPoolFileRecord(copied)) : EMPTY;
      }),
    );
  }

  /** Delivers the entries that could be moved. */
  moveEntries(entries: readonly MediaPoolEntry[], targetId: MediaPoolEntry['id']): Observable<MediaPoolEntry[]> {
    // The answer's content isn't used; the entry that was passed in is delivered again, so it can
    // be older than the record in the loaded tree.
    return this.jobs.run(progressOf('move', entries), (_task, index) =>
      this.coreHttpService.putData(`${pathOf(entries[index])}/move`, { destinationDirectoryId: targetId }).pipe(map(() => entries[index])),
    );
  }

  /** Says whether it was done; the record then has its new name. */
  renameDirectory(directory: MediaPoolDirectory, name: string): Observable<boolean> {
    return this.rename(directory, name);
  }

  renameFile(file: MediaPoolFile, name: string): Observable<boolean> {
    return this.rename(file, name);
  }

  /**
   * The name is set on the entry once the server has agreed, so a failed request leaves the old
   * one. A single task can give at most one answer: one means true, an empty list false.
   */
  private rename(entry: MediaPoolEntry, name: string): Observable<boolean> {
    const progress = new MediaPoolProgress([taskFor('rename', entry, name)], 0);
    return this.jobs
      .run(progress, () => this.coreHttpService.putData(`${pathOf(entry)}/name`, { name }).pipe(tap(() => setName(entry, name))))
      .pipe(map((answers) => answers.length > 0));
  }

  /** Starts a copy and asks how far it is until it has ended. */
  private copy<Status extends DirectoryCopyStatusRecord | FileCopyStatusRecord>(
    entry: MediaPoolEntry,
    destinationDirectoryId: MediaPoolEntry['id'],
    task: MediaPoolTask,
  ): Observable<Status> {
    const path = `${pathOf(entry)}/copies`;
    // A location ending in "copies/17/status" gives the job 17, asked about at once and then at
    // each tick. With statuses at 0, 60 and finally 100 percent, the task gets all three values,
    // but only the last status is delivered. The true in takeWhile lets the finished status
    // through; without it, last would deliver the one before, which isn't the outcome. noteFailure
    // stands at the end so that it covers starting the job as well as asking for it.
    return this.coreHttpService.postDataWithLocationResponse(path, { destinationDirectoryId }).pipe(
      // The answer leads to ".../copies/<job>/status".
      map((location) => location.split('/').at(-2)),
      switchMap((jobId) => timer(0, pollInterval).pipe(exhaustMap(() => this.coreHttpService.get<Status>(`${path}/${jobId}/status`)))),
      tap(({ percentage }) => (task.percentage = percentage)),
      takeWhile(({ progression }) => progression !== 'finished', true),
      last(),
      noteFailure(task),
    );
  }
}

/**
 * Keeps the order of the entries, which copyEntries and moveEntries rely on when they look up an
 * entry by its task's index.
 */
function progressOf(action: 'copy' | 'move', entries: readonly MediaPoolEntry[]): MediaPoolProgress {
  return new MediaPoolProgress(
    entries.map((entry) => taskFor(action, entry)),
    0,
  );
}
