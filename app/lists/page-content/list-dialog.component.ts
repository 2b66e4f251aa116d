/*
 * Lets staff pick one list, with the groups beside the table to narrow it down, and closes with
 * that pick on confirmation. The table runs in `editor` mode: it emits the chosen list, `picked`
 * keeps its id and name, and the id goes back to the table to mark the row. Provides its own
 * `ListGroups`, which both children need.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { ListGroup } from '../../model/lists/list-group';
import type { ListContentRecord } from '../../model/mappers/records/media.record';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { CollectionListComponent } from '../collection-list.component';
import { GroupListComponent } from '../groups/group-list.component';
import { ListGroups } from '../groups/list-groups';

/** Has a sign-in list picked for a page. Without a pick it answers nothing, and the page stays as it is. */
@Component({
  selector: 'frontend-list-dialog',
  imports: [CollectionListComponent, DialogFrameComponent, GroupListComponent],
  template: `
    <frontend-dialog-frame (confirm)="dialog.close(picked())">
      <div class="choice">
        <frontend-group-list allMemberCaption="Alle Listen" [(selectedGroup)]="selectedListGroup" />
        <frontend-collection-list
          editor
          [displayGroup]="selectedListGroup()"
          [picked]="picked()?.listId"
          (selectedListChange)="picked.set({ listId: $event.id, name: $event.name })"
        />
      </div>
    </frontend-dialog-frame>
  `,
  styles: `
    .choice {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      height: min(31rem, 65vh);
    }
    frontend-group-list {
      flex: 1 1 14rem;
      max-height: 100%;
    }
    frontend-collection-list {
      flex: 3 1 24rem;
      max-height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [ListGroups],
})
export class ListDialogComponent {
  /**
   * The data may be missing altogether, or lack `content` when the page has no list yet. `picked`
   * then starts undefined, and confirming closes without an answer.
   */
  protected readonly dialog = injectDialog<{ content?: ListContentRecord } | undefined, ListContentRecord>();

  /**
   * Only narrows the table. Changing the group leaves `picked` alone, even if that list is no
   * longer shown.
   */
  protected readonly selectedListGroup = signal<ListGroup | undefined>(undefined);
  /** At first the list that the page shows already. */
  protected readonly picked = signal(this.dialog.data?.content);
}
