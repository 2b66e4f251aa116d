import { Injectable } from '@angular/core';
import { type Observable, of } from 'rxjs';
import type { Place } from '../../core/boards/empty-places';
import type { DraggedItemService } from './dragged-item';

/** An empty place gives way to everything: where the panels are tells where the empty places are. */
@Injectable({ providedIn: 'root' })
export class DraggedEmptyService implements DraggedItemService<Place> {
  move(): Observable<void> {
    return of(undefined);
  }

  remove(): Observable<void> {
    return of(undefined);
  }

  restore(): Observable<void> {
    return of(undefined);
  }

  copy(): Observable<void> {
    return of(undefined);
  }

  canBeMoved(): boolean {
    return true;
  }

  canBeRemoved(): boolean {
    return true;
  }

  dragForbiddenText(): string {
    return '';
  }
}
