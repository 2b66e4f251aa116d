/*
 * Does the work behind dragging panels: it moves, deletes, restores and copies them, and tells
 * whether the user may do so. Each change is an observable that goes through the progress dialog
 * under a German task name. The permission checks combine two questions, whether the user has the
 * right for the action and whether he may read the panel at all; the text for a refusal depends on
 * the second.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { Panel } from '../../model/board/panel';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import type { DraggedItemService } from './dragged-item';

@Injectable({ providedIn: 'root' })
export class DraggedPanelService implements DraggedItemService<Panel> {
  private readonly panelService = inject(PanelService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly progressDialogService = inject(ProgressDialogService);

  move(panel: Panel, row: number, column: number): Observable<void> {
    return this.asTask('Taste verschieben', this.panelService.movePanel(panel.id, { row, column }));
  }

  remove(panel: Panel): Observable<void> {
    return this.asTask('Alte Taste löschen', this.panelService.deletePanelByID(panel.id));
  }

  /** Out of the recycle bin. */
  restore(panel: Panel): Observable<void> {
    // Works with the id of the deleted panel, so the panel as it was before the deletion has to be
    // kept for this.
    return this.asTask('Alte Taste wiederherstellen', this.panelService.restorePanelById(panel.id));
  }

  /**
   * The copy stays on the board of its source: only row and column are chosen by the caller,
   * parentGridId comes from the panel.
   */
  copy({ id, parentGridId }: Panel, row: number, column: number): Observable<void> {
    const request = { column, row, parentGridId, includeAll: true, sourcePanelId: id };
    return this.asTask('Taste kopieren', this.coreHttpService.postData('panels/copy', request).pipe(mapToVoid()));
  }

  /**
   * The right to move is not enough without the right to read, and the other way round.
   */
  canBeMoved(panel: Panel): boolean {
    return this.mayDo('UpdatePosition', panel) && this.isSeen(panel);
  }

  canBeRemoved(panel: Panel): boolean {
    return this.mayDo('Delete', panel) && this.isSeen(panel);
  }

  /**
   * The name appears only for those who may read the panel; for others the text must not give it
   * away.
   */
  dragForbiddenText(panel: Panel): string {
    return this.isSeen(panel)
      ? `Sie dürfen die Taste '${panel.name}' nicht verschieben.`
      : 'Dort liegt eine Taste, die für Sie gesperrt ist.';
  }

  /** Nobody moves what he doesn't see. */
  private isSeen(panel: Panel): boolean {
    return this.policyHierarchyService.may('Read', panel);
  }

  /**
   * A panel without meta counts as one that can be changed, and then the rights decide. With
   * isReadonly set the answer is no, whatever the rights are.
   */
  private mayDo(action: PolicyActionValue, panel: Panel): boolean {
    // A panel that a view shows here has its place on another board.
    return !panel.meta?.isReadonly && this.policyHierarchyService.may(action, panel);
  }

  private asTask(name: string, work: Observable<void>): Observable<void> {
    return this.progressDialogService.addTaskOfObservable(name, work);
  }
}
