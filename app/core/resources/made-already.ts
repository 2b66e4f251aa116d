import { type Observable, map, of } from 'rxjs';
import { isStoredAs } from '../dialogs/may-replace';

/**
 * Before something that took work is created once more: the service may have made it although its answer got lost. Gives the id
 * under which it is stored; the next try changes that, instead of making a second one.
 * @param sent what was sent to be created, each time without an answer
 * @param all$ what is stored by now; asked for only when something was sent
 * @param toRequest what would be sent of it
 */
export function madeAlready<T extends { id: number }>(
  sent: readonly T[],
  all$: Observable<readonly T[]>,
  toRequest: (record: T) => unknown,
): Observable<number | undefined> {
  if (!sent.length) return of(undefined);
  const requests = sent.map(toRequest);
  return all$.pipe(
    map((all) => {
      const made = all.filter((record) => requests.some((request) => isStoredAs(request, toRequest(record))));
      return made.length ? Math.max(...made.map(({ id }) => id)) : undefined;
    }),
  );
}
