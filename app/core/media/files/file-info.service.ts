/*
 * Asks the server about stored files and notes the answers in an area of the page, under the id of
 * the content. Every question about file information goes through `read`; `ask` makes a promise of
 * it that rejects when the request fails, while `orNothing` gives undefined then. Videos and the
 * names of sounds use the lenient way, the other kinds pass the failure on to the caller.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, firstValueFrom, of } from 'rxjs';
import type { BoxFileInformation, FileInformation } from '../../../model/board/file-information';
import type { TranscodingStatus } from '../../../model/board/transcoding-status';
import type { ContentPage } from '../../../model/editor/content-page';
import type { EditorContent } from '../../../model/editor/editor-content';
import type { TaskContentFiles } from '../../../model/editor/pending-files';
import { fileReference, isLocalAddress, videoFileId } from '../../../model/mappers/file-reference';
import type { AudioContentRecord } from '../../../model/mappers/records/media.record';
import { UploadState } from '../../../model/options/upload-state';
import { CoreHttpService } from '../../platform/http/core-http.service';

/**
 * These words are part of the request's path, so they must match the server's.
 */
type Kind = 'audios' | 'pictures' | 'pdfs' | 'htmls' | 'videos' | 'documents';

/** What the service knows of stored files. The first group of operations notes it in the area of the content. */
@Injectable({ providedIn: 'root' })
export class FileInfoService {
  private readonly coreHttpService = inject(CoreHttpService);

  async getAudioInfo({ id, content }: EditorContent<'AudioContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    // The area is looked up before the request is sent, so the answer reaches the area that stood
    // at `cellIndex` at the time of the call, even if the areas are rearranged meanwhile.
    page.layout.cells[cellIndex].fileInfos[id] = await this.ask('audios', content.file);
  }

  async getBoxedAudioInfo({ id, content }: EditorContent<'BoxedAudioContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    const file = content.audioContent?.file;
    if (file) page.layout.cells[cellIndex].fileInfos[id] = await this.ask('audios', file);
  }

  async getPictureInfo({ id, content }: EditorContent<'PictureContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    page.layout.cells[cellIndex].fileInfos[id] = await this.ask('pictures', content.file);
  }

  async getBoxedPictureInfo({ id, content }: EditorContent<'BoxedPictureContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    const { pictureContent, audioContent } = content;
    // Without a picture nothing is noted, not even the sound.
    if (!pictureContent) return;
    // A copy, so that adding the sound below doesn't change the object that the request gave.
    const information: BoxFileInformation = { ...(await this.ask('pictures', pictureContent.file)) };
    if (audioContent) information.audioFileInformation = await this.ask('audios', audioContent.file);
    // Noted in one go after both answers: if the one about the sound fails, nothing is written.
    // `cellIndex` is used only now, so it must still mean the same area.
    page.layout.cells[cellIndex].fileInfos[id] = information;
  }

  async getPdfInfo({ id, content }: EditorContent<'PdfContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    page.layout.cells[cellIndex].fileInfos[id] = await this.ask('pdfs', content.file);
  }

  async getHTMLInfo({ id, content }: EditorContent<'WebContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    // Web content can do without a file; then there is nothing to ask for.
    if (content.file) page.layout.cells[cellIndex].fileInfos[id] = await this.ask('htmls', content.file);
  }

  /** Also how far its conversion is, until it has ended. */
  getVideoInfo({ id, content }: EditorContent<'VideoContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    return this.noteVideo(id, content.manifestFile, page, cellIndex);
  }

  async getBoxedVideoInfo({ id, content }: EditorContent<'BoxedVideoContent'>, page: ContentPage, cellIndex: number): Promise<void> {
    if (content.videoContent) await this.noteVideo(id, content.videoContent.manifestFile, page, cellIndex);
  }

  getAudioInfoForFile(fileId: string): Observable<FileInformation> {
    return this.read('audios', fileId);
  }

  getPictureInfoByGuid(idOrAddress: string): Promise<FileInformation> {
    return this.ask('pictures', fileReference(idOrAddress));
  }

  getDocumentInfo(fileId: string): Promise<FileInformation> {
    return this.ask('documents', fileId);
  }

  /** The name to show for the sound of a task or, with an index, of one of its parts. Empty when there is none. */
  async getCurrentContentFileName(
    part: { audioContent?: AudioContentRecord | null },
    files: TaskContentFiles,
    index?: number,
    kind?: string,
  ): Promise<string> {
    const file = part.audioContent?.file;
    // A local address means nothing to the server, so it isn't asked. A failed request counts as
    // no stored sound, and the chosen files below decide.
    const stored = file && !isLocalAddress(file) ? await this.orNothing(this.read('audios', file)) : undefined;
    // Needs both halves: "Klingel" and "wav" give "Klingel.wav". If one is missing, the search
    // goes on.
    if (stored?.fileName && stored.fileExtension) return `${stored.fileName}.${stored.fileExtension}`;
    // Any kind but "category" is looked up among the answers, also a missing one.
    const ofPart =
      kind === 'category'
        ? files.categories.find(({ categoryIndex }) => categoryIndex === index)
        : files.answers.find(({ answerIndex }) => answerIndex === index);
    // A part that isn't found, or has no sound file of its own, falls back to the file of the
    // whole task.
    return (ofPart?.audioContentFile ?? files.audioContentFile)?.name ?? '';
  }

  /** A video without information, or one whose progress isn't known, is shown all the same. */
  private async noteVideo(id: string, manifest: string, page: ContentPage, cellIndex: number): Promise<void> {
    // Taken before the first request, so both results go to the same area however long the answers
    // take.
    const { fileInfos, transcodingProgresses } = page.layout.cells[cellIndex];
    const information = await this.orNothing(this.read('videos', manifest));
    if (information) fileInfos[id] = information;
    // Asked even if the information failed, since a video still in conversion may have none yet.
    const status = await this.orNothing(this.coreHttpService.get<TranscodingStatus>(`files/videos/${videoFileId(manifest)}/status`));
    // A status such as Transcoding at 40 percent is noted; a finished or unknown one writes
    // nothing.
    if (status && status.progression !== UploadState.Finished) transcodingProgresses[id] = status;
  }

  private ask(kind: Kind, fileId: string): Promise<FileInformation> {
    return firstValueFrom(this.read(kind, fileId));
  }

  private read(kind: Kind, fileId: string): Observable<FileInformation> {
    return this.coreHttpService.get(`files/information/${kind}/${fileId}`);
  }

  /**
   * An error becomes undefined, so callers check the value instead of catching.
   */
  private orNothing<Answer>(answer$: Observable<Answer>): Promise<Answer | undefined> {
    return firstValueFrom(answer$.pipe(catchError(() => of(undefined))));
  }
}
