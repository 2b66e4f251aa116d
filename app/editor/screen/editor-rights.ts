import { Injectable, inject, signal } from '@angular/core';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { RightsService } from '../../core/session/rights/rights.service';
import type { Panel } from '../../model/board/panel';

/** What the user may do with the panel that is open. Until that is known the editor can be used. */
@Injectable()
export class EditorRights {
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly rightsService = inject(RightsService);

  readonly editorDisabled = signal(false);
  readonly canSwitchToPageEditor = signal(false);
  /** The menu offers no settings. Those of a panel belong to its tile. */
  readonly lockPanelSettings = signal(true);

  async loadPermissions({ id, parentGridId }: Panel, pageMode: boolean): Promise<void> {
    try {
      await this.policyHierarchyService.refreshRules();
      await this.rightsService.checkInheritanceWithGivenRules(parentGridId || -1, this.policyHierarchyService.rules);
    } catch (error) {
      console.error(error); // the rules that are known decide; the service refuses what it must
    }
    const may = (action: string) => this.policyHierarchyService.checkUpdateConditions(action, id);
    this.canSwitchToPageEditor.set(may('UpdatePageContent'));
    this.editorDisabled.set(!may(pageMode ? 'UpdatePageContent' : 'UpdatePanelContent'));
    if (!pageMode) this.lockPanelSettings.set(!may('UpdateSettings'));
  }

  /** Asked when it matters, also for the pages, which have settings of their own kind. */
  mayChangeSettings(panelId: number): boolean {
    return this.policyHierarchyService.checkUpdateConditions('UpdateSettings', panelId);
  }
}
