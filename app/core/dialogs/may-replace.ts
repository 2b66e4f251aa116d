import { type Observable, catchError, defaultIfEmpty, map, of, switchMap } from 'rxjs';
import { deepEqual } from '../platform/deep-equal';
import type { Dialogs } from './dialogs';

/**
 * Before something that took work is replaced as a whole: asks when somebody else has changed it since it was read. Ends
 * without a value when it shall stay.
 * @param stored$ reads it anew
 * @param known as it was read before; absent: there was none
 * @param own what has been sent from here since, and what shall be sent now: the answer to a save may have been lost
 */
export function mayReplace<T>(dialogs: Dialogs, stored$: Observable<T>, known: T | undefined, own: readonly T[] = []): Observable<true> {
  return stored$.pipe(
    defaultIfEmpty(undefined),
    switchMap((stored) => {
      if (deepEqual(stored ?? undefined, known) || own.some((sent) => isStoredAs(sent, stored))) return of(true as const);
      return dialogs
        .confirm({
          caption: 'Inzwischen geändert',
          description: 'Jemand anderes hat hier inzwischen etwas geändert. Soll Ihre Fassung die andere ersetzen?',
          acceptLabel: 'Ersetzen',
          rejectLabel: 'Abbrechen',
        })
        .pipe(map(() => true as const));
    }),
  );
}

/**
 * What the service has after a save: it may have rounded, trimmed or cleaned what it got, which is nobody's change.
 * @param stored$ reads it anew; where it can't be had, it counts as it was sent
 */
export function asStored<T>(stored$: Observable<T | undefined>, sent: T): Observable<T> {
  return stored$.pipe(
    defaultIfEmpty(undefined),
    map((stored) => stored ?? sent),
    catchError(() => of(sent)),
  );
}

/** New parts have negative ids until they are stored, and then any; questions and answers may each begin at -1. */
export function isStoredAs(sent: unknown, stored: unknown): boolean {
  const newIds = new Map<number, Set<number>>();
  const references: [sent: number, stored: number][] = [];
  const isSame = (left: unknown, right: unknown, key = ''): boolean => {
    if (typeof left === 'number' && left < 0 && typeof right === 'number' && right > 0) {
      if (key === 'id') newIds.set(left, (newIds.get(left) ?? new Set()).add(right));
      else references.push([left, right]);
      return true;
    }
    if (typeof left !== 'object' || typeof right !== 'object' || !left || !right) return left === right;
    const [ours, theirs] = [left as Record<string, unknown>, right as Record<string, unknown>];
    return [...new Set([...Object.keys(ours), ...Object.keys(theirs)])].every((each) => isSame(ours[each], theirs[each], each));
  };
  return isSame(sent, stored) && references.every(([left, right]) => newIds.get(left)?.has(right));
}
