import { Injectable, inject, signal } from '@angular/core';
import { catchError, firstValueFrom, of } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { Panel } from '../../model/board/panel';
import { TargetType } from '../../model/users/policy-rule';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import { EditorOrigin } from './editor-origin';

/** What the user may do with the panel that is open. Until that is known the editor can be used. */
@Injectable()
export class EditorRights {
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly gridService = inject(GridService);
  private readonly origin = inject(EditorOrigin);

  readonly editorDisabled = signal(false);
  readonly canSwitchToPageEditor = signal(false);
  /** The menu offers no settings. Those of a panel belong to its tile. */
  readonly lockPanelSettings = signal(true);

  private may: Promise<(action: PolicyActionValue) => boolean> = Promise.resolve(() => true);

  async loadPermissions(panel: Panel, pageMode: boolean): Promise<void> {
    this.may = this.load(panel);
    const may = await this.may;
    this.canSwitchToPageEditor.set(may('UpdatePageContent'));
    this.editorDisabled.set(!may(pageMode ? 'UpdatePageContent' : 'UpdatePanelContent'));
    if (!pageMode) this.lockPanelSettings.set(!may('UpdateSettings'));
  }

  /** Asked when it matters, also for the pages, which have settings of their own kind. */
  async mayChangeSettings(): Promise<boolean> {
    return (await this.may)('UpdateSettings');
  }

  private async load(panel: Panel): Promise<(action: PolicyActionValue) => boolean> {
    const calendarPanels$ = this.gridService.getDummyGridId().pipe(catchError(() => of(-1))); // logged with the request
    const [calendarPanels] = await Promise.all([
      firstValueFrom(calendarPanels$),
      this.policyHierarchyService.loadRights([panel.parentGridId]),
    ]);
    // They go with their calendar, whose screen has led here.
    if (panel.parentGridId === calendarPanels) {
      const { calendarId } = this.origin;
      const mayUpdate = !calendarId || this.policyHierarchyService.canUserDoAction('Update', calendarId, TargetType.Calendar);
      return () => mayUpdate;
    }
    return (action) => this.policyHierarchyService.may(action, panel);
  }
}
