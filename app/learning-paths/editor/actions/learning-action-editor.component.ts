/*
 * Shows the fields that belong to the type of one learning action, inside a dialog frame. The
 * fields report two things: whether they are invalid, which disables confirming, and their data,
 * which is merged into the action. The merged action flows back to them as existing data, and
 * confirming emits it as it then stands.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject, input, model, output, signal } from '@angular/core';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import type { LearningAction, LearningUnit } from '../../../model/learning-paths/learning-path';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import { CreateCertificateActionComponent } from './create-certificate-action.component';
import { HttpRequestActionComponent } from './http-request-action.component';
import { SendMailActionComponent } from './send-mail-action.component';

/** What happens besides, once a participant has got somewhere. */
@Component({
  selector: 'learningpath-learning-action-editor',
  imports: [CreateCertificateActionComponent, DialogFrameComponent, HttpRequestActionComponent, SendMailActionComponent],
  template: `
    <frontend-dialog-frame [confirmDisabled]="isInvalid()" (confirm)="close.emit(action())">
      @switch (action().actionType) {
        @case ('create-certificate') {
          <learningpath-create-certificate-action
            [units]="units()"
            [existingData]="action().certificateAction"
            (invalid)="isInvalid.set($event)"
            (actionData)="change({ certificateAction: $event })"
          />
        }
        @case ('send-mail') {
          <learningpath-send-mail-action
            [existingData]="action().mailAction"
            (invalid)="isInvalid.set($event)"
            (actionData)="change({ mailAction: $event })"
          />
        }
        @case ('http-request') {
          <learningpath-http-request-action
            [existingData]="action().httpRequestAction"
            (invalid)="isInvalid.set($event)"
            (actionData)="change({ httpRequestAction: $event })"
          />
        }
      }
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningActionEditorComponent {
  readonly action = model.required<LearningAction>();
  /** All of the path. */
  readonly units = input.required<LearningUnit[]>();
  readonly close = output<LearningAction>();

  /**
   * Starts as true, so nothing can be confirmed before the fields have reported for the first
   * time.
   */
  protected readonly isInvalid = signal(true);

  constructor() {
    // What isn't complete yet is known to the fields only.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // A half-typed URL doesn't reach the action, so comparing actions would miss it. Angular forms
    // put this class on a control once its value was changed by the user, and the query runs
    // afresh each time the function is called.
    protectChanges(() => !!host.querySelector('.ng-dirty'));
  }

  /**
   * Replaces just the part that is named and keeps the rest, such as the type. The copy is a new
   * object, which is what makes the model notify the parent.
   */
  protected change(changes: Partial<LearningAction>): void {
    this.action.update((action) => ({ ...action, ...changes }));
  }
}
