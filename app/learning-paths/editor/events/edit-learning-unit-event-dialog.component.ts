/*
 * Lets an existing event be changed in a dialog by the same editor that serves new ones. The
 * unit's type has to be handed in besides, because the editor chooses the condition types by it.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { LearningUnitEvent, LearningUnitReferenceType } from '../../../model/learning-paths/learning-path';
import { LearningUnitEventEditorComponent } from './learning-unit-event-editor.component';

export interface StoredEventData {
  readonly event: LearningUnitEvent;
  /** Of the unit where it begins. */
  readonly unitType: LearningUnitReferenceType;
}

@Component({
  selector: 'learningpath-edit-learning-unit-event-dialog',
  imports: [LearningUnitEventEditorComponent],
  template: `<learningpath-learning-unit-event-editor
    [unitType]="dialog.data.unitType"
    [(unitEvent)]="event"
    (close)="dialog.close({ event: $event })"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditLearningUnitEventDialogComponent {
  protected readonly dialog = injectDialog<StoredEventData, { event: LearningUnitEvent }>('EditLearningUnitEventDialog is missing data');
  /**
   * Holds the very object that was handed in. The editor relies on replacing it with copies: a
   * different object means that something was changed.
   */
  protected readonly event = signal(this.dialog.data.event);
}
