import { Injectable, NgZone, inject } from '@angular/core';
import type Konva from 'konva';
import { EMPTY, type Observable, type Subscription, defer, finalize, firstValueFrom, shareReplay } from 'rxjs';
import { loadReadyPicture } from '../core/media/pictures/ready-picture';
import { SharedPictures } from '../core/media/pictures/shared-pictures';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import type { Size } from '../model/size';
import { fileReference, isLocalAddress } from '../model/mappers/file-reference';

/** Brings pictures and icons into shapes. */
@Injectable({ providedIn: 'root' })
export class CanvasPictures {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly sharedPictures = inject(SharedPictures);
  private readonly zone = inject(NgZone);
  /** There are few, and every box has one. */
  private readonly icons = new Map<string, Observable<HTMLImageElement>>();
  private readonly loading = new WeakMap<Konva.Image, Subscription>();

  /** @param path below the application's own address */
  icon(path: string): Observable<HTMLImageElement> {
    const address = path.replace(/^\.?\//, '');
    const icon = this.icons.get(address) ?? loadReadyPicture(address).pipe(shareReplay(1));
    this.icons.set(address, icon);
    return icon;
  }

  /**
   * What a content names as its picture: a file that is still to be stored, or a stored one. Contents also come from packages
   * of others, so no further address is asked for anything.
   */
  picture(file: string): Observable<HTMLImageElement> {
    if (isLocalAddress(file)) return loadReadyPicture(file);
    const id = fileReference(file);
    if (!id) return EMPTY;
    return this.sharedPictures.loadElement(`${this.coreHttpService.PictureUrl}/${id}`);
  }

  /** As large as its file; nothing for one that can't be read. */
  async sizeOf(file: string | null | undefined): Promise<Size | undefined> {
    const picture = await firstValueFrom(this.picture(file ?? ''), { defaultValue: undefined }).catch(() => undefined);
    return picture?.width && picture.height ? { width: picture.width, height: picture.height } : undefined;
  }

  /** A picture that has no address yet. */
  file(file: File): Observable<HTMLImageElement> {
    return defer(() => {
      const address = URL.createObjectURL(file);
      return loadReadyPicture(address).pipe(finalize(() => URL.revokeObjectURL(address)));
    });
  }

  /** Shows a picture for as long as there is the shape, or until another one is wanted there. One that can't be had never stands there. */
  show(shape: Konva.Image, picture$: Observable<HTMLImageElement>, stands: () => void = () => undefined): void {
    this.loading.get(shape)?.unsubscribe(); // on a slow line it would come back over the new one
    this.zone.runOutsideAngular(() => {
      const loading = picture$.subscribe({
        next: (picture) => {
          shape.image(picture);
          stands();
        },
        error: () => undefined,
      });
      this.loading.set(shape, loading);
      shape.on('destroy', () => loading.unsubscribe());
    });
  }
}
