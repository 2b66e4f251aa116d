import { Injectable, inject } from '@angular/core';
import { type MonoTypeOperatorFunction, defer, finalize } from 'rxjs';
import { UnsavedChanges } from '../dialogs/unsaved-changes';
import { untilConnected } from '../platform/http/until-connected';

/** What participants have answered and no service has taken yet. Nobody logs out or closes the page without knowing of it. */
@Injectable({ providedIn: 'root' })
export class UnsentAnswers {
  private count = 0;

  constructor() {
    inject(UnsavedChanges).watch(() => this.count > 0);
  }

  /** Sends them as `untilConnected` does. */
  untilSent<T>(): MonoTypeOperatorFunction<T> {
    return (sending$) =>
      defer(() => {
        this.count++;
        return sending$.pipe(
          untilConnected(),
          finalize(() => this.count--),
        );
      });
  }
}
