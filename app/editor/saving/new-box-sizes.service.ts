import { Injectable, inject } from '@angular/core';
import { CanvasPictures } from '../../canvas/canvas-pictures.service';
import { locationOfNewPicture } from '../../canvas/geometry/content-fitting';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';

/** Percent of the picture below, for one that can't be read. */
const usual = { width: 30, height: 30 };

/**
 * The canvas gives a new picture box its size when it draws it. Whoever has turned to another page before that, or saves at
 * once, has boxes without one, and nobody would see them.
 */
@Injectable({ providedIn: 'root' })
export class NewBoxSizes {
  private readonly canvasPictures = inject(CanvasPictures);

  async complete(pages: readonly ContentPage[]): Promise<void> {
    const contents = pages.flatMap(({ layout }) => layout.cells.flatMap((cell) => cell.contents));
    const boxes = contents.filter(
      (content): content is EditorContent<'BoxedPictureContent'> =>
        content.type === 'BoxedPictureContent' && content.content.location.width === -1,
    );
    await Promise.all(boxes.map((box) => this.measure(box)));
  }

  private async measure({ content, parentContent }: EditorContent<'BoxedPictureContent'>): Promise<void> {
    const files = [parentContent?.content.file, content.pictureContent?.file];
    const [below, picture] = await Promise.all(files.map((file) => this.canvasPictures.sizeOf(file)));
    Object.assign(content.location, below && picture ? locationOfNewPicture(below, picture, 0, content.location) : usual);
  }
}
