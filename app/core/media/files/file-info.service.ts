import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom } from 'rxjs';
import type { FileInformation } from '../../../model/board/file-information';
import type { TranscodingStatus } from '../../../model/board/transcoding-status';
import type { ContentPage } from '../../../model/editor/content-page';
import type { EditorContent } from '../../../model/editor/editor-content';
import type { TaskContentFiles } from '../../../model/editor/pending-files';
import { fileReference, isLocalAddress, videoFileId } from '../../../model/mappers/file-reference';
import { UploadState } from '../../../model/options/upload-state';
import { CoreHttpService } from '../../platform/http/core-http.service';

type FileFolder = 'audios' | 'documents' | 'htmls' | 'pdfs' | 'pictures' | 'videos';

/**
 * What the service knows of stored files. The methods that take a page note it there, under the content's id, so that the
 * page editor can show names and sizes.
 */
@Injectable({ providedIn: 'root' })
export class FileInfoService {
  private readonly coreHttpService = inject(CoreHttpService);

  async getAudioInfo({ id, content }: EditorContent<'AudioContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    page.layout.cells[cellIndex].fileInfos[id] = await this.load('audios', content.file);
  }

  async getBoxedAudioInfo({ id, content }: EditorContent<'BoxedAudioContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    const file = content.audioContent?.file;
    if (file) page.layout.cells[cellIndex].fileInfos[id] = await this.load('audios', file);
  }

  async getPictureInfo({ id, content }: EditorContent<'PictureContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    page.layout.cells[cellIndex].fileInfos[id] = await this.load('pictures', content.file);
  }

  async getBoxedPictureInfo({ id, content }: EditorContent<'BoxedPictureContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    const { pictureContent, audioContent } = content;
    if (!pictureContent) return;
    const [picture, audioFileInformation] = await Promise.all([
      this.load('pictures', pictureContent.file),
      audioContent ? this.load('audios', audioContent.file) : undefined,
    ]);
    page.layout.cells[cellIndex].fileInfos[id] = audioFileInformation ? { ...picture, audioFileInformation } : picture;
  }

  async getPdfInfo({ id, content }: EditorContent<'PdfContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    page.layout.cells[cellIndex].fileInfos[id] = await this.load('pdfs', content.file);
  }

  /** Other web contents are addresses. */
  async getHTMLInfo({ id, content }: EditorContent<'WebContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    if (content.file) page.layout.cells[cellIndex].fileInfos[id] = await this.load('htmls', content.file);
  }

  /** Also notes how far the conversion is while it runs. Whatever can't be learned is left out. */
  getVideoInfo({ id, content }: EditorContent<'VideoContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    return this.noteVideo(id, content.manifestFile, page, cellIndex);
  }

  async getBoxedVideoInfo({ id, content }: EditorContent<'BoxedVideoContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    if (content.videoContent) await this.noteVideo(id, content.videoContent.manifestFile, page, cellIndex);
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
   * @param index place of the part; absent for the task itself
   */
  async getCurrentContentFileName(
    { audioContent }: { audioContent?: { file: string } | null },
    files: Partial<TaskContentFiles>,
    index?: number,
    kind?: string,
  ): Promise<string> {
    if (audioContent?.file && !isLocalAddress(audioContent.file)) {
      const stored = await firstValueFrom(this.getAudioInfoForFile(audioContent.file)).catch(() => undefined);
      if (stored?.fileName && stored.fileExtension) return `${stored.fileName}.${stored.fileExtension}`;
    }
    const part =
      kind === 'category'
        ? files.categories?.find(({ categoryIndex }) => categoryIndex === index)
        : files.answers?.find(({ answerIndex }) => answerIndex === index);
    return part?.audioContentFile?.name ?? files.audioContentFile?.name ?? '';
  }

  private async noteVideo(id: string, manifest: string, page: ContentPage, cellIndex: number): Promise<void> {
    const { fileInfos, transcodingProgresses } = page.layout.cells[cellIndex];
    try {
      fileInfos[id] = await this.load('videos', manifest);
      const status = await firstValueFrom(this.coreHttpService.get<TranscodingStatus>(`files/videos/${videoFileId(manifest)}/status`));
      if (status.progression !== UploadState.Finished) transcodingProgresses[id] = status;
    } catch {
      // The HTTP layer has logged it.
    }
  }

  private load(folder: FileFolder, fileId: string): Promise<FileInformation> {
    return firstValueFrom(this.coreHttpService.get<FileInformation>(`files/information/${folder}/${fileId}`));
  }
}
