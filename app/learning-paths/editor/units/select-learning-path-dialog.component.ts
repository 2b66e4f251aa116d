/*
 * Shows the selectable learning paths in a filterable list and closes with the one picked. A note
 * below the list tells how many were left out, and disappears when that count is 0. The choice is
 * kept in a signal, and confirming closes the dialog with it.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Listbox } from 'primeng/listbox';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { LearningPath } from '../../../model/learning-paths/learning-path';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import { leftOutPaths } from './left-out-paths';

export interface SelectablePaths {
  readonly paths: LearningPath[];
  /** How many lead back to the path that is being edited. */
  readonly invalidPathCount: number;
}

/** Has the learning path picked that a unit stands for. */
@Component({
  selector: 'learningpath-select-learningpath-dialog',
  imports: [DialogFrameComponent, FormsModule, Listbox],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" [confirmDisabled]="!path()" (confirm)="dialog.close({ path: path()! })">
      <p-listbox
        ariaLabel="Lernpfade"
        optionLabel="name"
        scrollHeight="50vh"
        [filter]="true"
        [options]="dialog.data.paths"
        [ngModel]="path()"
        (ngModelChange)="path.set($event ?? undefined)"
      />
      @if (dialog.data.invalidPathCount; as count) {
        <p>{{ leftOutPaths(count) }}</p>
      }
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectLearningPathDialogComponent {
  protected readonly dialog = injectDialog<SelectablePaths, { path: LearningPath }>('Data for SelectLearningpathDialog is missing');
  /**
   * Undefined means that nothing is picked, which disables the confirm button; that is why the
   * template may assert a value on confirming. A null from the listbox, as after deselecting, is
   * turned into undefined.
   */
  protected readonly path = signal<LearningPath | undefined>(undefined);
  /**
   * Templates reach only members of their class, so the imported function needs a field here.
   */
  protected readonly leftOutPaths = leftOutPaths;
}
