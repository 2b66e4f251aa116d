import { inject, Injectable } from '@angular/core';
import { defaultIfEmpty, EMPTY, map, type Observable, of, Subject, switchMap } from 'rxjs';
import { type MediaKind, storagePaths } from '../../../model/media-pool/media-kind';
import { Dialogs } from '../../dialogs/dialogs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { MEDIA_POOL_INSERT_DIALOG } from './media-pool-insert-dialog';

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

/** One of the two, or two empty lists when nothing was chosen. */
export interface PickedFiles {
  mediaPoolFiles?: PickedPoolFile[];
  localFiles?: PickedLocalFile[];
}

/** One of the two, or neither when nothing was chosen. */
export interface PickedFile {
  mediaPoolFile?: PickedPoolFile;
  localFile?: PickedLocalFile;
}

export interface MediaPoolInsertRequest {
  /** What may be chosen. */
  types: MediaKind[];
  selectionMode: 'single' | 'multiple';
}

/**
 * Lets staff choose files from the media pool or from the computer, from any screen:
 * `getFile('picture').subscribe(({ mediaPoolFile, localFile }) => …)`. The dialog appears on subscription.
 */
@Injectable({ providedIn: 'root' })
export class MediaPoolInsertService {
  private readonly dialogs = inject(Dialogs);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly loadDialog = inject(MEDIA_POOL_INSERT_DIALOG);
  private readonly insertTriggers = new Subject<void>();

  getFile(...types: MediaKind[]): Observable<PickedFile> {
    return this.request({ types, selectionMode: 'single' }).pipe(
      map(({ mediaPoolFiles, localFiles }) => {
        const mediaPoolFile = mediaPoolFiles?.[0];
        return mediaPoolFile ? { mediaPoolFile } : { localFile: localFiles?.[0] };
      }),
    );
  }

  getFiles(...types: MediaKind[]): Observable<PickedFiles> {
    return this.request({ types, selectionMode: 'multiple' });
  }

  /** The chosen file itself, wherever it lies; nothing without a choice. */
  getContent(...types: MediaKind[]): Observable<File> {
    return this.getFile(...types).pipe(
      switchMap(({ mediaPoolFile, localFile }) => (mediaPoolFile ? this.fetch(mediaPoolFile) : localFile ? of(localFile.file) : EMPTY)),
    );
  }

  /** For the media pool: a file was double-clicked, and a dialog, if there is one, takes what is selected. */
  triggerInsert(): void {
    this.insertTriggers.next();
  }

  insertTriggered$(): Observable<void> {
    return this.insertTriggers.asObservable();
  }

  private fetch({ fileId, filename, type }: PickedPoolFile): Observable<File> {
    return this.coreHttpService
      .getBinary(`${storagePaths[type]}/${fileId}`)
      .pipe(map((bytes) => new File([bytes], filename, { type: bytes.type })));
  }

  private request(data: MediaPoolInsertRequest): Observable<PickedFiles> {
    // Two thirds of the window for the media pool, more where that would be too little, and room for the buttons.
    const size = { width: 'max(66vw, 40rem)', height: 'max(66vh + 10rem, 40rem)' };
    return this.dialogs
      .open<PickedFiles, MediaPoolInsertRequest>(this.loadDialog, { header: 'Datei einfügen', data, ...size })
      .pipe(defaultIfEmpty({ mediaPoolFiles: [], localFiles: [] }));
  }
}
