import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { YouTubeContentRecord } from '../../model/mappers/records/media.record';
import type { NewContent } from '../add-menu/content-makers';
import { EditorSession } from '../editor-session';
import { ContentDialogs } from '../properties/content-dialogs';
import type { BoxedClip } from './yt-embed-dialog.component';

/** Has staff choose a clip of the video platform for the open page. */
export function makeClip(): Observable<NewContent> {
  return inject(ContentDialogs)
    .open<YouTubeContentRecord>('clip', { data: { pageMode: inject(EditorSession).pageMode() } })
    .pipe(map((content) => ({ type: 'YouTubeContent', content })));
}

/** The same for the picture of the page, with clips of any site. */
export function makeBoxedClip(): Observable<NewContent> {
  return inject(ContentDialogs)
    .open<BoxedClip>('boxedClip', { data: { pageMode: inject(EditorSession).pageMode() } })
    .pipe(map(({ webContent }) => ({ clip: webContent })));
}
