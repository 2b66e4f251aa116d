import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import type { TreeNode } from 'primeng/api';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { UserDetails } from '../../model/users/user-details';
import { TreePickerComponent } from '../../staff-kit/tree-picker/tree-picker.component';
import { DialogFrameComponent } from '../dialog/dialog-frame.component';
import { type StudentTreeData, participantTree } from './participant-tree';

/** What the dialog closes with; nothing when it was cancelled. */
export interface StudentTreeResult {
  /** Who was ticked in several groups stands here as often. */
  selected: UserDetails[];
}

/** Has participants picked from the tree of their groups. */
@Component({
  selector: 'frontend-student-tree',
  imports: [DialogFrameComponent, TreePickerComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Zuweisen" [confirmDisabled]="!picked().length" (confirm)="confirm()">
      <frontend-tree-picker label="Teilnehmer" multiple [nodes]="nodes" [(picked)]="picked" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StudentTreeDialog {
  private readonly dialog = injectDialog<StudentTreeData, StudentTreeResult>('Missing data for StundendTreeDialog');
  protected readonly nodes = participantTree(this.dialog.data);
  protected readonly picked = signal<TreeNode<UserDetails>[]>([]);

  protected confirm(): void {
    this.dialog.close({ selected: this.picked().flatMap(({ type, data }) => (type === 'user' && data ? [data] : [])) });
  }
}
