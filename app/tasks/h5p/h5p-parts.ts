import { DestroyRef, inject } from '@angular/core';
import { type ReachablePart, ReachableParts } from '../../interaction/reachable.directive';

const CONTROLS = 'button, a[href], input, select, textarea, [role=button], [role=checkbox], [role=radio], [role=option]';

/** Leads people to the answers of an exercise who can't touch them. The runtime draws these, so they have to be looked for. */
export class H5pParts {
  private readonly parts = inject(ReachableParts);
  private shown: readonly ReachablePart[] = [];

  constructor() {
    inject(DestroyRef).onDestroy(() => this.follow());
  }

  /** To be called whenever others may be on the screen; without an area there are none. */
  follow(area?: HTMLElement): void {
    const elements = [...(area?.querySelectorAll<HTMLElement>(CONTROLS) ?? [])].filter(isOffered);
    if (elements.length === this.shown.length && elements.every((element, index) => element === this.shown[index].element)) return;
    this.parts.remove(...this.shown);
    this.shown = elements.map((element) => ({ element, reachable: () => nameOf(element) }));
    this.parts.add(...this.shown);
  }
}

function isOffered(element: HTMLElement): boolean {
  return element.checkVisibility({ visibilityProperty: true }) && !element.matches(':disabled, [aria-disabled=true]');
}

/** As it can be read: the marks that tell right from wrong are there already, and hidden. */
function nameOf(element: HTMLElement): string {
  return element.ariaLabel || element.innerText.trim() || element.title || 'Feld';
}
