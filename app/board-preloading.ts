import { Injectable, inject } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, type Observable, catchError, switchMap } from 'rxjs';
import { Leisure } from './core/platform/browser/leisure';

/** Loads what a touch on a tile may open next, boards and pages, so that the first touch is as quick as the second. */
@Injectable({ providedIn: 'root' })
export class BoardPreloading implements PreloadingStrategy {
  private readonly leisure = inject(Leisure);

  preload({ path }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!path?.startsWith('menu')) return EMPTY;
    return this.leisure.begins$.pipe(
      switchMap(load),
      // Whoever really opens the screen learns of the error.
      catchError(() => EMPTY),
    );
  }
}
