import { Injectable } from '@angular/core';
import type { OverlayManager } from './overlay-manager';

/** Sees to it that at most one of the registered pop-ups is open. */
@Injectable({ providedIn: 'root' })
export class OverlaySupervisor {
  /** Two editors may register the same pop-up. */
  private managers: readonly OverlayManager[] = [];

  register(...managers: OverlayManager[]): void {
    this.managers = [...this.managers, ...managers];
    for (const manager of managers) manager.supervisor = this;
  }

  deregister(...managers: OverlayManager[]): void {
    this.managers = this.managers.filter((manager) => !managers.includes(manager));
    for (const manager of managers) if (manager.supervisor === this) manager.supervisor = undefined;
  }

  hideAllExcept(shown: OverlayManager): void {
    for (const manager of this.managers) if (manager !== shown) manager.hide();
  }
}
