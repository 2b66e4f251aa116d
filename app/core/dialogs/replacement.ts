import { type Observable, map, switchMap } from 'rxjs';
import type { Dialogs } from './dialogs';
import { mayReplace } from './may-replace';

/** Something that took work and is replaced as a whole. One for each editor: it knows what came from there. */
export class Replacement<T> {
  /** Sent without an answer: the service may have stored it all the same. */
  private unanswered: T[] = [];

  /** @param toRequest what is sent of it; the rest makes no difference */
  constructor(
    private readonly dialogs: Dialogs,
    private readonly toRequest: (record: T) => unknown = (record) => record,
  ) {}

  /**
   * Asks when somebody else has changed it since it was read. Ends without a value when it shall stay.
   * @param stored$ reads it anew
   * @param known as it was read before
   */
  store(stored$: Observable<T>, known: T, wanted: T, write: () => Observable<unknown>): Observable<void> {
    const own = [...this.unanswered, wanted].map(this.toRequest);
    return mayReplace(this.dialogs, stored$.pipe(map(this.toRequest)), this.toRequest(known), own).pipe(
      switchMap(() => {
        this.unanswered.push(wanted);
        return write();
      }),
      map(() => void (this.unanswered = [])),
    );
  }
}
