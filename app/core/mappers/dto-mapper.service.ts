import { Injectable } from '@angular/core';
import type { Favorite } from '../../model/favorites/favorite';

/** Only the signatures so far. */
@Injectable({ providedIn: 'root' })
export class DtoMapperService {
  fromFavorite({ gridId, name }: Favorite): unknown {
    return { gridId, name };
  }
}
