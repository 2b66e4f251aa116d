import { Injectable } from '@angular/core';
import { map, Observable, Subject } from 'rxjs';
import type { MediaKind } from '../../../model/media-pool/media-kind';

/** A stored file; its id stands below the core service's paths for files. */
export interface PickedPoolFile {
  fileId: string;
  filename: string;
  type: MediaKind;
}

/** A file from the computer, not uploaded yet. */
export interface PickedLocalFile {
  file: File;
  type: MediaKind;
}

export interface PickedFiles {
  mediaPoolFiles?: PickedPoolFile[];
  localFiles?: PickedLocalFile[];
}

/** At most one of the two; neither when somebody closed the dialog without a choice. */
export interface PickedFile {
  mediaPoolFile?: PickedPoolFile;
  localFile?: PickedLocalFile;
}

export interface MediaPoolInsertRequest {
  types: MediaKind[];
  selectionMode: 'single' | 'multiple';
  /** To be called once. */
  filesCallback: (files: PickedFiles) => void;
}

/**
 * Asks staff for files of the media pool or from the computer. The asking screen has the media pool's insert dialog in
 * its template, which answers; without one, nobody does.
 */
@Injectable({ providedIn: 'root' })
export class MediaPoolInsertService {
  private readonly requests = new Subject<MediaPoolInsertRequest>();
  private readonly insertTriggers = new Subject<void>();

  requests$(): Observable<MediaPoolInsertRequest> {
    return this.requests.asObservable();
  }

  /** A file was double-clicked: the dialog takes what is selected. */
  insertTriggered$(): Observable<void> {
    return this.insertTriggers.asObservable();
  }

  getFile(...types: MediaKind[]): Observable<PickedFile> {
    return this.request(types, 'single').pipe(
      map(({ mediaPoolFiles, localFiles }) => {
        const mediaPoolFile = mediaPoolFiles?.[0];
        return mediaPoolFile ? { mediaPoolFile } : { localFile: localFiles?.[0] };
      }),
    );
  }

  getFiles(...types: MediaKind[]): Observable<PickedFiles> {
    return this.request(types, 'multiple');
  }

  triggerInsert(): void {
    this.insertTriggers.next();
  }

  private request(types: MediaKind[], selectionMode: MediaPoolInsertRequest['selectionMode']): Observable<PickedFiles> {
    return new Observable((subscriber) => {
      const filesCallback = (files: PickedFiles) => {
        subscriber.next(files);
        subscriber.complete();
      };
      this.requests.next({ types, selectionMode, filesCallback });
    });
  }
}
