/*
 * Turns the thumbnail bytes of a stored file into a `File` and keeps it under the file's guid, so
 * that later calls are answered from memory without a request.
 */
import { inject, Injectable } from '@angular/core';
import { map, type Observable, of, tap } from 'rxjs';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { storagePaths } from '../../model/media-pool/media-kind';
import type { MediaPoolFile } from '../../model/media-pool/media-pool-entry';

/** Small pictures of stored files. Each is fetched once while the media pool is open. */
@Injectable({ providedIn: 'root' })
export class MediaPoolThumbnailService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly thumbnails = new Map<string, File>();

  getThumbnail({ fileGuid, fileName, fileType }: MediaPoolFile): Observable<File> {
    const known = this.thumbnails.get(fileGuid);
    if (known) return of(known);
    // The map is filled only when the bytes have arrived, so a failed request leaves nothing
    // behind and the next call asks again.
    return this.coreHttpService.getBinary(`${storagePaths[fileType]}/${fileGuid}?thumbnail=true`).pipe(
      map((bytes) => new File([bytes], fileName, { type: bytes.type })),
      tap((thumbnail) => this.thumbnails.set(fileGuid, thumbnail)),
    );
  }

  reset(): void {
    this.thumbnails.clear();
  }
}
