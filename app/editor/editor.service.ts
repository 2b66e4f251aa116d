import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  type Observable,
  type ObservableInput,
  catchError,
  defer,
  filter,
  forkJoin,
  map,
  of,
  switchMap,
  tap,
  throwError,
} from 'rxjs';
import { isMissing } from '../core/platform/http/is-missing';
import { GridService } from '../core/boards/grid.service';
import { FileInfoService } from '../core/media/files/file-info.service';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { paletteOfPlace } from '../grid/panel/panel-look';
import type { Panel } from '../model/board/panel';
import { PanelColor } from '../model/board/panel-color';
import type { TranscodingStatus } from '../model/board/transcoding-status';
import type { ContentPage } from '../model/editor/content-page';
import type { EditorContent } from '../model/editor/editor-content';
import { fromGridDesignDto } from '../model/mappers/grid-design.mapper';
import type { GridDesignRecord } from '../model/mappers/records/grid-design.record';
import { readContents } from './pages/read-page';
import { EditorExitService } from './saving/editor-exit.service';
import { PageUploadService } from '../editing/pages/page-upload.service';
import type { SaveRequest } from './saving/save-request';

const white = new PanelColor('#ffffff', '#ffffff', '#ffffff');

/** What lies between the page editor and the core service. */
@Injectable({ providedIn: 'root' })
export class EditorService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly gridService = inject(GridService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly pageUploadService = inject(PageUploadService);
  private readonly editorExitService = inject(EditorExitService);

  /** While somebody writes in the property table, keys belong there. */
  readonly textBoxFocused$ = new BehaviorSubject(false);

  readonly parseContentDescriptor = readContents;

  /** The colour that the board's design gives the panel's place. */
  getPanelColor({ parentGridId, row, column }: Panel): Observable<PanelColor | undefined> {
    const gridId$ = parentGridId > 0 ? of(parentGridId) : this.gridService.getRootGridId();
    return gridId$.pipe(
      switchMap((gridId) => this.coreHttpService.get<GridDesignRecord>(`${this.gridService.GridsUrl}/${gridId}/grid-design`)),
      map((design) => paletteOfPlace(fromGridDesignDto(design, '').colorConfig, row, column)),
      // A new board has no design yet, and shows its tiles white.
      catchError((error: unknown) => (isMissing(error) ? of(white) : throwError(() => error))),
    );
  }

  /** Asks for the names and sizes of the page's stored files, as far as they aren't known. One that is gone holds up no other. */
  async getFileInfos(page: ContentPage): Promise<void> {
    const unknown = page.layout.cells.flatMap(({ contents, fileInfos, newFiles }) =>
      contents.filter(({ id }) => !(id in fileInfos || id in newFiles)),
    );
    // A few at a time: a page may have a hundred, and sending them all at once would hold up whoever is at work.
    const ask = async () => {
      for (let content = unknown.shift(); content; content = unknown.shift())
        await this.getFileInfo(content, page).catch((error: unknown) => console.error(error));
    };
    await Promise.all(Array.from({ length: 4 }, ask));
  }

  getTranscodingStatus(fileId: string): Observable<TranscodingStatus> {
    return this.coreHttpService.get(`files/videos/${fileId}/status`);
  }

  /**
   * Stores the files, then the pages, then leads people on. After a failure the editor stays open with everything in it.
   * @param mayStore asked once the files are there; with a no it ends without a value
   */
  save(request: SaveRequest, mayStore: () => ObservableInput<boolean> = () => of(true)): Observable<true> {
    return defer(() => {
      const { contentPages, panelId } = request;
      if (!panelId) return throwError(() => new Error('Es ist nicht bekannt, zu welcher Taste die Seiten gehören.'));
      return forkJoin([this.pageUploadService.uploadNewContentFiles(contentPages), this.pageUploadService.cloneContentFiles(contentPages)]);
    }).pipe(
      switchMap(() => mayStore()),
      filter(Boolean),
      switchMap(() => this.pageUploadService.uploadDescriptors(request)),
      tap(() => void this.editorExitService.changePage(request)),
      map(() => true as const),
      tap(() => request.doneCallback$?.next(true)),
    );
  }

  private async getFileInfo(content: EditorContent, page: ContentPage): Promise<void> {
    const { cellIndex } = content;
    switch (content.type) {
      case 'AudioContent':
        return this.fileInfoService.getAudioInfo(content, page, cellIndex);
      case 'BoxedAudioContent':
        return this.fileInfoService.getBoxedAudioInfo(content, page, cellIndex);
      case 'PictureContent':
        return this.fileInfoService.getPictureInfo(content, page, cellIndex);
      case 'BoxedPictureContent':
        return this.fileInfoService.getBoxedPictureInfo(content, page, cellIndex);
      case 'PdfContent':
        return this.fileInfoService.getPdfInfo(content, page, cellIndex);
      case 'VideoContent':
        return this.fileInfoService.getVideoInfo(content, page, cellIndex);
      case 'BoxedVideoContent':
        return this.fileInfoService.getBoxedVideoInfo(content, page, cellIndex);
      case 'WebContent':
        return this.fileInfoService.getHTMLInfo(content, page, cellIndex);
    }
  }
}
