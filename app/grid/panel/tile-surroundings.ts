import { Injectable, Injector, computed, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { PanelClipboardService } from '../../core/boards/panel-clipboard.service';
import { DateTimeProvider } from '../../core/platform/date-time/date-time-provider';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { Role } from '../../model/users/role';
import { PressMarks } from '../../shell/press-marks';
import { InteractionService } from '../../interaction/interaction.service';

/** What all tiles look at, asked for once: a board may have hundreds of them. */
@Injectable({ providedIn: 'root' })
export class TileSurroundings {
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly interactionService = inject(InteractionService);
  private readonly isKeyboardMode = toSignal(this.interactionService.isKeyboardMode$(), { initialValue: false });
  private readonly isScanning = toSignal(this.interactionService.isScanning(), { initialValue: false });

  /** The user builds boards. */
  readonly canEdit = computed(() => this.policyHierarchyService.roles.some((role) => role === Role.Coordinator || role === Role.Editor));
  /** The user only uses boards. */
  readonly isViewer = computed(() => this.policyHierarchyService.roles.every((role) => role === Role.Viewer));
  /** Somebody goes from tile to tile without touching them, and must see where he is. */
  readonly isFocusShown = computed(() => this.isKeyboardMode() || this.isScanning());
  readonly currentDate = toSignal(inject(DateTimeProvider).currentDate$, { requireSync: true });
  readonly clipboard = toSignal(inject(PanelClipboardService).panelId$);

  constructor() {
    const injector = inject(Injector);
    injector.get(PressMarks);
    effect(() => {
      if (!this.canEdit()) return;
      void import('../../shell/long-press').then(({ LongPress }) => injector.get(LongPress));
      // It takes a while to know, and the first menu depends on it.
      void import('../../core/boards/feature.service').then(({ FeatureService }) => injector.get(FeatureService));
    });
  }
}
