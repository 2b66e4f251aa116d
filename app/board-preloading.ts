import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, type Observable, catchError, switchMap, timer } from 'rxjs';

/** By then the first screen has its pictures (milliseconds after it was opened). */
const PAUSE = 1000;

/** Loads what a touch on a tile may open next, boards and pages, so that the first touch is as quick as the second. */
@Injectable({ providedIn: 'root' })
export class BoardPreloading implements PreloadingStrategy {
  preload({ path }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!path?.startsWith('menu')) return EMPTY;
    return timer(PAUSE).pipe(
      switchMap(load),
      // Whoever really opens the screen learns of the error.
      catchError(() => EMPTY),
    );
  }
}
