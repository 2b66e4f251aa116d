import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, defer, endWith, from, ignoreElements, mergeAll, of, switchMap, tap } from 'rxjs';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { PanelService } from '../../core/boards/panel.service';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { UploadService } from '../../core/media/files/upload.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { ContentPage } from '../../model/editor/content-page';
import { fileReference } from '../../model/mappers/file-reference';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import { type Copy, type Upload, copiesOf, uploadsOf } from '../files/transfers';
import { writePage } from './write-page';
import { UserPresence } from '../../core/session/activity/user-presence';

/** Photos are made smaller on their way: with more of them a tablet has no memory left. */
const AT_ONCE = 3;

/** A panel's pages, or its tile, as they are to be stored. */
export interface PagesToStore {
  panelId: number;
  /** In the order in which they are played. */
  contentPages: readonly ContentPage[];
  /** The panel's pages, not its tile. */
  pageMode: boolean;
  /** The panel counts as new again. */
  hasSignificantChange: boolean;
}

/** Of a stored file that somebody has chosen. */
export class CopyFailure extends Error {
  constructor(
    fileName: string | undefined,
    override readonly cause: unknown,
  ) {
    super(`${fileName ? `Die Datei "${fileName}"` : 'Eine Datei'} konnte nicht kopiert werden.`);
  }
}

/**
 * Sends pages to the core service, first their files. Each file that has been stored is named in its content at once. When
 * one can't be stored the rest is given up, and the pages stay as they are.
 */
@Injectable({ providedIn: 'root' })
export class PageUploadService {
  private readonly uploadService = inject(UploadService);
  private readonly progressDialogService = inject(ProgressDialogService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly panelService = inject(PanelService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly userPresence = inject(UserPresence);

  uploadNewContentFiles(pages: readonly ContentPage[]): Observable<void> {
    return defer(() => {
      const uploads = uploadsOf(pages);
      const progress = this.progressDialogService;
      const tasks = uploads.map((upload) => {
        const stored = this.upload(upload);
        return upload.isInTask ? stored : progress.addTaskOfObservable(`Datei hochladen: ${upload.file.name}`, stored);
      });
      if (uploads.some(({ isInTask }) => !isInTask)) progress.show('Taste wird aktualisiert', { autoCloseOnSuccess: 0 });
      return this.userPresence.during(all(tasks, AT_ONCE));
    });
  }

  cloneContentFiles(pages: readonly ContentPage[]): Observable<void> {
    return defer(() => all(copiesOf(pages).map((copy) => this.unlessStored(copy, this.copy(copy)))));
  }

  /** A panel's tile takes the panel's name with it. */
  uploadDescriptors({ panelId, contentPages, pageMode, hasSignificantChange }: PagesToStore): Observable<unknown> {
    return defer(() => {
      const path = `${this.panelService.PanelsURL}/${panelId}/${pageMode ? 'pagecontent' : 'panelcontent'}`;
      return this.coreHttpService.putData(path, this.buildUploadRequests(contentPages, hasSignificantChange));
    }).pipe(
      tap(() => this.panelService.invalidateCacheForPanel(panelId)),
      switchMap((answer) => (pageMode ? of(answer) : this.panelNameService.sendUpdate(panelId))),
    );
  }

  buildUploadRequests(pages: readonly ContentPage[], hasSignificantChange: boolean): ContentDescriptorRequest[] {
    return pages.map((page, index) => writePage(page, index + 1, hasSignificantChange));
  }

  private upload(upload: Upload): Observable<unknown> {
    const { file, folder } = upload;
    const address$ = folder === 'pictures' ? this.uploadService.postPicture(file) : this.uploadService.postFile(folder, file);
    return this.unlessStored(upload, address$);
  }

  private copy({ folder, fileId, fileName }: Copy): Observable<string> {
    return this.uploadService.cloneFile(folder, fileReference(fileId)).pipe(
      catchError((error: unknown) => {
        throw new CopyFailure(fileName, error);
      }),
    );
  }

  private unlessStored({ folder, storedId, store }: Upload | Copy, address$: Observable<string>): Observable<unknown> {
    const stored$ = address$.pipe(tap(store));
    if (!storedId) return stored$;
    return this.uploadService.isStored(folder, storedId).pipe(switchMap((isStored) => (isStored ? of(undefined) : stored$)));
  }
}

/** Answers once, also when there is nothing to do. */
function all(tasks: readonly Observable<unknown>[], atOnce = Infinity): Observable<void> {
  return from(tasks).pipe(mergeAll(atOnce), ignoreElements(), endWith(undefined));
}
