import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { H5pTaskContentRecord } from '../../model/mappers/records/task.record';
import type { NewContent } from '../add-menu/content-makers';
import { ContentDialogs } from '../properties/content-dialogs';

/** Has staff make an exercise of the H5P service for the open page. */
export function makeH5pTask(): Observable<NewContent> {
  return inject(ContentDialogs)
    .open<H5pTaskContentRecord>('H5pTaskContent', {})
    .pipe(map((content) => ({ type: 'H5pTaskContent', content })));
}
