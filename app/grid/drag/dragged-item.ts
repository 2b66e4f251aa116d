import type { Observable } from 'rxjs';

/** What can be done with one kind of thing on a board. The streams give one empty value when the work is done. */
export interface DraggedItemService<Item> {
  move(item: Item, row: number, column: number): Observable<void>;
  remove(item: Item): Observable<void>;
  /** Undoes `remove`. */
  restore(item: Item): Observable<void>;
  copy(item: Item, row: number, column: number): Observable<void>;
  canBeMoved(item: Item): boolean;
  canBeRemoved(item: Item): boolean;
  dragForbiddenText(item: Item): string;
}
