import { DestroyRef, Directive, inject } from '@angular/core';
import { ConnectionWorkerState } from '@foblex/flow';

/**
 * Works around the kit, which computes its lines in a worker that it never ends: each graph that was shown would stay in
 * memory. Unnecessary once a graph that is gone leaves no worker behind.
 */
@Directive({ selector: 'f-flow' })
export class EndWorkerDirective {
  constructor() {
    const lines = inject(ConnectionWorkerState);
    inject(DestroyRef).onDestroy(() => {
      lines.isDisabled = true;
      lines.dispose();
    });
  }
}
