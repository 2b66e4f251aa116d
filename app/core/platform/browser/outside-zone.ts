import type { NgZone } from '@angular/core';
import { type MonoTypeOperatorFunction, Observable } from 'rxjs';

/** Timers and events of the source neither have the whole page checked nor count as work that is still to be done. */
export function outsideZone<T>(zone: NgZone): MonoTypeOperatorFunction<T> {
  return (source) => new Observable((subscriber) => zone.runOutsideAngular(() => source.subscribe(subscriber)));
}
