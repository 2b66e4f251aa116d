import { inject, Injector, type Type } from '@angular/core';
import { defer, map, type Observable, ReplaySubject, share } from 'rxjs';

/**
 * An application-wide service whose code is loaded on first use:
 * `lazyInstance(() => import('./x.service').then((m) => m.XService))`.
 * Call it where `inject()` may be called. A failed load is tried again by the next subscriber.
 */
export function lazyInstance<T>(loader: () => Promise<Type<T>>): Observable<T> {
  const injector = inject(Injector);
  return defer(loader).pipe(
    map((service) => injector.get(service)),
    share({ connector: () => new ReplaySubject<T>(1), resetOnComplete: false, resetOnRefCountZero: false }),
  );
}
