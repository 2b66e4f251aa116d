import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { AudioService } from '../../core/media/sound/audio.service';
import type { NewContent } from '../add-menu/content-makers';
import { ContentDialogs } from '../properties/content-dialogs';

/** Has staff record a video for the open page. */
export function recordVideo(asBox = false): Observable<NewContent> {
  void inject(AudioService).stopAudio(); // it would be on the recording
  return inject(ContentDialogs)
    .open<File>('videoCapture', { header: 'Video Aufnahme' })
    .pipe(map((file) => ({ file, type: 'video', asBox })));
}
