import type { ResourceRef } from '@angular/core';
import { type Observable, catchError, of, throwError } from 'rxjs';
import { changingResource } from '../../core/platform/changing-resource';

/**
 * A list that is loaded anew while people read it. When that fails, they go on with what they had; only the first failure
 * shows.
 * @param isWanted it is loaded as soon as this says true
 */
export function lastingList<T>(read: () => Observable<readonly T[]>, isWanted = () => true): ResourceRef<readonly T[] | undefined> {
  const list: ResourceRef<readonly T[] | undefined> = changingResource({
    params: () => isWanted() || undefined,
    stream: () => read().pipe(catchError((error: unknown) => (list.hasValue() ? of(list.value()) : throwError(() => error)))),
  });
  return list;
}
