import { DestroyRef, inject } from '@angular/core';
import { OverlayManager } from '../../shell/overlays/overlay-manager';
import { OverlaySupervisor } from '../../shell/overlays/overlay-supervisor';

/** The pop-up of the calling component: it closes when that of another one opens. */
export function supervisedOverlay(): OverlayManager {
  const manager = new OverlayManager();
  const supervisor = inject(OverlaySupervisor);
  supervisor.register(manager);
  inject(DestroyRef).onDestroy(() => supervisor.deregister(manager));
  return manager;
}
