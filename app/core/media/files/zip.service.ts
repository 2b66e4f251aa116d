import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';

@Injectable({ providedIn: 'root' })
export class ZipService {
  private readonly coreHttpService = inject(CoreHttpService);

  /** The core service packs the files, in this order; the caller saves the answer under the same name. */
  zipFiles(files: readonly File[], fileName: string): Observable<Blob> {
    const path = `files/zips/compress?filename=${encodeURIComponent(fileName)}`;
    return this.coreHttpService.postFilesWithBlobResponse(path, files);
  }
}
