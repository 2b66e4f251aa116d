import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom } from 'rxjs';
import type { EditorCell, EditorPage } from '../../../model/board/editor-page';
import type { FileInformation } from '../../../model/board/file-information';
import { fileReference } from '../../../model/mappers/file-reference';
import { UploadState } from '../../../model/options/upload-state';
import { CoreHttpService } from '../../platform/http/core-http.service';

type Stored = { file: string } | null | undefined;
type StoredVideo = { manifestFile: string } | null | undefined;

/** A content in the page editor, as far as its files go. What is known of them is kept under its id. */
interface Edited<Content> {
  id: string;
  content: Content;
}

/** New files of a part of a task. */
interface NewPartFiles {
  audioContentFile?: File;
}
interface NewTaskFiles extends NewPartFiles {
  answers?: (NewPartFiles & { answerIndex: number })[];
  categories?: (NewPartFiles & { categoryIndex: number })[];
}

/** What the service knows of stored files: for a caller, or for the contents of a page that is being edited. */
@Injectable({ providedIn: 'root' })
export class FileInfoService {
  private readonly coreHttpService = inject(CoreHttpService);

  async getAudioInfo({ id, content }: Edited<{ file: string }>, page: EditorPage, cellIndex: number): Promise<void> {
    cellOf(page, cellIndex).fileInfos[id] = await this.load('audios', content.file);
  }

  async getBoxedAudioInfo({ id, content }: Edited<{ audioContent?: Stored }>, page: EditorPage, cellIndex: number): Promise<void> {
    if (content.audioContent?.file) await this.getAudioInfo({ id, content: content.audioContent }, page, cellIndex);
  }

  async getPictureInfo({ id, content }: Edited<{ file: string }>, page: EditorPage, cellIndex: number): Promise<void> {
    cellOf(page, cellIndex).fileInfos[id] = await this.load('pictures', content.file);
  }

  /** The box may also have a sound. */
  async getBoxedPictureInfo(
    { id, content: { pictureContent, audioContent } }: Edited<{ pictureContent?: Stored; audioContent?: Stored }>,
    page: EditorPage,
    cellIndex: number,
  ): Promise<void> {
    if (!pictureContent) return;
    const [picture, audioFileInformation] = await Promise.all([
      this.load('pictures', pictureContent.file),
      audioContent ? this.load('audios', audioContent.file) : undefined,
    ]);
    const { width, height, contentLength, contentType, fileExtension, fileName, uploadDateTime } = picture;
    const known = { width, height, contentLength, contentType, fileExtension, fileName, uploadDateTime };
    cellOf(page, cellIndex).fileInfos[id] = audioFileInformation ? { ...known, audioFileInformation } : known;
  }

  async getPdfInfo({ id, content }: Edited<{ file: string }>, page: EditorPage, cellIndex: number): Promise<void> {
    cellOf(page, cellIndex).fileInfos[id] = await this.load('pdfs', content.file);
  }

  /** Other web contents are addresses. */
  async getHTMLInfo({ id, content }: Edited<{ file?: string | null }>, page: EditorPage, cellIndex: number): Promise<void> {
    if (content.file) cellOf(page, cellIndex).fileInfos[id] = await this.load('htmls', content.file);
  }

  /** Also notes how far the video is on its way into a stream. Whatever can't be learned is left out. */
  async getVideoInfo(
    { id, content: { manifestFile } }: Edited<{ manifestFile: string }>,
    page: EditorPage,
    cellIndex: number,
  ): Promise<void> {
    const { fileInfos, transcodingProgresses } = cellOf(page, cellIndex);
    try {
      fileInfos[id] = await this.load('videos', manifestFile);
      // Pages know a video by an "m" before its id.
      const status = await firstValueFrom(
        this.coreHttpService.get<{ progression: UploadState; percentage: number }>(`files/videos/${manifestFile.slice(1)}/status`),
      );
      if (status.progression !== UploadState.Finished) transcodingProgresses[id] = status;
    } catch {
      // The HTTP layer has logged it.
    }
  }

  async getBoxedVideoInfo({ id, content }: Edited<{ videoContent?: StoredVideo }>, page: EditorPage, cellIndex: number): Promise<void> {
    if (content.videoContent) await this.getVideoInfo({ id, content: content.videoContent }, page, cellIndex);
  }

  getAudioInfoForFile(fileId: string): Observable<FileInformation> {
    return this.coreHttpService.get(`files/information/audios/${fileId}`);
  }

  /** Takes an id or a whole address. */
  getPictureInfoByGuid(fileIdOrAddress: string): Promise<FileInformation> {
    return this.load('pictures', fileReference(fileIdOrAddress));
  }

  getDocumentInfo(fileId: string): Promise<FileInformation> {
    return this.load('documents', fileId);
  }

  /**
   * The name to show for the sound of a task or of one of its parts: of the stored file, else of the new one.
   * @param index of the part; absent for the task itself
   */
  async getCurrentContentFileName(
    { audioContent }: { audioContent?: Stored },
    files: NewTaskFiles,
    index?: number,
    kind?: string,
  ): Promise<string> {
    if (audioContent?.file) {
      // What isn't uploaded yet has no information.
      const stored = await firstValueFrom(this.getAudioInfoForFile(audioContent.file)).catch(() => undefined);
      if (stored?.fileName && stored.fileExtension) return `${stored.fileName}.${stored.fileExtension}`;
    }
    const part =
      kind === 'category'
        ? files.categories?.find(({ categoryIndex }) => categoryIndex === index)
        : files.answers?.find(({ answerIndex }) => answerIndex === index);
    return part?.audioContentFile?.name ?? files.audioContentFile?.name ?? '';
  }

  private load(kind: 'audios' | 'documents' | 'htmls' | 'pdfs' | 'pictures' | 'videos', fileId: string): Promise<FileInformation> {
    return firstValueFrom(this.coreHttpService.get<FileInformation>(`files/information/${kind}/${fileId}`));
  }
}

function cellOf({ layout }: EditorPage, cellIndex: number): EditorCell {
  return layout.cells[cellIndex];
}
