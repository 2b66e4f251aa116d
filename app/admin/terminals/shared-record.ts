import { type Observable, map, of, switchMap, tap } from 'rxjs';
import { deepEqual } from '../../core/boards/panel-changes';
import type { Dialogs } from '../../core/dialogs/dialogs';
import { mayReplace } from '../../core/dialogs/may-replace';

/**
 * A record that several people may be changing at once. Only the fields that somebody has changed himself take the place
 * of what is stored; where another has changed the same ones, he is asked.
 */
export class SharedRecord<T extends object> {
  /** @param known as it was when the form opened */
  constructor(
    private readonly dialogs: Dialogs,
    private known: T,
    private readonly read: () => Observable<T>,
    private readonly write: (value: T) => Observable<unknown>,
  ) {}

  /** Ends without a value when the other's changes shall stay. */
  save(wanted: T): Observable<true> {
    return this.read().pipe(
      switchMap((stored) => {
        const fields = (Object.keys(wanted) as (keyof T)[]).filter(
          (field) => !deepEqual(wanted[field], this.known[field]) && !deepEqual(wanted[field], stored[field]),
        );
        const changedIn = (record: T) => Object.fromEntries(fields.map((field) => [field, record[field]]));
        return mayReplace(this.dialogs, of(changedIn(stored)), changedIn(this.known)).pipe(
          switchMap(() => this.write({ ...stored, ...changedIn(wanted) })),
        );
      }),
      // What follows may fail: the next try begins here.
      tap(() => (this.known = wanted)),
      map(() => true as const),
    );
  }
}
