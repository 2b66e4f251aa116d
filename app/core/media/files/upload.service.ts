import { Injectable, inject } from '@angular/core';
import { type Observable, defer, map, of, switchMap } from 'rxjs';
import { storedFileId } from '../../../model/mappers/file-reference';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { PictureService } from '../pictures/picture.service';

/** A GIF may be animated, and an SVG has no size to be reduced. */
const UNCHANGED = ['image/gif', 'image/svg+xml'];

/** Stores single files that belong to contents. */
@Injectable({ providedIn: 'root' })
export class UploadService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly pictureService = inject(PictureService);

  /** Gives the new file's id, or nothing without a file. The pictures of contents are reduced to what a screen can show. */
  tryPostFile(kind: 'PictureContent' | 'AudioContent', file?: File): Observable<string | undefined> {
    if (!file) return of(undefined);
    return defer(() => (kind === 'PictureContent' && !UNCHANGED.includes(file.type) ? this.reduced(file) : of(file))).pipe(
      switchMap((reduced) => this.coreHttpService.postFile(kind === 'PictureContent' ? 'files/pictures' : 'files/audios', reduced)),
      map(storedFileId),
    );
  }

  private async reduced(picture: File): Promise<File> {
    const address = URL.createObjectURL(picture);
    try {
      return await this.pictureService.clampImageSize(address, picture.name);
    } finally {
      URL.revokeObjectURL(address);
    }
  }
}
