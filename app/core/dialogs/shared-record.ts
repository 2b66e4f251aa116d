import { type Observable, type ObservableInput, from, map, of, switchMap, tap } from 'rxjs';
import { deepEqual } from '../platform/deep-equal';
import type { Dialogs } from './dialogs';
import { mayReplace } from './may-replace';

/**
 * A record that several people may be changing at once. Only the fields that somebody has changed himself take the place
 * of what is stored; where another has changed the same ones, he is asked.
 */
export class SharedRecord<T extends object> {
  /** Sent without an answer: the service may have stored them all the same. */
  private unanswered: Partial<T>[] = [];

  /**
   * @param known as it was when the form opened
   * @param read delivers it as it is stored now; a list will do where nothing else has it
   * @param write is given the whole record, others' changes included
   */
  constructor(
    private readonly dialogs: Dialogs,
    private known: T,
    private readonly read: () => Observable<T>,
    private readonly write: (value: T) => ObservableInput<unknown>,
  ) {}

  /**
   * Gives the record as it is stored then. Ends without a value when the other's changes shall stay.
   * @param wanted the whole form, or some of its fields; the others are left to whoever changes them
   */
  save(wanted: Partial<T>): Observable<T> {
    return this.read().pipe(
      switchMap((stored) => {
        const known = this.knownOf(stored);
        const fields = (Object.keys(wanted) as (keyof T)[]).filter(
          (field) => !deepEqual(wanted[field], known[field]) && !deepEqual(wanted[field], stored[field]),
        );
        if (!fields.length) return of(stored);
        const changedIn = (record: Partial<T>) => Object.fromEntries(fields.map((field) => [field, record[field]]));
        return mayReplace(this.dialogs, of(changedIn(stored)), changedIn(known)).pipe(
          switchMap(() => {
            this.unanswered.push(wanted);
            const changed = { ...stored, ...changedIn(wanted) };
            return from(this.write(changed)).pipe(map(() => changed));
          }),
        );
      }),
      tap(() => {
        // What follows may fail: the next try begins here.
        this.known = { ...this.known, ...wanted };
        this.unanswered = [];
      }),
    );
  }

  /** What an earlier try has stored is no surprise, although nobody said so. */
  private knownOf(stored: T): T {
    const arrived = Object.entries(stored).filter(([field, value]) =>
      this.unanswered.some((sent) => deepEqual(sent[field as keyof T], value)),
    );
    return { ...this.known, ...Object.fromEntries(arrived) };
  }
}
