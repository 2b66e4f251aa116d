import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { KonvaScalingConfigService } from '../../canvas/konva-scaling-config.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { refuseLockedPdf } from '../../core/media/files/open-pdf';
import type { PickedPoolFile } from '../../core/media/files/media-pool-insert.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import type { ContentType } from '../../model/contents/content-type';
import { type ContentPage, createEditorPage } from '../../model/editor/content-page';
import type { ContentRequests } from '../../model/editor/content-requests';
import type { StoredFile } from '../../model/editor/pending-files';
import type { MediaKind } from '../../model/media-pool/media-kind';
import { ScalingMode } from '../../model/options/scaling-mode';
import { createAudio } from '../content-kinds/audio/audio-kind';
import { createVideo } from '../content-kinds/video/video-kind';
import { createHtmlPage } from '../content-kinds/web/web-kind';
import { addContent } from '../../model/editor/add-content';
import { LocalFiles } from '../media/local-files';
import { decodeHtml } from './decode-html';
import { PoolPictures } from './pool-pictures';

/** What can stand on a page as it is. */
export type MediaFileKind = Exclude<MediaKind, 'document'>;

export interface FileSelection {
  file: File;
  type: MediaFileKind;
}

export interface FilePages {
  /** In the order of the files. One that no page can show leaves its page empty. */
  pages: ContentPage[];
  incompatibleFiles: Pick<File, 'name'>[];
  /** Pictures and documents that can't be opened; they have no page. */
  unreadableFiles: { name: string; error: unknown }[];
}

type FileContentType = 'PictureContent' | 'AudioContent' | 'PdfContent' | 'VideoContent' | 'WebContent';

/** The record of the content that shows a file, which it names by its id or by a local address. */
export const fileRecords: { [Type in FileContentType]: (file: string) => ContentRequests[Type] } = {
  PictureContent: (file) => ({ file, style: { size: 100, scaleType: ScalingMode.ScaleToFit } }),
  AudioContent: createAudio,
  PdfContent: (file) => ({ file }),
  VideoContent: createVideo,
  WebContent: createHtmlPage,
};

const typesOfKinds = {
  picture: 'PictureContent',
  audio: 'AudioContent',
  pdf: 'PdfContent',
  video: 'VideoContent',
} satisfies Record<MediaFileKind, ContentType>;

/** Makes pages of files, one of each. */
@Injectable({ providedIn: 'root' })
export class FileService {
  private readonly fileTypeService = inject(FileTypeService);
  private readonly pictureService = inject(PictureService);
  private readonly konvaScalingConfigService = inject(KonvaScalingConfigService);
  private readonly localFiles = inject(LocalFiles);
  private readonly poolPictures = inject(PoolPictures);
  private readonly toastService = inject(ToastService);
  private readonly mainContents = new Subject<FileSelection>();

  /** Files that are to take the place of what the current area shows. */
  readonly setMainContent$ = this.mainContents.asObservable();

  /** @param container of the canvas on which the pages will be shown */
  async addMultipleFiles(files: readonly File[], container?: Element): Promise<FilePages> {
    const made: FilePages = { pages: [], incompatibleFiles: [], unreadableFiles: [] };
    // One after the other: a hundred photos at once would be too much for the memory.
    for (const file of files) await this.addPageOf(file, made);
    this.fit(made.pages, container);
    return made;
  }

  /** The same for files of the media pool, of which the pages get copies. */
  async addMultipleCloneFiles(files: readonly PickedPoolFile[], container?: Element): Promise<FilePages> {
    const made: FilePages = { pages: [], incompatibleFiles: [], unreadableFiles: [] };
    for (const picked of files) {
      if (picked.type === 'document') continue;
      try {
        const file = await this.poolPictures.take(picked);
        made.pages.push(createFilePage(typesOfKinds[picked.type], this.localFiles.referenceTo(file), file));
      } catch (error) {
        made.unreadableFiles.push({ name: picked.filename, error });
      }
    }
    this.fit(made.pages, container);
    return made;
  }

  setAsMainContent(file: File): void {
    const type = (['picture', 'video', 'pdf'] as const).find((kind) => this.isOfKind(file, kind));
    if (type) this.mainContents.next({ file, type });
    else showWrongFileType(this.toastService); // sounds and others have no say in what an area shows
  }

  isOfKind({ name }: Pick<File, 'name'>, kind: MediaFileKind): boolean {
    const { fileTypeService: types } = this;
    const checks = {
      picture: () => types.checkImageFile(name),
      audio: () => types.checkAudioFile(name),
      pdf: () => types.checkPdfFile(name),
      video: () => types.checkVideoFile(name),
    };
    return checks[kind]();
  }

  private async addPageOf(file: File, { pages, incompatibleFiles, unreadableFiles }: FilePages): Promise<void> {
    const type = this.typeOf(file);
    if (!type) {
      incompatibleFiles.push(file);
      pages.push(createEditorPage());
      return;
    }
    try {
      const shown = await this.asShown(file, type);
      pages.push(createFilePage(type, this.localFiles.addressOf(shown), shown));
    } catch (error) {
      unreadableFiles.push({ name: file.name, error });
    }
  }

  private async asShown(file: File, type: FileContentType): Promise<File> {
    if (type === 'PictureContent') return this.pictureService.loadPicture(file, file.name);
    if (type === 'PdfContent') await refuseLockedPdf(file);
    if (type === 'WebContent') return new File([decodeHtml(await file.arrayBuffer())], file.name, { type: 'text/html' });
    return file;
  }

  /** Some endings are those of sounds and of videos; such a file counts as a video, as where it is dropped on a page. */
  private typeOf(file: File): FileContentType | undefined {
    const kind = (['picture', 'video', 'pdf', 'audio'] as const).find((each) => this.isOfKind(file, each));
    if (kind) return typesOfKinds[kind];
    return this.fileTypeService.checkHtmlFile(file.name) ? 'WebContent' : undefined;
  }

  private fit(pages: readonly ContentPage[], container?: Element): void {
    if (!container) return;
    for (const page of pages) this.konvaScalingConfigService.autoSetConfigs(page, container.clientWidth, container.clientHeight);
  }
}

function createFilePage(type: FileContentType, reference: string, file: File | StoredFile): ContentPage {
  const page = createEditorPage();
  const content = addContent(page, 0, type, fileRecords[type](reference));
  page.layout.cells[0].setFile(content, file);
  return page;
}
