import { Injectable, signal } from '@angular/core';

/**
 * The participants' records (see `guess-data.ts`) change in place, which no signal notices. Whoever changes one outside
 * its display, for instance when a solution arrives, says so here; displays read `count` wherever they read a record.
 */
@Injectable({ providedIn: 'root' })
export class TaskRecordChanges {
  private readonly changes = signal(0);
  readonly count = this.changes.asReadonly();

  report(): void {
    this.changes.update((count) => count + 1);
  }
}
