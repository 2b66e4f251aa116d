import { type Signal, type Type, computed, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { retry, switchMap } from 'rxjs';
import type { ImageSet } from './image-set';
import type { ImageSetLoader } from './image-set-loader';

/** Milliseconds. */
const RETRY_AFTER = 60_000;

/** The pictures that a widget's settings name; absent until all have come, and kept for as long as the widget is shown. */
export function shownImageSet(service: Type<ImageSetLoader>, settings: Signal<{ imageSet: string }>): Signal<ImageSet | undefined> {
  const loader = inject(service);
  const id = computed(() => settings().imageSet);
  // Until there are any their places stay empty, and the page goes on.
  return toSignal(toObservable(id).pipe(switchMap((set) => loader.loadImageset(set).pipe(retry({ delay: RETRY_AFTER })))));
}
