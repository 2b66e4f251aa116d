import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import type Konva from 'konva';
import { action } from '../../../core/dialogs/action';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { PictureService } from '../../../core/media/pictures/picture.service';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import { type CropArea, scaled, wholePicture } from './crop-area';
import { ImageCropComponent } from './image-crop.component';

export interface ImageCropData {
  /** As the picture stands on the canvas; its size is the unit of the answer. */
  image: Konva.Image;
  /** Of the cropped picture. */
  fileName: string;
  imageEditingService: Pick<PictureService, 'cropShownPicture'>;
}

export interface ImageCropResult {
  file: File;
  /** The whole picture. */
  oldArea: CropArea;
  /** What was kept of it. */
  area: CropArea;
}

/** Cuts a part out of a picture. */
@Component({
  selector: 'frontend-image-crop-dialog',
  imports: [DialogFrameComponent, ImageCropComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Zuschneiden" [action]="crop">
      <!-- What somebody has chosen stays when the screen is turned. -->
      <frontend-image-crop [autoSizeCropArea]="false" [source]="image" [style.--ratio]="ratio" [(cropArea)]="area" />
    </frontend-dialog-frame>
  `,
  styles: `
    frontend-image-crop {
      width: min(90vw - 2 * var(--space-4), 70dvh * var(--ratio));
      aspect-ratio: var(--ratio);
      margin: 0 auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageCropDialogComponent {
  private readonly dialog = injectDialog<ImageCropData, ImageCropResult>('Data required for Cropping');

  /** As large as it was: the shape of a box gets another size when the screen is turned. */
  protected readonly image = this.dialog.data.image.clone();
  protected readonly ratio = this.image.height() ? this.image.width() / this.image.height() : 1;
  protected readonly area = signal(wholePicture(this.image.size()));

  protected readonly crop = action(() => this.cut(), {
    failure: 'Das Bild konnte nicht zugeschnitten werden.',
    done: (file) => this.dialog.close({ file, oldArea: wholePicture(this.image.size()), area: this.area() }),
  });

  /** A box shows its picture in another size than the file has. */
  private cut(): Promise<File> {
    const { fileName, imageEditingService } = this.dialog.data;
    const picture = this.image.image() as HTMLImageElement;
    const area = scaled(this.area(), picture.naturalWidth / this.image.width(), picture.naturalHeight / this.image.height());
    return imageEditingService.cropShownPicture(picture, fileName, area);
  }
}
