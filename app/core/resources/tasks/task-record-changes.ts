import { Injectable, type Signal, computed, signal } from '@angular/core';
import { type Observable, defer, finalize } from 'rxjs';

/**
 * The participants' records (see `guess-data.ts`) change in place, which no signal notices. The guess services say so here,
 * and so does whoever else changes one, displays included.
 */
@Injectable({ providedIn: 'root' })
export class TaskRecordChanges {
  private readonly changes = signal(0);
  private readonly onTheirWay = signal<readonly object[]>([]);
  private readonly refused = signal<readonly object[]>([]);

  readonly report = (): void => this.changes.update((count) => count + 1);

  /**
   * Whether a service is judging the record right now. It stays as it is meanwhile: people would see the solution beside
   * another answer than the one that was judged.
   */
  isOnItsWay(record: object): boolean {
    return this.onTheirWay().includes(record);
  }

  /** Whether the last try to send the record was given up: nobody waits for its result any more. */
  wasRefused(record: object): boolean {
    return this.refused().includes(record);
  }

  noteRefusal(records: readonly object[]): void {
    this.refused.update((others) => [...others, ...records]);
  }

  /** Sends the records; they are free again as soon as the answer is there, or the try has failed. */
  send<Answer>(records: readonly object[], request: () => Observable<Answer>): Observable<Answer> {
    return defer(() => {
      this.onTheirWay.update((others) => [...others, ...records]);
      this.refused.update((all) => all.filter((each) => !records.includes(each)));
      return request();
    }).pipe(finalize(() => this.onTheirWay.update((all) => all.filter((each) => !records.includes(each)))));
  }

  /** A record that counts as new after every reported change, for displays to read it from. */
  follow<Data>(record: Signal<Data>): Signal<Data> {
    return computed(
      () => {
        this.changes();
        return record();
      },
      { equal: () => false },
    );
  }
}
