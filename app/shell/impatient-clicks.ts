import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';

/**
 * Who is in a hurry clicks twice. By then something else may have come under the pointer: the next thing to delete, or the
 * main action of the next window. So the other clicks of a series reach the button that had the first one, and no bin.
 * Whatever staff work with asks for this class; one listener serves all.
 */
@Injectable({ providedIn: 'root' })
export class ImpatientClicks {
  private pressed?: WeakRef<Element>;

  constructor() {
    const document = inject(DOCUMENT);
    inject(NgZone).runOutsideAngular(() => document.addEventListener('click', (event) => this.onClick(event), { capture: true }));
  }

  private onClick(event: MouseEvent): void {
    const button = event.target instanceof Element ? event.target.closest('button') : null;
    // Browsers count the clicks that follow each other on one place; keys count as 0.
    if (event.detail < 2) this.pressed = button ? new WeakRef(button) : undefined;
    else if (button && (button !== this.pressed?.deref() || button.querySelector('.custom-icon-delete'))) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
  }
}
