import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { FileInformation } from '../../../model/board/file-information';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** What the service knows of stored files. */
@Injectable({ providedIn: 'root' })
export class FileInfoService {
  private readonly coreHttpService = inject(CoreHttpService);

  getDocumentInfo(fileId: string): Promise<FileInformation> {
    return firstValueFrom(this.coreHttpService.get(`files/information/documents/${fileId}`));
  }
}
