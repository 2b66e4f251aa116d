/*
 * Makes a new condition event in a dialog. The id factory builds it from the event type and the
 * target's id, the shared editor changes it through the two-way binding, and the event emitted on
 * closing is the dialog's result. The start unit's type isn't part of the event; it goes to the
 * editor, which picks the condition types by it.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { LearningPathIdFactory } from '../../../core/resources/learning-paths/learning-path-id-factory';
import type { LearningUnitEvent, LearningUnitEventType, LearningUnitReferenceType } from '../../../model/learning-paths/learning-path';
import { LearningUnitEventEditorComponent } from './learning-unit-event-editor.component';

export interface NewEventData {
  readonly eventType: LearningUnitEventType;
  /** Of the unit where it begins. */
  readonly startUnitType: LearningUnitReferenceType;
  /** The unit or the action that it leads to; the completion has none. */
  readonly unlockUnit?: number;
}

@Component({
  selector: 'learningpath-create-learning-unit-event-dialog',
  imports: [LearningUnitEventEditorComponent],
  template: `<learningpath-learning-unit-event-editor
    [unitType]="dialog.data.startUnitType"
    [(unitEvent)]="event"
    (close)="dialog.close({ event: $event })"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateLearningUnitEventDialogComponent {
  protected readonly dialog = injectDialog<NewEventData, { event: LearningUnitEvent }>('CreateLearningUnitEventDialog is missing data');
  /**
   * The target is passed on as it came: for a completion it is undefined. The dialog field must be
   * set before this line runs.
   */
  protected readonly event = signal(
    inject(LearningPathIdFactory).createEvent(this.dialog.data.eventType, undefined, this.dialog.data.unlockUnit),
  );
}
