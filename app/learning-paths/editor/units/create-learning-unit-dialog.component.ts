/*
 * Opens the unit editor on a fresh unit without children, and closes with whatever the editor
 * emits. The unit lives in a signal bound both ways, so the editor's changes land here while it is
 * open.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { LearningPathIdFactory } from '../../../core/resources/learning-paths/learning-path-id-factory';
import type { LearningUnit } from '../../../model/learning-paths/learning-path';
import type { EditedUnit } from '../path-changes';
import { LearningUnitEditorComponent } from './learning-unit-editor.component';

export interface NewUnitData {
  /** -1: the path isn't stored yet. */
  readonly pathId: number;
}

@Component({
  selector: 'learningpath-create-learning-unit-dialog',
  imports: [LearningUnitEditorComponent],
  template: `<learningpath-learning-unit-editor
    [initialChildren]="[]"
    [pathId]="dialog.data.pathId"
    [(unit)]="unit"
    (close)="dialog.close($event)"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateLearningUnitDialogComponent {
  protected readonly dialog = injectDialog<NewUnitData, EditedUnit>('Data for CreateLearningUnitDialog is missing');
  /**
   * Each opened dialog draws its own id for the unit. The name is a placeholder: choosing a panel
   * or a learning path in the editor replaces it with the name of the choice.
   */
  protected readonly unit = signal<LearningUnit>({
    id: inject(LearningPathIdFactory).createNewUnitId(),
    name: 'Neue Lerneinheit',
    events: [],
    referenceType: 'panel',
    referenceId: '',
    meta: { x: 500, y: 500 },
  });
}
