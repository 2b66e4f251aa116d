/*
 * Maps favourites, each a name for a board. Missing fields become 0 or empty text, and a request
 * carries just gridId and name, so it can be built before an id exists.
 */
import { Favorite } from '../favorites/favorite';
import { type Incomplete, given } from './reading';
import type { FavoriteRecord, FavoriteRequest } from './records/favorite.record';

export function fromFavoriteDto(record: Incomplete<FavoriteRecord>): Favorite {
  return new Favorite(
    given(record.id, 0, 'id of a favourite'),
    given(record.name, '', 'name of a favourite'),
    given(record.gridId, 0, 'board of a favourite'),
  );
}

export function toFavoriteRequest({ gridId, name }: Pick<Favorite, 'gridId' | 'name'>): FavoriteRequest {
  return { gridId, name };
}
