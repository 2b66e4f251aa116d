/*
 * Loads folders of the media pool from the core service, and uploads, creates, deletes and
 * restores entries. Loads share one private method, which sends the current filters along and maps
 * the record to a folder. Changes run as jobs: each builds a progress with one task per step, and
 * MediaPoolJobs shows it, takes the steps in order and collects their results. A failed step is
 * noted in its task and missing from the list that the caller gets; creating a folder ends in an
 * error instead.
 */
import { HttpParams } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, catchError, concatMap, EMPTY, finalize, map, type Observable, of, switchMap, tap, throwError } from 'rxjs';
import { isMissing } from '../core/platform/http/is-missing';
import { FileTypeDetectionService } from '../core/media/files/file-type-detection.service';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { storedFileId, videoManifest } from '../model/mappers/file-reference';
import { fromMediaPoolDirectoryRecord, fromMediaPoolFileRecord } from '../model/mappers/media-pool.mapper';
import type { MediaPoolDirectoryRecord, MediaPoolFileRecord, MediaPoolFileRequest } from '../model/mappers/records/media-pool.record';
import { type MediaKind, storagePaths } from '../model/media-pool/media-kind';
import type { MediaPoolDirectory, MediaPoolEntry, MediaPoolFile } from '../model/media-pool/media-pool-entry';
import { pathOf, taskFor } from './media-pool-tasks';
import { MediaPoolJobs, toTaskError } from './progress/media-pool-jobs';
import { MediaPoolProgress, MediaPoolTask, MediaPoolTaskType, unmeasured } from './progress/media-pool-progress';

type EntryId = MediaPoolEntry['id'];

export interface MediaPoolFilter {
  /** Empty: all kinds. */
  fileTypes: MediaKind[];
  /** How many levels of folders are loaded; absent: all. */
  maxDepth?: number;
}

/** The files that everybody shares, one's own, and the recycle bin. */
@Injectable({ providedIn: 'root' })
export class MediaPoolService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly fileTypeDetectionService = inject(FileTypeDetectionService);
  private readonly jobs = inject(MediaPoolJobs);
  private readonly filterSubject = new BehaviorSubject<MediaPoolFilter>({ fileTypes: [] });

  readonly filters$ = this.filterSubject.asObservable();

  /** What all loads and searches are limited to. */
  get filters(): MediaPoolFilter {
    return this.filterSubject.value;
  }
  /**
   * Assign a new object rather than change the present one: filters$ emits on assignment only, and
   * the media pool component compares objects, not contents.
   */
  set filters(filters: MediaPoolFilter) {
    this.filterSubject.next(filters);
  }

  reset(): void {
    // A new object each time, so filters$ emits even when no filter was set.
    this.filters = { fileTypes: [] };
  }

  getPublicRootDirectory(): Observable<MediaPoolDirectory> {
    return this.load('media-pool/public');
  }

  getPersonalRootDirectory(): Observable<MediaPoolDirectory> {
    return this.load('media-pool/personal');
  }

  getPublicRecycleBinDirectory(): Observable<MediaPoolDirectory> {
    return this.load('media-pool/recycle-bin');
  }

  getDirectoryById(id: EntryId): Observable<MediaPoolDirectory> {
    return this.load(`media-pool/directories/${id}`);
  }

  /** The answer is a folder that holds what was found. */
  searchInDirectory(directory: MediaPoolDirectory, searchTerm: string): Observable<MediaPoolDirectory> {
    return this.load(`${pathOf(directory)}/search`, searchTerm);
  }

  searchInRecycleBin(searchTerm: string): Observable<MediaPoolDirectory> {
    return this.load('media-pool/recycle-bin/search', searchTerm);
  }

  /** Delivers the entries of the files that could be uploaded. */
  uploadFilesToDirectory(directoryId: EntryId, files: readonly File[]): Observable<MediaPoolFile[]> {
    const progress = new MediaPoolProgress(
      files.map(({ name }) => {
        const { FILE_UPLOAD } = MediaPoolTaskType;
        // The bar starts at a measured 0, since upload() keeps the larger of the old and the
        // reported percentage.
        return new MediaPoolTask(FILE_UPLOAD, `${name} hochladen`, `Datei ${name} wird hochgeladen`, 0);
      }),
    );
    // The first report of an upload makes its file the current task. The entry is created only
    // once the stored file's location is known, and a failure in either half stands in the same
    // task. If the second of three files fails, the list holds the entries of the first and the
    // third.
    return this.jobs.run(progress, (task, index) =>
      this.upload(files[index], task, () => (progress.currentTaskIndex = index)).pipe(
        switchMap((entry) => this.createFileEntry(directoryId, entry, task)),
      ),
    );
  }

  createDirectory(parentId: EntryId, name: string): Observable<MediaPoolDirectory> {
    const [todo, doing] = [`Ordner "${name}" erstellen`, `Ordner "${name}" wird erstellt`];
    const progress = new MediaPoolProgress([new MediaPoolTask(MediaPoolTaskType.DIRECTORY_CREATION, todo, doing)], 0);
    // jobs.run() turns the failure of a step into an empty result, so the error is kept here
    // before it gets there.
    let failure: unknown;
    const request = this.coreHttpService
      .postData<MediaPoolDirectoryRecord>(`media-pool/directories/${parentId}/directories`, { name, directories: [], files: [] })
      .pipe(tap({ error: (error: unknown) => (failure = error) }));
    // One step gives a list of one record or an empty one. After a 409 the list is empty, and the
    // caller gets the same error that the task has noted.
    return this.jobs
      .run(progress, () => request)
      .pipe(switchMap(([created]) => (created ? of(fromMediaPoolDirectoryRecord(created)) : throwError(() => failure))));
  }

  deleteDirectory(directory: MediaPoolDirectory, permanent = false): Observable<MediaPoolEntry[]> {
    return this.deleteItems([directory], permanent);
  }

  deleteFile(file: MediaPoolFile, permanent = false): Observable<MediaPoolEntry[]> {
    return this.deleteItems([file], permanent);
  }

  /** Delivers the entries that are gone, whoever has deleted them. */
  deleteItems(entries: readonly MediaPoolEntry[], permanent = false): Observable<MediaPoolEntry[]> {
    // Folder 1 is deleted with DELETE media-pool/directories/1, and for good with DELETE
    // media-pool/directories/1/permanent.
    return this.forEach('delete', entries, (path) => this.coreHttpService.delete(permanent ? `${path}/permanent` : path));
  }

  restoreDirectory(directory: MediaPoolDirectory): Observable<MediaPoolEntry[]> {
    return this.restoreItems([directory]);
  }

  restoreFile(file: MediaPoolFile): Observable<MediaPoolEntry[]> {
    return this.restoreItems([file]);
  }

  /** Delivers the entries that are no longer in the recycle bin: a colleague may have deleted some for good. */
  restoreItems(entries: readonly MediaPoolEntry[]): Observable<MediaPoolEntry[]> {
    return this.forEach('restore', entries, (path) => this.coreHttpService.putData(`${path}/restore`, undefined));
  }

  private load(path: string, searchTerm?: string): Observable<MediaPoolDirectory> {
    const { fileTypes, maxDepth } = this.filters;
    // HttpParams cannot be changed: set and append return a new object, and without the
    // assignments below the parameters would be lost.
    let params = new HttpParams();
    // Compared with undefined, so that a depth of 0 is sent as well; the same goes for an empty
    // search term below.
    if (maxDepth !== undefined) params = params.set('maxDepth', maxDepth);
    // append gives each kind a parameter of its own, as in fileTypes=picture&fileTypes=pdf; set
    // would keep only the last one.
    for (const type of fileTypes) params = params.append('fileTypes', type);
    if (searchTerm !== undefined) params = params.set('searchTerm', searchTerm);
    return this.coreHttpService.get<MediaPoolDirectoryRecord>(path, params).pipe(map(fromMediaPoolDirectoryRecord));
  }

  /**
   * Sends one request for each entry, in the order of the list, and delivers the entry itself
   * instead of the service's answer.
   */
  private forEach(
    action: 'delete' | 'restore',
    entries: readonly MediaPoolEntry[],
    request: (path: string) => Observable<unknown>,
  ): Observable<MediaPoolEntry[]> {
    const progress = new MediaPoolProgress(
      entries.map((entry) => taskFor(action, entry)),
      0,
    );
    // Tasks and entries were built in the same order, so one index serves for both.
    return this.jobs.run(progress, (task, index) =>
      request(pathOf(entries[index])).pipe(
        catchError((error: unknown) => {
          // What is thrown on is noted by jobs.run(), and its entry drops out of the result. A
          // missing entry stays in the result, since it is gone from the folder or the recycle bin
          // either way. When restoring, its task gets an error too, so the dialog can tell that it
          // did not come back.
          if (!isMissing(error)) throw error;
          if (action === 'restore') task.error = toTaskError(error);
          return of(undefined);
        }),
        map(() => entries[index]),
        finalize(() => (task.percentage = 100)),
      ),
    );
  }

  /**
   * Sends the file to the storage of its kind and turns the reports into a request for an entry.
   * Reports without a location only move the bar.
   */
  private upload(file: File, task: MediaPoolTask, onReport: () => void): Observable<MediaPoolFileRequest> {
    const fileType = this.fileTypeDetectionService.detectFileType(file, this.filters.fileTypes);
    return this.coreHttpService.postFileWithProgress(storagePaths[fileType], file).pipe(
      concatMap(({ percentage, fileId: location }) => {
        onReport();
        task.percentage = Math.max(task.percentage, percentage); // the answer's own reports start again at 0
        if (location === undefined) return EMPTY;
        const id = storedFileId(location);
        // A picture stored at /core/files/pictures/p1 is referred to as p1, a video at
        // /core/files/videos/v1/status as mv1.
        return of({ fileGuid: fileType === 'video' ? videoManifest(id) : id, fileName: file.name, fileType, fileSize: file.size });
      }),
    );
  }

  private createFileEntry(directoryId: EntryId, entry: MediaPoolFileRequest, task: MediaPoolTask): Observable<MediaPoolFile> {
    task.progressBarLabel = `Dateieintrag für "${entry.fileName}" wird erstellt`;
    // Creating the entry reports no progress, so the percentage of the finished upload must not
    // stay on the bar.
    task.percentage = unmeasured;
    return this.coreHttpService
      .postData<MediaPoolFileRecord>(`media-pool/directories/${directoryId}/files`, entry)
      .pipe(map(fromMediaPoolFileRecord));
  }
}
