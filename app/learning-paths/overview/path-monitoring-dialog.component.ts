/*
 * Shows the graph of a path in monitoring mode. The path handed to the dialog is drawn at once,
 * while the same path is requested again by its id; the answer then takes its place in the signal,
 * and the graph follows. The request starts when the component is created and is dropped when the
 * dialog is destroyed before the answer comes.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { catchError } from 'rxjs';
import { injectDialog } from '../../core/dialogs/dialogs';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { LearningPathGraphOverviewComponent } from '../../learning/graph/learning-path-graph-overview.component';

/** Where everybody stands on one path. */
@Component({
  selector: 'learningpath-path-monitoring-dialog',
  imports: [Button, DialogFrameComponent, LearningPathGraphOverviewComponent],
  template: `
    <frontend-dialog-frame>
      <learningpath-learning-path-graph-overview [learningPath]="path()" [open]="true" [monitoringMode]="true" />
      <p-button buttons label="Schließen" severity="secondary" (onClick)="dialog.close()" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PathMonitoringDialogComponent {
  /**
   * It has to stand before the path, whose initialiser already reads the id and the first value
   * from it.
   */
  protected readonly dialog = injectDialog<LearningPath>();
  /** Others may have changed it since the list was read: progress belongs to the units that it has now. */
  protected readonly path = toSignal(
    inject(LearningPathService).getLearningPathById(this.dialog.data.id, [], []).pipe(catchError(loggedWithRequest)),
    { initialValue: this.dialog.data },
  );
}
