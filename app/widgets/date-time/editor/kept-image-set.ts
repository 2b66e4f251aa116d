import { type Type, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, of } from 'rxjs';
import { type ImageSetLoader, imageSetOptions } from '../../image-sets/image-set-loader';

/**
 * The image set with which a changed widget is stored: its own, or the first default set where that has been deleted. As
 * long as nobody knows which sets there are, it keeps its own.
 */
export function keptImageSet(service: Type<ImageSetLoader>): (stored: string) => string {
  const loader = inject(service);
  const sets = toSignal(loader.getAvailableSets().pipe(catchError(() => of(undefined))));
  return (stored) => {
    const known = sets();
    return !known || imageSetOptions(loader, known).some(({ value }) => value === stored) ? stored : loader.defaultSets[0].value;
  };
}
