import { Injectable, type Signal, computed, signal } from '@angular/core';

/**
 * The participants' records (see `guess-data.ts`) change in place, which no signal notices. The guess services say so here,
 * and so does whoever else changes one, displays included.
 */
@Injectable({ providedIn: 'root' })
export class TaskRecordChanges {
  private readonly changes = signal(0);

  readonly report = (): void => this.changes.update((count) => count + 1);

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
