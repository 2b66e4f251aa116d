import type { Observable } from 'rxjs';
import { IdCache } from './id-cache';

/** Like `IdCache`, for a single value. */
export class ValueCache<T> {
  private readonly slot: IdCache<T>;

  /** @param cacheTime seconds the value is kept */
  constructor(cacheTime = 20) {
    this.slot = new IdCache<T>(cacheTime);
  }

  get(source: Observable<T>): Observable<T> {
    return this.slot.getById('value', source);
  }

  invalidate(): void {
    this.slot.invalidate();
  }
}
