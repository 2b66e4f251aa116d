import type { Observable } from 'rxjs';
import { IdCache } from './id-cache';

/** Like `IdCache`, for answers that belong to a record of parameters. The order of its properties counts. */
export class KeyCache<K, T> {
  private readonly answers: IdCache<T>;

  /**
   * @param cacheTime seconds an answer is kept
   * @param expired is given each answer whose time is over, to free what it holds
   */
  constructor(cacheTime = 1, expired?: (answer: T) => void) {
    this.answers = new IdCache<T>(cacheTime, expired);
  }

  getByKey(key: K, source: Observable<T>): Observable<T> {
    return this.answers.getById(JSON.stringify(key), source);
  }

  invalidate(key: K): void {
    this.answers.invalidate(JSON.stringify(key));
  }
}
