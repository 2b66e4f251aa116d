import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { ListContentRecord } from '../../model/mappers/records/media.record';
import type { NewContent } from './content-makers';
import { ContentDialogs } from '../properties/content-dialogs';

/** Has staff pick a sign-in list for the open page. */
export function makeList(): Observable<NewContent> {
  return inject(ContentDialogs)
    .open<ListContentRecord>('ListContent', {})
    .pipe(map((content) => ({ type: 'ListContent', content })));
}
