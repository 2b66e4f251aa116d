import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import type { TreeNode } from 'primeng/api';
import { DynamicDialogConfig, DynamicDialogRef } from 'primeng/dynamicdialog';
import { Tree } from 'primeng/tree';
import type { UserDetails } from '../../model/users/user-details';
import { ConfirmCancelFooterComponent } from '../confirm-dialog/confirm-cancel-footer.component';
import { type StudentTreeData, participantTree } from './participant-tree';

/** What the dialog closes with; nothing when it was cancelled. */
export interface StudentTreeResult {
  /** Who was ticked in several groups stands here as often. */
  selected: UserDetails[];
}

/** Has participants picked from the tree of their groups. */
@Component({
  selector: 'frontend-student-tree',
  imports: [ConfirmCancelFooterComponent, Tree],
  template: `
    <p-tree
      ariaLabel="Teilnehmer"
      filterPlaceholder="Suche"
      scrollHeight="flex"
      selectionMode="checkbox"
      [filter]="true"
      [value]="nodes"
      [(selection)]="selection"
    />
    <ui-confirm-cancel-footer
      confirmLabel="Zuweisen"
      [confirmDisabled]="!ticked().length"
      (confirm)="confirm()"
      (cancel)="dialog.close()"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    p-tree {
      flex: 1;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StudentTreeDialog {
  protected readonly dialog = inject(DynamicDialogRef);
  protected readonly nodes = readNodes(inject(DynamicDialogConfig));
  protected readonly selection = signal<TreeNode<UserDetails> | TreeNode<UserDetails>[] | null | undefined>([]);

  protected ticked(): TreeNode<UserDetails>[] {
    const selection = this.selection();
    return Array.isArray(selection) ? selection : [];
  }

  protected confirm(): void {
    const selected = this.ticked().flatMap(({ type, data }) => (type === 'user' && data ? [data] : []));
    this.dialog.close({ selected } satisfies StudentTreeResult);
  }
}

function readNodes({ data }: DynamicDialogConfig<StudentTreeData>): TreeNode<UserDetails>[] {
  if (!data) throw new Error('Missing data for StundendTreeDialog');
  return participantTree(data);
}
