import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Button } from 'primeng/button';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { LearningPathGraphOverviewComponent } from '../../learning/graph/learning-path-graph-overview.component';

/** Where everybody stands on one path. */
@Component({
  selector: 'learningpath-path-monitoring-dialog',
  imports: [Button, DialogFrameComponent, LearningPathGraphOverviewComponent],
  template: `
    <frontend-dialog-frame>
      <learningpath-learning-path-graph-overview [learningPath]="dialog.data" [open]="true" [monitoringMode]="true" />
      <p-button buttons label="Schließen" severity="secondary" (onClick)="dialog.close()" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PathMonitoringDialogComponent {
  protected readonly dialog = injectDialog<LearningPath>();
}
