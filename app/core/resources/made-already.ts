import { type Observable, catchError, map, of } from 'rxjs';
import { isStoredAs } from '../dialogs/may-replace';
import { isUnreachable } from '../platform/http/until-connected';

/**
 * Before something that took work is created once more: the service may have made it although its answer got lost. Gives the id
 * under which it is stored; the next try changes that, instead of making a second one.
 * @param sent what was sent to be created, each time without an answer
 * @param known ids of what there was before the first try, which notes them: others may have made the same
 * @param all$ what is stored by now
 * @param toRequest what would be sent of it
 */
export function madeAlready<T extends { id: number }>(
  sent: readonly T[],
  known: Set<number>,
  all$: Observable<readonly T[]>,
  toRequest: (record: T) => unknown,
): Observable<number | undefined> {
  const note = (all: readonly T[]) => all.forEach(({ id }) => known.add(id));
  // Who can't be told what there is can make something new all the same.
  if (!sent.length)
    return all$.pipe(
      map(note),
      catchError((error: unknown) => {
        // Else the next try would take for its own whatever there was before.
        if (isUnreachable(error)) throw error;
        return of(undefined);
      }),
      map(() => undefined),
    );
  const requests = sent.map(toRequest);
  return all$.pipe(
    map((all) => {
      const made = all.filter((record) => !known.has(record.id) && requests.some((request) => isStoredAs(request, toRequest(record))));
      return made.length ? Math.max(...made.map(({ id }) => id)) : undefined;
    }),
  );
}
