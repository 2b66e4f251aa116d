import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, of } from 'rxjs';
import type { ImageSetRecord } from '../../model/mappers/records/image-set.record';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { ImageSetTypeName } from './image-set-types';

/** The image sets that staff made, as the core service keeps them. */
@Injectable({ providedIn: 'root' })
export class ImageSetRestService {
  private readonly coreHttpService = inject(CoreHttpService);

  getAvailableSets(type: ImageSetTypeName): Observable<ImageSetRecord[]> {
    return this.coreHttpService.getAll(`image-sets/${type}`);
  }

  createImageSet(zip: Blob, type: ImageSetTypeName): Observable<ImageSetRecord> {
    return this.coreHttpService.postForm(`image-sets/${type}`, {
      file: new File([zip], 'imageset.zip', { type: 'application/octet-stream' }),
    });
  }

  updateSet(type: ImageSetTypeName, id: number, changes: { name: string }): Observable<void> {
    return this.coreHttpService.patchData(`image-sets/${type}/${id}`, changes).pipe(mapToVoid());
  }

  /** Without the recycle bin the set is gone for good. */
  deleteSet(type: ImageSetTypeName, id: number, toRecycleBin = true): Observable<void> {
    return this.coreHttpService.delete(`image-sets/${type}/${id}${toRecycleBin ? '/bin' : ''}`).pipe(mapToVoid());
  }

  /** Nothing when the set can't be had, for whatever reason. */
  loadImageSet(documentGuid: string): Observable<Blob | undefined> {
    return this.coreHttpService
      .getBlobResponse(`files/documents/${encodeURIComponent(documentGuid)}`, true)
      .pipe(catchError(() => of(undefined)));
  }
}
