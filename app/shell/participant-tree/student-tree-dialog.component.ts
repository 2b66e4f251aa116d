import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import type { TreeNode } from 'primeng/api';
import { Tree } from 'primeng/tree';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { UserDetails } from '../../model/users/user-details';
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
  imports: [DialogFrameComponent, Tree],
  template: `
    <frontend-dialog-frame confirmLabel="Zuweisen" [confirmDisabled]="!ticked().length" (confirm)="confirm()">
      <p-tree
        ariaLabel="Teilnehmer"
        filterPlaceholder="Suche"
        scrollHeight="flex"
        selectionMode="checkbox"
        [filter]="true"
        [value]="nodes"
        [(selection)]="selection"
      />
    </frontend-dialog-frame>
  `,
  styles: `
    p-tree {
      flex: 1;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StudentTreeDialog {
  private readonly dialog = injectDialog<StudentTreeData, StudentTreeResult>('Missing data for StundendTreeDialog');
  protected readonly nodes = participantTree(this.dialog.data);
  protected readonly selection = signal<TreeNode<UserDetails> | TreeNode<UserDetails>[] | null | undefined>([]);

  protected ticked(): TreeNode<UserDetails>[] {
    const selection = this.selection();
    return Array.isArray(selection) ? selection : [];
  }

  protected confirm(): void {
    this.dialog.close({ selected: this.ticked().flatMap(({ type, data }) => (type === 'user' && data ? [data] : [])) });
  }
}
