import { Injectable, inject } from '@angular/core';
import { type Observable, defer, finalize } from 'rxjs';
import { UserPresence } from '../session/activity/user-presence';
import { UnsavedChanges } from './unsaved-changes';

/** Work that may take minutes and goes on without its screen, such as packages and exports. */
@Injectable({ providedIn: 'root' })
export class LongWork {
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly userPresence = inject(UserPresence);

  /** Until it has ended nobody is logged out, and the browser asks before the page goes. */
  during<T>(work: Observable<T>): Observable<T> {
    return this.userPresence.during(defer(() => work.pipe(finalize(this.unsavedChanges.watch(() => true, { outlivesScreen: true })))));
  }
}
