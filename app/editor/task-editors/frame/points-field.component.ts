/*
 * Shows the points of a draft in a number field from 1 to 10 and writes each change straight back
 * into the draft's task.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import type { TaskDraft } from '../task-draft';

/** How much each right answer of a task counts. */
@Component({
  selector: 'frontend-points-field',
  imports: [FormsModule, InputNumber],
  template: `
    <label for="task-points">{{ label() }}</label>
    <p-inputnumber
      buttonLayout="horizontal"
      incrementButtonIcon="custom-icon-add"
      decrementButtonIcon="custom-icon-remove"
      inputId="task-points"
      suffix=" Punkte"
      [min]="1"
      [max]="10"
      [showButtons]="true"
      [inputStyle]="{ width: '7rem' }"
      [ngModel]="draft().task().points"
      (ngModelChange)="set($event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PointsFieldComponent {
  readonly label = input.required<string>();
  /**
   * Asks for no more than the two members used here, so the draft of any task with points will do.
   */
  readonly draft = input.required<Pick<TaskDraft<TaskMediaRecord & { points: number }>, 'task' | 'changed'>>();

  /**
   * An emptied field gives null, which becomes 1, the lowest value allowed.
   */
  protected set(points: number | null): void {
    this.draft().task().points = points ?? 1;
    // The task was changed in place, which signals don't notice by themselves.
    this.draft().changed();
  }
}
