/*
 * Makes a new learning action in a dialog. An action of the requested type comes from the id
 * factory, the shared editor replaces it through the two-way binding as its fields change, and
 * what the editor emits on closing becomes the dialog's result.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { LearningPathIdFactory } from '../../../core/resources/learning-paths/learning-path-id-factory';
import type { LearningAction, LearningActionType, LearningUnit } from '../../../model/learning-paths/learning-path';
import { LearningActionEditorComponent } from './learning-action-editor.component';

export interface NewActionData {
  readonly type: LearningActionType;
  /** All of the path. */
  readonly units: LearningUnit[];
}

@Component({
  selector: 'learningpath-create-learning-action-dialog',
  imports: [LearningActionEditorComponent],
  template: `<learningpath-learning-action-editor
    [units]="dialog.data.units"
    [(action)]="action"
    (close)="dialog.close({ action: $event })"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateLearningActionDialogComponent {
  protected readonly dialog = injectDialog<NewActionData, { action: LearningAction }>('Data for CreateLearningActionDialog is missing');
  /**
   * Reads the dialog's data while the class is being built, so the dialog field has to stay above
   * this one.
   */
  protected readonly action = signal(inject(LearningPathIdFactory).createAction(this.dialog.data.type));
}
