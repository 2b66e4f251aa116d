import { type Observable, defaultIfEmpty, map, of, switchMap } from 'rxjs';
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

/** New parts have negative ids until they are stored, and then any. */
function isStoredAs(sent: unknown, stored: unknown, newIds = new Map<number, unknown>()): boolean {
  if (typeof sent === 'number' && sent < 0 && typeof stored === 'number' && stored > 0) {
    if (!newIds.has(sent)) newIds.set(sent, stored);
    return newIds.get(sent) === stored;
  }
  if (typeof sent !== 'object' || typeof stored !== 'object' || !sent || !stored) return sent === stored;
  const [left, right] = [sent as Record<string, unknown>, stored as Record<string, unknown>];
  return [...new Set([...Object.keys(left), ...Object.keys(right)])].every((key) => isStoredAs(left[key], right[key], newIds));
}
