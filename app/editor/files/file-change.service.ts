import { Injectable, inject } from '@angular/core';
import type Konva from 'konva';
import { type Observable, finalize } from 'rxjs';
import { CanvasPictures } from '../../canvas/canvas-pictures.service';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { refuseLockedPdf } from '../../core/media/files/open-pdf';
import type { PickedPoolFile } from '../../core/media/files/media-pool-insert.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { StoredFile } from '../../model/editor/pending-files';
import type { TranscriptionDataRecord } from '../../model/mappers/records/media.record';
import { createAudio } from '../../editing/content-kinds/audio/audio-kind';
import { kindOf } from '../../editing/content-kinds/content-kinds';
import { PoolPictures } from '../../editing/files/pool-pictures';
import { LocalFiles } from '../../editing/media/local-files';
import { noteTexts } from '../saving/page-speech';

type CanvasOf = (page: ContentPage) => CanvasEditorState | undefined;

/** Puts another file in the place of a content's own. A file that the content can't take changes nothing. */
@Injectable({ providedIn: 'root' })
export class FileChangeService {
  private readonly fileTypeService = inject(FileTypeService);
  private readonly pictureService = inject(PictureService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly canvasPictures = inject(CanvasPictures);
  private readonly localFiles = inject(LocalFiles);
  private readonly poolPictures = inject(PoolPictures);

  /**
   * Answers whether the content has taken the file; fails for a picture or a document that can't be opened.
   * @param canvasOf the page, as it is when the file can be shown
   * @param transcription from which a sound was spoken
   */
  async changeFile(
    file: File,
    content: EditorContent,
    page: ContentPage,
    canvasOf: CanvasOf = () => undefined,
    transcription?: TranscriptionDataRecord,
  ): Promise<boolean> {
    if (!this.checkFileCompat(file, content)) return false;
    if (content.type === 'PdfContent') await refuseLockedPdf(file);
    const isPicture = this.fileTypeService.checkImageFile(file.name);
    const taken = isPicture ? await this.pictureService.loadPicture(file, file.name) : file;
    this.change(taken, content, page, isPicture, transcription);
    if (isPicture) await this.loadPicture(taken, content, canvasOf(page));
    return true;
  }

  /** The same for a file of the media pool. */
  async changeFileFromMediaPool(
    picked: PickedPoolFile,
    content: EditorContent,
    page: ContentPage,
    canvasOf: CanvasOf = () => undefined,
  ): Promise<boolean> {
    if (!kindOf(content).files) return false;
    const isPicture = picked.type === 'picture';
    const taken = await this.poolPictures.take(picked);
    this.change(taken, content, page, isPicture);
    if (isPicture && taken instanceof File) await this.loadPicture(taken, content, canvasOf(page));
    else if (isPicture) this.show(this.canvasPictures.picture(picked.fileId), content, canvasOf(page));
    return true;
  }

  checkFileCompat({ name }: Pick<File, 'name'>, { type }: Pick<EditorContent, 'type'>): boolean {
    const types = this.fileTypeService;
    switch (type) {
      case 'AudioContent':
      case 'BoxedAudioContent':
        return types.checkAudioFile(name);
      case 'PictureContent':
        return types.checkImageFile(name);
      case 'VideoContent':
      case 'BoxedVideoContent':
        return types.checkVideoFile(name);
      case 'BoxedPictureContent': // may also have a sound
        return types.checkImageFile(name) || types.checkAudioFile(name);
      case 'PdfContent':
        return types.checkPdfFile(name);
      case 'WebContent':
        return types.checkHtmlFile(name);
      default:
        return false;
    }
  }

  /** Shows another picture in the shape of a content; what lies on the picture follows it. */
  async loadPicture(picture: File, content: EditorContent, canvas: CanvasEditorState | undefined): Promise<void> {
    if (!content.konvaNode || !canvas) return;
    // Also when the shape goes before it has its picture.
    await new Promise<void>((resolve) => this.show(this.canvasPictures.file(picture).pipe(finalize(resolve)), content, canvas));
  }

  /** What isn't the picture of a picture box is its sound. A sound comes with its text; the old one would be spoken in its place. */
  private change(
    file: File | StoredFile,
    content: EditorContent,
    page: ContentPage,
    isPicture: boolean,
    transcription?: TranscriptionDataRecord,
  ): void {
    const isSoundOfPicture = content.type === 'BoxedPictureContent' && !isPicture;
    if (isSoundOfPicture) content.content.audioContent ??= createAudio('');
    const { main, sound } = kindOf(content).files?.(content.content) ?? {};
    (isSoundOfPicture ? sound : main)?.refer(this.localFiles.referenceTo(file));
    const audio = content.type === 'AudioContent' ? content.content : 'audioContent' in content.content && content.content.audioContent;
    // A sound that was only cut still says the same.
    if (audio && !isPicture && audio.transcriptionData !== transcription) {
      audio.transcriptionData = transcription;
      noteTexts(page, content);
    }
    page.layout.cells[content.cellIndex].setFile(content, file, isSoundOfPicture);
  }

  private show(picture$: Observable<HTMLImageElement>, content: EditorContent, canvas: CanvasEditorState | undefined): void {
    const { konvaNode } = content;
    if (!konvaNode || !canvas) return;
    if (content.type !== 'BoxedPictureContent') {
      this.canvasPictures.show(konvaNode as Konva.Image, picture$, () => this.konvaScalingService.rescaleAll(canvas));
      return;
    }
    const [frame, icon] = (konvaNode as Konva.Group).getChildren() as [Konva.Rect, Konva.Image];
    this.canvasPictures.show(icon, picture$, () => {
      const { width, height } = icon.image() as HTMLImageElement;
      frame.height((frame.width() * height) / width);
      frame.fire('transformend');
    });
  }
}
