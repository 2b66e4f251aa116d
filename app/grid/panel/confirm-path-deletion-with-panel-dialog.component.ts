import { ChangeDetectionStrategy, Component } from '@angular/core';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

export interface PathDeletionData {
  /** Names of the learning paths. */
  paths: string[];
  /** What would delete them, as it stands behind "Beim". */
  actionName: string;
  confirmLabel: string;
}

/** Warns that an action on a panel deletes learning paths for good. */
@Component({
  selector: 'learningpath-confirm-path-deletion-with-panel-dialog',
  imports: [DialogFrameComponent],
  template: `
    <frontend-dialog-frame [confirmLabel]="data.confirmLabel" (confirm)="dialog.close(true)">
      <p>Die Taste wird in folgenden gelöschten Lernpfaden benötigt:</p>
      <ul>
        @for (path of data.paths; track $index) {
          <li>{{ path }}</li>
        }
      </ul>
      <p>Beim {{ data.actionName }}, werden die gelöschten Lernpfade dauerhaft gelöscht</p>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmPathDeletionWithPanelDialog {
  protected readonly dialog = injectDialog<PathDeletionData, true>('Data missing for ConfirmPathDeletionWithPanelDialog');
  protected readonly data = this.dialog.data;
}
