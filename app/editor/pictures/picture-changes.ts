/*
 * Turns, cuts and covers the picture of a content and moves the boxes on it along. The three ways
 * differ in how they get the new file, from the picture service or from a dialog, and meet in
 * take, which hands it to ContentFiles and says whether it was accepted. Page and sizes are
 * gathered before the first wait, because somebody may turn the page meanwhile. The shapes drawn
 * by Konva are read for sizes, while the places of the boxes are kept in percent of their picture.
 */
import { Injectable, inject, signal } from '@angular/core';
import type Konva from 'konva';
import { firstValueFrom } from 'rxjs';
import { withinPicture } from '../../canvas/geometry/content-fitting';
import { KonvaScalingService, drawnRectangle } from '../../canvas/konva-scaling.service';
import { action } from '../../core/dialogs/action';
import { PictureService } from '../../core/media/pictures/picture.service';
import type { EditorContent } from '../../model/editor/editor-content';
import type { Size } from '../../model/size';
import { ContentManagementService } from '../contents/content-management.service';
import { EditorSession } from '../editor-session';
import { croppedLocation, turnedLocation } from '../properties/box-places';
import { ContentDialogs } from '../properties/content-dialogs';
import { ContentFiles, type WithPicture } from '../properties/content-files';
import { getFileName } from '../properties/file-names';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { scaled } from './crop/crop-area';
import type { ImageCropData, ImageCropResult } from './crop/image-crop-dialog.component';
import { ToastService } from '../../core/dialogs/toast/toast.service';

/** Turns and cuts the pictures of the open page, and covers parts of them. What lies on a picture stays over the same spots. */
@Injectable()
export class PictureChanges {
  private readonly session = inject(EditorSession);
  private readonly files = inject(ContentFiles);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly contentDialogs = inject(ContentDialogs);
  private readonly pictureService = inject(PictureService);
  private readonly toastService = inject(ToastService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly work = inject(WorkUnderWay);

  /**
   * One action for each direction, so that the spinner shows on the button that was pressed.
   */
  readonly rotateLeft = this.createRotation('left');
  readonly rotateRight = this.createRotation('right');
  /** Covers parts of a picture. */
  readonly edit = action((content: EditorContent<'PictureContent'>) => this.cover(content), {
    failure: 'Das Bild konnte nicht geöffnet werden.',
  });
  /**
   * True while take hands a file over. Cropping is no action with a running state of its own, so
   * this flag is what blocks the buttons at its end.
   */
  private readonly isTaking = signal(false);

  /** Whatever began now would still work on the old picture. */
  isChanging(content: WithPicture): boolean {
    // Work under way is asked for this content alone. The other checks hold for whichever picture
    // is being changed through this service.
    return (
      this.isTaking() || this.work.isFor(content) || [this.edit, this.rotateLeft, this.rotateRight].some(({ isRunning }) => isRunning())
    );
  }

  /** Boxes beside the cut go. */
  async crop(content: WithPicture): Promise<void> {
    // Both are read before the dialog opens, so that boxes are later removed from the page on
    // which the cut began.
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    const image = pictureOf(content);
    if (!page || !image) return;
    const data: ImageCropData = { image, fileName: this.nameOf(content), imageEditingService: this.pictureService };
    const cut = await this.ask<ImageCropResult>('crop', 'Bild zuschneiden', data);
    if (!cut) return;
    // Only boxed pictures have a frame. With a frame 100 wide and an old picture 200 wide, the
    // factor is 0.5, which brings the cut from the dialog's pixels to those of the canvas.
    const frame = frameOf(content);
    // In proportion: the canvas may have another size by now.
    if (frame) resize(frame, scaled(cut.area, frame.width() / cut.oldArea.width, frame.height() / cut.oldArea.height));
    // The loop runs over a copy, so that removing a box can't make it skip the next one. On a
    // picture 200 wide, cut from 50 with a width of 100, a box at 50 % with a width of 20 %
    // reaches from 100 to 140. It then lies at 50 % of the cut and is 40 % wide.
    for (const box of [...content.childrenContents]) {
      const location = croppedLocation(box.content.location, cut.oldArea, cut.area);
      if (location) Object.assign(box.content.location, location);
      else this.contentManagementService.removeContent(page, box, canvas);
    }
    await this.take(cut.file, content);
  }

  /** In its own size, however small the canvas shows it. */
  private async cover(content: EditorContent<'PictureContent'>): Promise<void> {
    const image = pictureOf(content)?.image() as HTMLImageElement | undefined;
    if (!image) return;
    const whole = { x: 0, y: 0, width: image.naturalWidth, height: image.naturalHeight };
    const picture = await this.work.whileOpen(this.pictureService.cropShownPicture(image, this.nameOf(content), whole));
    const url = URL.createObjectURL(picture);
    const result = await this.ask<{ editedImage: File }>('pictureEditor', 'Bild bearbeiten', { fileName: this.nameOf(content), url });
    // The browser keeps the picture in memory until its URL is revoked. The dialog has ended by
    // now and needs it no longer.
    URL.revokeObjectURL(url);
    if (!result || !(await this.take(result.editedImage, content))) return;
    // What was cut out before has a file of its own.
    if (content.childrenContents.some(({ type }) => type === 'BoxedPictureContent')) {
      const detail = 'Ausgeschnittene Bilderboxen zeigen noch das alte Bild. Bitte löschen Sie diese und schneiden Sie sie neu aus.';
      this.toastService.warn('Bilderboxen sind nicht verdeckt', detail, 20_000);
    }
  }

  private createRotation(direction: 'left' | 'right') {
    return action((content: WithPicture) => this.rotate(content, direction), { failure: 'Das Bild konnte nicht gedreht werden.' });
  }

  /** By a quarter. The picture belongs to its page, also when somebody turns to another one meanwhile. */
  private async rotate(content: WithPicture, direction: 'left' | 'right'): Promise<void> {
    const page = this.session.pageOf(content);
    if (!page) return;
    // A file chosen since the last saving is found here and goes before the stored one, or the
    // turn would start from an outdated picture.
    const file = page.layout.cells[content.cellIndex].newFiles[content.id]?.file;
    const stored = content.type === 'PictureContent' ? content.content.file : content.content.pictureContent?.file;
    const turn = direction === 'right' ? 'turnPictureClockwise' : 'turnPictureCounterClockwise';
    // Measured before the turn, since it needs the old place of the box and the picture below as
    // it is drawn now.
    const turnedBox = content.type === 'BoxedPictureContent' && turnedFrame(content);
    await this.work.run({ text: 'Das Bild wird gedreht ...', page, content }, async () => {
      const turned = await this.work.whileOpen(this.pictureService[turn](file ?? stored ?? '', this.nameOf(content)));
      // Worked out here but written only after the new file was accepted, so a refusal leaves the
      // boxes where they were. Turned right, a box at x 10, y 20, 30 wide and 40 high comes to x
      // 40, y 10, 40 wide and 30 high.
      const places = content.childrenContents.map((box) => [box.content.location, turnedLocation(box.content.location, direction)]);
      if (!(await this.take(turned, content))) return;
      for (const [before, now] of places) Object.assign(before, now);
      if (content.type === 'PictureContent') await this.files.fitPhotos(content, page);
      else if (turnedBox) Object.assign(content.content.location, withinPicture({ ...content.content.location, ...turnedBox }));
      // Looked up only now: the page may no longer be on a canvas, and then there is nothing to
      // rescale.
      const canvas = this.session.canvasOf(page);
      if (canvas) this.konvaScalingService.rescaleAll(canvas);
      this.session.contentUpdate$.next();
    });
  }

  private async take(file: File, content: WithPicture): Promise<boolean> {
    this.isTaking.set(true);
    // The flag falls after a failure too, or the buttons would stay blocked.
    return this.files.onFileChanged(file, content).finally(() => this.isTaking.set(false));
  }

  private ask<Result>(dialog: 'crop' | 'pictureEditor', header: string, data: unknown): Promise<Result | undefined> {
    // A dialog closed without a result emits nothing, for which firstValueFrom would throw. The
    // default turns that into undefined, and the callers stop there.
    return firstValueFrom<Result, undefined>(this.contentDialogs.open<Result>(dialog, { header, data }), { defaultValue: undefined });
  }

  /** What is known of stored files may still be on its way. */
  private nameOf(content: WithPicture): string {
    const page = this.session.pageOf(content);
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
  // The order of the children counts: the frame comes first, the picture second. Before the box is
  // drawn both are missing.
  return ((konvaNode as Konva.Group | undefined)?.getChildren() ?? []) as [Konva.Rect?, Konva.Image?];
}

/** As wide as it was high, in percent of the picture below. */
function turnedFrame({ parentContent, content: { location } }: EditorContent<'BoxedPictureContent'>): Size | undefined {
  const below = parentContent?.konvaNode && drawnRectangle(parentContent.konvaNode);
  // Without a drawn picture below, or with one of no size, the division would give no usable
  // number. The box then keeps its place.
  if (!below?.width || !below.height) return undefined;
  const proportions = below.width / below.height;
  // On a picture of 200 by 100, a box of 20 % by 30 % measures 40 by 30 pixels. Turned, it gets 15
  // % by 40 %, which is 30 by 40 pixels.
  return { width: location.height / proportions, height: location.width * proportions };
}

/** What belongs to the frame follows it. */
function resize(frame: Konva.Rect, { width, height }: Size): void {
  frame.size({ width, height });
  // Setting a size from code doesn't fire this event by itself, as a transformer does when
  // somebody drags. Listeners on the frame would miss the change.
  frame.fire('transformend');
}
