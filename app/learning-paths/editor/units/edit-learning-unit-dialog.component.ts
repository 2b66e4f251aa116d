/*
 * Opens the unit editor on an existing unit and its children, and closes with the edited pair that
 * the editor emits.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { EditedUnit } from '../path-changes';
import type { NewUnitData } from './create-learning-unit-dialog.component';
import { LearningUnitEditorComponent } from './learning-unit-editor.component';

export type StoredUnitData = EditedUnit & NewUnitData;

@Component({
  selector: 'learningpath-edit-learning-unit-dialog',
  imports: [LearningUnitEditorComponent],
  template: `<learningpath-learning-unit-editor
    [initialChildren]="dialog.data.children"
    [pathId]="dialog.data.pathId"
    [(unit)]="unit"
    (close)="dialog.close($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditLearningUnitDialogComponent {
  protected readonly dialog = injectDialog<StoredUnitData, EditedUnit>('Data for EditLearningUnitDialog is missing');
  /**
   * Has to stand below dialog, whose data it reads while the fields are initialised. The editor
   * replaces the unit by changed copies, so the object handed in by the opener stays as it was.
   */
  protected readonly unit = signal(this.dialog.data.unit);
}
