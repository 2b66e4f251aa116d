import { Injectable, computed, inject, signal } from '@angular/core';
import type Konva from 'konva';
import { firstValueFrom } from 'rxjs';
import { action } from '../../core/dialogs/action';
import type { Size } from '../../core/media/pictures/crop-area';
import { PictureService } from '../../core/media/pictures/picture.service';
import type { EditorContent } from '../../model/editor/editor-content';
import { ContentManagementService } from '../contents/content-management.service';
import { EditorSession } from '../editor-session';
import { croppedLocation, turnedLocation } from '../properties/box-places';
import { ContentDialogs } from '../properties/content-dialogs';
import { ContentFiles, type WithPicture } from '../properties/content-files';
import { getFileName } from '../properties/file-names';
import type { ImageCropData, ImageCropResult } from './crop/image-crop-dialog.component';

/** Turns and cuts the pictures of the open page, and covers parts of them. What lies on a picture stays over the same spots. */
@Injectable()
export class PictureChanges {
  private readonly session = inject(EditorSession);
  private readonly files = inject(ContentFiles);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly contentDialogs = inject(ContentDialogs);
  private readonly pictureService = inject(PictureService);

  readonly rotateLeft = this.createRotation('left');
  readonly rotateRight = this.createRotation('right');
  private readonly isTaking = signal(false);
  /** Whatever began now would still work on the old picture. */
  readonly isChanging = computed(() => this.isTaking() || this.rotateLeft.isRunning() || this.rotateRight.isRunning());

  /** Boxes beside the cut go. */
  async crop(content: WithPicture): Promise<void> {
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    const image = pictureOf(content);
    if (!page || !image) return;
    const data: ImageCropData = { image, fileName: this.nameOf(content), imageEditingService: this.pictureService };
    const cut = await this.ask<ImageCropResult>('crop', 'Bild zuschneiden', data);
    if (!cut) return;
    const frame = frameOf(content);
    if (frame) resize(frame, cut.area);
    for (const box of [...content.childrenContents]) {
      const location = croppedLocation(box.content.location, cut.oldArea, cut.area);
      if (location) Object.assign(box.content.location, location);
      else this.contentManagementService.removeContent(page, box, canvas);
    }
    await this.take(cut.file, content);
  }

  /** The picture as it is drawn, without the line that marks it. */
  async edit(content: EditorContent<'PictureContent'>): Promise<void> {
    const shape = pictureOf(content);
    if (!shape) return;
    const isMarked = shape.strokeEnabled();
    shape.strokeEnabled(false);
    const picture = (await shape.toBlob({ pixelRatio: 4 })) as Blob;
    shape.strokeEnabled(isMarked);
    const url = URL.createObjectURL(picture);
    const result = await this.ask<{ editedImage: File }>('pictureEditor', 'Bild bearbeiten', { fileName: this.nameOf(content), url });
    URL.revokeObjectURL(url);
    if (result) await this.take(result.editedImage, content);
  }

  private createRotation(direction: 'left' | 'right') {
    return action((content: WithPicture) => this.rotate(content, direction), { failure: 'Das Bild konnte nicht gedreht werden.' });
  }

  /** By a quarter. */
  private async rotate(content: WithPicture, direction: 'left' | 'right'): Promise<void> {
    const page = this.session.currentContentPage();
    if (!page) return;
    const pending = page.layout.cells[content.cellIndex].newFiles[content.id]?.file;
    const stored = content.type === 'PictureContent' ? content.content.file : content.content.pictureContent?.file;
    const turn = direction === 'right' ? 'turnPictureClockwise' : 'turnPictureCounterClockwise';
    const turned = await this.pictureService[turn](pending ? URL.createObjectURL(pending) : (stored ?? ''), this.nameOf(content));
    const frame = frameOf(content);
    if (frame) resize(frame, { width: frame.height(), height: frame.width() });
    for (const box of content.childrenContents) Object.assign(box.content.location, turnedLocation(box.content.location, direction));
    await this.take(turned, content);
  }

  private async take(file: File, content: WithPicture): Promise<void> {
    this.isTaking.set(true);
    await this.files.onFileChanged(file, content).finally(() => this.isTaking.set(false));
  }

  private ask<Result>(dialog: 'crop' | 'pictureEditor', header: string, data: unknown): Promise<Result | undefined> {
    return firstValueFrom<Result, undefined>(this.contentDialogs.open<Result>(dialog, { header, data }), { defaultValue: undefined });
  }

  /** What is known of stored files may still be on its way. */
  private nameOf(content: WithPicture): string {
    const page = this.session.currentContentPage();
    return (page && getFileName(page, content)) || 'picture.png';
  }
}

/** The shape that shows the picture, once that is loaded. */
function pictureOf(content: WithPicture): Konva.Image | undefined {
  const shape = content.type === 'BoxedPictureContent' ? partsOf(content)[1] : (content.konvaNode as Konva.Image | undefined);
  return shape?.image() ? shape : undefined;
}

function frameOf(content: WithPicture): Konva.Rect | undefined {
  return content.type === 'BoxedPictureContent' ? partsOf(content)[0] : undefined;
}

function partsOf({ konvaNode }: EditorContent): [Konva.Rect?, Konva.Image?] {
  return ((konvaNode as Konva.Group | undefined)?.getChildren() ?? []) as [Konva.Rect?, Konva.Image?];
}

/** What belongs to the frame follows it. */
function resize(frame: Konva.Rect, { width, height }: Size): void {
  frame.size({ width, height });
  frame.fire('transformend');
}
