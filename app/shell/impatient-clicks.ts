import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';
import { Dialogs } from '../core/dialogs/dialogs';

/**
 * Who is in a hurry clicks twice. By then something else may have come under the pointer: the next thing to delete, or the
 * main action of the next window; or a window is on its way, and would open twice. So the other clicks of a series reach the
 * button that had the first one, unless that has opened a window, and no bin. Nor do they reach what has the attribute
 * `data-once`, since two of what it makes would be one too many.
 * Whatever staff work with asks for this class; one listener serves all.
 */
@Injectable({ providedIn: 'root' })
export class ImpatientClicks {
  private readonly dialogs = inject(Dialogs);
  private pressed?: WeakRef<Element>;
  private openWindows = 0;

  constructor() {
    // Not the document, whose listeners can't prevent anything: the zone lets all of one place share the options of the first.
    const window = inject(DOCUMENT).defaultView;
    inject(NgZone).runOutsideAngular(() => window?.addEventListener('click', (event) => this.onClick(event), { capture: true }));
  }

  private onClick(event: MouseEvent): void {
    const button = event.target instanceof Element ? event.target.closest('button') : null;
    // Browsers count the clicks that follow each other on one place; keys count as 0.
    if (event.detail < 2) {
      this.pressed = button ? new WeakRef(button) : undefined;
      this.openWindows = this.dialogs.openWindows;
    } else if (button && !this.isMeant(button)) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
  }

  private isMeant(button: Element): boolean {
    const hasOpenedWindow = this.dialogs.openWindows > this.openWindows;
    return (
      button === this.pressed?.deref() && !hasOpenedWindow && !button.querySelector('.custom-icon-delete') && !button.closest('[data-once]')
    );
  }
}
