import { type Observable, map, of } from 'rxjs';
import { isStoredAs } from '../dialogs/may-replace';
import { loggedWithRequest } from '../platform/http/logged-with-request';

/**
 * Ids of what there is before somebody makes something new; others may have made the same. Read while he is still at it, so that
 * nobody waits for a list of everything when he saves.
 */
export function idsBefore<Id>(all$: Observable<readonly { id: Id }[]>): ReadonlySet<Id> {
  const known = new Set<Id>();
  all$.subscribe({ next: (all) => all.forEach(({ id }) => known.add(id)), error: loggedWithRequest });
  return known;
}

/**
 * Before something that took work is created once more: the service may have made it although its answer got lost. Gives the id
 * under which it is stored; the next try changes that, instead of making a second one.
 * @param sent what was sent to be created, each time without an answer
 * @param known ids of what there was before: see `idsBefore`
 * @param all$ what is stored by now
 * @param toRequest what would be sent of it
 */
export function madeAlready<T extends { id: number }>(
  sent: readonly T[],
  known: ReadonlySet<number>,
  all$: Observable<readonly T[]>,
  toRequest: (record: T) => unknown,
): Observable<number | undefined> {
  if (!sent.length) return of(undefined);
  const requests = sent.map(toRequest);
  return all$.pipe(
    map((all) => {
      const made = all.filter((record) => !known.has(record.id) && requests.some((request) => isStoredAs(request, toRequest(record))));
      return made.length ? Math.max(...made.map(({ id }) => id)) : undefined;
    }),
  );
}
