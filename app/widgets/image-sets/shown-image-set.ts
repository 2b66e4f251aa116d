import { type Signal, type Type, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, catchError, switchMap } from 'rxjs';
import type { ImageSet } from './image-set';
import type { ImageSetLoader } from './image-set-loader';

/**
 * The pictures of a widget, absent until all have come; kept for as long as the widget is shown.
 * @param id as stored in the widget's settings
 */
export function shownImageSet(service: Type<ImageSetLoader>, id: Signal<string>): Signal<ImageSet | undefined> {
  const loader = inject(service);
  // Without any pictures their places stay empty, and the page goes on.
  return toSignal(toObservable(id).pipe(switchMap((set) => loader.loadImageset(set).pipe(catchError(() => EMPTY)))));
}
