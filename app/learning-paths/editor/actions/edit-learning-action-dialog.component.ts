/*
 * Lets an existing learning action be changed in a dialog, with the same editor and the same form
 * of result as for a new one, but starting from the action handed in.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { LearningAction, LearningUnit } from '../../../model/learning-paths/learning-path';
import { LearningActionEditorComponent } from './learning-action-editor.component';

export interface StoredActionData {
  readonly action: LearningAction;
  /** All of the path. */
  readonly units: LearningUnit[];
}

@Component({
  selector: 'learningpath-edit-learning-action-dialog',
  imports: [LearningActionEditorComponent],
  template: `<learningpath-learning-action-editor
    [units]="dialog.data.units"
    [(action)]="action"
    (close)="dialog.close({ action: $event })"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditLearningActionDialogComponent {
  protected readonly dialog = injectDialog<StoredActionData, { action: LearningAction }>('Data for EditLearningActionDialog is missing');
  /**
   * The editor puts changed copies into this signal, so the caller's action keeps its values if
   * nothing is confirmed.
   */
  protected readonly action = signal(this.dialog.data.action);
}
