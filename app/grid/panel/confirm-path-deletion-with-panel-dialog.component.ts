import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { DynamicDialogConfig, DynamicDialogRef } from 'primeng/dynamicdialog';
import { ConfirmCancelFooterComponent } from '../../shell/confirm-dialog/confirm-cancel-footer.component';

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
  imports: [ConfirmCancelFooterComponent],
  template: `
    <div class="dialog-body">
      <p>Die Taste wird in folgenden gelöschten Lernpfaden benötigt:</p>
      <ul>
        @for (path of data.paths; track $index) {
          <li>{{ path }}</li>
        }
      </ul>
      <p>Beim {{ data.actionName }}, werden die gelöschten Lernpfade dauerhaft gelöscht</p>
    </div>
    <ui-confirm-cancel-footer [confirmLabel]="data.confirmLabel" (confirm)="dialog.close(true)" (cancel)="dialog.close()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmPathDeletionWithPanelDialog {
  protected readonly dialog = inject(DynamicDialogRef);
  protected readonly data = readData(inject<DynamicDialogConfig<PathDeletionData>>(DynamicDialogConfig));
}

function readData({ data }: DynamicDialogConfig<PathDeletionData>): PathDeletionData {
  if (!data) throw new Error('Data missing for ConfirmPathDeletionWithPanelDialog');
  return data;
}
