import type { ResourceRef } from '@angular/core';
import { type RxResourceOptions, rxResource } from '@angular/core/rxjs-interop';
import { Subject, startWith, switchMap } from 'rxjs';

/**
 * For what people change while they look at it. Angular's own `reload()` does nothing while an answer is on its way, and that
 * may have been read before the latest change; here it is asked for anew.
 */
export function changingResource<T, Params>(options: RxResourceOptions<T, Params>): ResourceRef<T | undefined> {
  const changes = new Subject<void>();
  const resource = rxResource({
    ...options,
    stream: (params) =>
      changes.pipe(
        startWith(undefined),
        switchMap(() => options.stream(params)),
      ),
  });
  const reload = resource.reload.bind(resource);
  return Object.assign(resource, {
    reload: () => {
      const hasBegun = reload();
      if (!hasBegun) changes.next();
      return hasBegun;
    },
  });
}
