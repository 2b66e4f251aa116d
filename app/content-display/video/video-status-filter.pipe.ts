import { Pipe, type PipeTransform } from '@angular/core';
import { type Observable, distinctUntilChanged, filter, map } from 'rxjs';
import type { VideoStatus } from '../../audio/video.service';

/** Where the video with this manifest stands, in whole seconds. */
@Pipe({ name: 'videoStatusFilter' })
export class VideoStatusFilterPipe implements PipeTransform {
  transform(status$: Observable<VideoStatus>, manifestUrl: string): Observable<{ duration: number; currentTime: number }> {
    return status$.pipe(
      filter((status) => status.manifestUrl === manifestUrl),
      map(({ duration, currentTime }) => ({ duration: Math.floor(duration), currentTime: Math.floor(currentTime) })),
      // The page is drawn anew only when the clock has moved.
      distinctUntilChanged((a, b) => a.duration === b.duration && a.currentTime === b.currentTime),
    );
  }
}
