/*
 * Puts the tree of groups on the screen and gives it a menu to add, edit and delete them, unless
 * `readonly` is set. The tree and the chosen group are shared: the groups come from the
 * `ListGroups` of the surrounding screen or dialog, and `selectedGroup` is bound both ways. After
 * a change the shared resource is reloaded, which also renews the group names in the table beside
 * it.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input, model } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ListService } from '../../core/resources/lists/list.service';
import { GroupDeletion } from '../../editing/group-tree/group-deletion';
import { GroupMenuTreeComponent } from '../../editing/group-tree/group-menu-tree.component';
import type { ListGroup, ListGroupDraft } from '../../model/lists/list-group';
import { ListGroups } from './list-groups';

/** The groups of lists, below one entry that stands for all lists. A menu changes them. */
@Component({
  selector: 'frontend-group-list',
  imports: [GroupMenuTreeComponent],
  template: `
    <frontend-group-menu-tree
      [allMemberCaption]="allMemberCaption()"
      [groups]="groups"
      [menu]="readonly() ? undefined : createContext"
      [(selectedGroup)]="selectedGroup"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupListComponent {
  private readonly listService = inject(ListService);
  private readonly dialogs = inject(Dialogs);
  private readonly groupDeletion = inject(GroupDeletion);
  protected readonly groups = inject(ListGroups).groups;

  readonly allMemberCaption = input.required<string>();
  /** None: all lists. */
  readonly selectedGroup = model<ListGroup>();
  readonly readonly = input(false, { transform: booleanAttribute });

  /**
   * For the entry of all lists `group` is undefined. A new group then gets no parent and lands at
   * the top, while editing and deleting are disabled, which is why `group!` holds in their
   * commands.
   */
  protected readonly createContext = (group: ListGroup | undefined): MenuItem[] => [
    { label: 'Neue Gruppe', icon: 'custom-icon-add', command: () => this.edit({ name: '', description: '', parentGroupId: group?.id }) },
    { label: 'Bearbeiten', icon: 'custom-icon-edit', disabled: !group, command: () => this.edit(group!) },
    { label: 'Löschen', icon: 'custom-icon-delete', disabled: !group, command: () => this.delete(group!) },
  ];

  /**
   * Takes a draft for a new group as well as an existing one; the dialog tells them apart by the
   * `id`. The groups are reloaded when it completes, whatever it answered.
   */
  private edit(group: ListGroup | ListGroupDraft): void {
    const load = () => import('./edit-group-list-dialog.component').then((m) => m.EditGroupListDialogComponent);
    this.dialogs
      .open<true>(load, { header: 'Gruppe verwalten', width: '450px', data: group })
      .subscribe({ complete: () => this.groups.reload() });
  }

  /**
   * The request is handed over for `GroupDeletion` to run, and the reload follows only when that
   * stream gives a value.
   */
  private delete(group: ListGroup): void {
    this.groupDeletion.delete(group, this.listService.deleteGroup(group.id)).subscribe(() => this.groups.reload());
  }
}
