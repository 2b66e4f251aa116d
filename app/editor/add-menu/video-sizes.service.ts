/*
 * Finds the measurements of a video, either by having the browser read the metadata of a chosen
 * file or by asking the video service about a stored one. Both ways end in createVideoSize, which
 * fills in what is missing.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { VideoService } from '../../audio/video.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { VideoSize } from '../contents/konva-data.service';
import { createVideoSize, readVideoSize } from './video-size';

/** Boxes take the shape of their video. One that doesn't tell its size has the usual one. */
@Injectable({ providedIn: 'root' })
export class VideoSizes {
  private readonly videoService = inject(VideoService);
  private readonly coreHttpService = inject(CoreHttpService);

  async ofFile(file: File): Promise<VideoSize> {
    const address = URL.createObjectURL(file);
    try {
      // Without the await, the address would be revoked before the browser has read the metadata.
      return await readVideoSize(address);
    } finally {
      URL.revokeObjectURL(address);
    }
  }

  ofStored(fileId: string): Promise<VideoSize> {
    const information$ = this.videoService.getVideoInformationByManifestUrl(`${this.coreHttpService.VideoUrl}/${fileId}`);
    // A failed request counts as 0 by 0, which becomes 35.5555 by 20.
    return firstValueFrom(
      information$.pipe(
        map(({ width, height }) => createVideoSize(width, height)),
        catchError(() => of(createVideoSize(0, 0))),
      ),
    );
  }
}
