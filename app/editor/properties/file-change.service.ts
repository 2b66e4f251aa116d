/*
 * Puts a new file into a content that already stands on a page. The two public methods differ in
 * where the file comes from, the device or the media pool; both work out a reference and whether
 * the file is the sound of a picture box, and leave the rest to `change`. That writes the
 * reference into the content, hands the file to the cell and, unless it is such a sound, has the
 * content drawn anew.
 */
import { Injectable, inject } from '@angular/core';
import { KonvaService } from '../../canvas/konva.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage, EditorCell } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { StoredFile } from '../../model/editor/pending-files';
import { createAudio } from '../content-kinds/audio/audio-kind';
import { LocalFiles } from '../files/local-files';

/** Gives a content another file. */
@Injectable({ providedIn: 'root' })
export class FileChangeService {
  private readonly konvaService = inject(KonvaService);
  private readonly localFiles = inject(LocalFiles);

  async changeFile(file: File, content: EditorContent, page: ContentPage, cellIndex: number, canvas?: CanvasEditorState): Promise<boolean> {
    // A picture box can hold a picture and a sound, so the type of the file decides which of them
    // is replaced: 'audio/mpeg' gives true, 'image/png' false. An AudioContent gets false as well,
    // since its one file needs no telling apart.
    const isSound = content.type === 'BoxedPictureContent' && file.type.startsWith('audio');
    return this.change(this.localFiles.addressOf(file), file, content, page.layout.cells[cellIndex], page, canvas, isSound);
  }

  async changeFileFromMediaPool(
    fileId: string,
    filename: string,
    content: EditorContent,
    cell: EditorCell,
    canvas: CanvasEditorState | undefined,
    page: ContentPage,
    kind: string,
  ): Promise<boolean> {
    const isSound = content.type === 'BoxedPictureContent' && kind === 'Audio';
    return this.change(fileId, { fileId, filename }, content, cell, page, canvas, isSound);
  }

  private change(
    reference: string,
    file: File | StoredFile,
    content: EditorContent,
    cell: EditorCell,
    page: ContentPage,
    canvas: CanvasEditorState | undefined,
    isSound: boolean,
  ): boolean {
    switch (content.type) {
      case 'PictureContent':
      case 'PdfContent':
      case 'AudioContent':
        content.content.file = reference;
        break;
      case 'VideoContent':
        content.content.manifestFile = reference;
        break;
      case 'BoxedAudioContent':
        (content.content.audioContent ??= createAudio('')).file = reference;
        break;
      case 'BoxedVideoContent':
        if (content.content.videoContent) content.content.videoContent.manifestFile = reference;
        break;
      case 'BoxedPictureContent':
        if (isSound) (content.content.audioContent ??= createAudio('')).file = reference;
        else if (content.content.pictureContent) content.content.pictureContent.file = reference;
        break;
      default:
        // Nothing has been touched yet for such a kind: cell and canvas stay as they were, and
        // false tells the caller so.
        return false;
    }
    cell.setFile(content, file, isSound);
    // A sound leaves the look of its picture box alone, so the node can stay. Otherwise the old
    // node goes before the content is added again; without a canvas, just the data changes.
    if (canvas && !isSound) {
      content.konvaNode?.destroy();
      this.konvaService.addContentToKonva(canvas, content, page);
    }
    return true;
  }
}
