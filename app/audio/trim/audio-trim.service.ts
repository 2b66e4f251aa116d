/*
 * Posts a sound and the two ends of a selection as a form, and wraps the blob that comes back in a
 * file with an MP3 name. The naming functions are also handed on as fields, for users of the
 * service.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { type TrimSelection, buildTrimmedFileName, toMp3FileName } from './trim-selection';

/** Has sounds cut. */
@Injectable({ providedIn: 'root' })
export class AudioTrimService {
  private readonly coreHttpService = inject(CoreHttpService);

  readonly buildTrimmedFileName = buildTrimmedFileName;
  readonly toMp3FileName = toMp3FileName;

  trim(audio: Blob, fileName: string, { startMs, endMs }: TrimSelection): Observable<File> {
    const form = new FormData();
    form.append('audio', audio, fileName);
    // Both ends are rounded on their own, so 1234.6 becomes "1235" and 2000 stays as it is.
    form.append('StartMs', String(Math.round(startMs)));
    form.append('EndMs', String(Math.round(endMs)));
    return this.coreHttpService
      .postDataWithBlobResponse('convert/from/audio/to/trimmed', form)
      .pipe(map((trimmed) => new File([trimmed], toMp3FileName(fileName), { type: 'audio/mpeg' })));
  }
}
