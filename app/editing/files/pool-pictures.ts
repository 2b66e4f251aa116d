import { Injectable, inject } from '@angular/core';
import { CanvasPictures } from '../../canvas/canvas-pictures.service';
import type { PickedPoolFile } from '../../core/media/files/media-pool-insert.service';
import { PictureService, SCREEN_SIZE } from '../../core/media/pictures/picture.service';
import type { StoredFile } from '../../model/editor/pending-files';

/** The media pool keeps pictures as they came from the camera; viewers would wait for them, or see nothing. */
@Injectable({ providedIn: 'root' })
export class PoolPictures {
  private readonly canvasPictures = inject(CanvasPictures);
  private readonly pictureService = inject(PictureService);

  /**
   * What a content gets for a file of the media pool: a copy, or a new file in place of a picture that is larger than any
   * screen or that browsers can't show. Fails for a picture that can't be opened.
   */
  async take({ fileId, filename, type }: PickedPoolFile): Promise<File | StoredFile> {
    const copy = { fileId, filename };
    if (type !== 'picture') return copy;
    const size = /\.heic$/i.test(filename) ? undefined : await this.canvasPictures.sizeOf(fileId);
    const isReady = size && Math.max(size.width, size.height) <= SCREEN_SIZE;
    return isReady ? copy : this.pictureService.loadPicture(fileId, filename);
  }
}
