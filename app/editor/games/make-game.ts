/*
 * Opens the dialog for game contents with an empty record and labels its result as new content;
 * inject requires a call within an injection context.
 */
import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { GameContentRecord } from '../../model/mappers/records/media.record';
import type { NewContent } from '../add-menu/content-makers';
import { ContentDialogs } from '../properties/content-dialogs';

/** Has staff choose a game for the open page. */
export function makeGame(): Observable<NewContent> {
  return inject(ContentDialogs)
    .open<GameContentRecord>('GameContent', {})
    .pipe(map((content) => ({ type: 'GameContent', content })));
}
