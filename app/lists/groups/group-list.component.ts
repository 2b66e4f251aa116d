import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input, model } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { switchMap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { ListService } from '../../core/resources/lists/list.service';
import { askBeforeGroupGoes } from '../../editing/group-tree/ask-before-group-goes';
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
  private readonly toastService = inject(ToastService);
  protected readonly groups = inject(ListGroups).groups;

  readonly allMemberCaption = input.required<string>();
  /** None: all lists. */
  readonly selectedGroup = model<ListGroup>();
  readonly readonly = input(false, { transform: booleanAttribute });

  protected readonly createContext = (group: ListGroup | undefined): MenuItem[] => [
    { label: 'Neue Gruppe', icon: 'custom-icon-add', command: () => this.edit({ name: '', description: '', parentGroupId: group?.id }) },
    { label: 'Bearbeiten', icon: 'custom-icon-edit', disabled: !group, command: () => this.edit(group!) },
    { label: 'Löschen', icon: 'custom-icon-delete', disabled: !group, command: () => this.delete(group!) },
  ];

  private edit(group: ListGroup | ListGroupDraft): void {
    const load = () => import('./edit-group-list-dialog.component').then((m) => m.EditGroupListDialogComponent);
    this.dialogs
      .open<true>(load, { header: 'Gruppe verwalten', width: '450px', data: group })
      .subscribe({ complete: () => this.groups.reload() });
  }

  private delete(group: ListGroup): void {
    askBeforeGroupGoes(this.dialogs, group)
      .pipe(switchMap(() => this.listService.deleteGroup(group.id)))
      .subscribe({
        next: () => {
          this.toastService.success('Gruppe gelöscht', 'Gruppe wurde erfolgreich gelöscht', 2000);
          this.groups.reload();
        },
        error: (error: unknown) =>
          showFailure(this.toastService, { summary: 'Löschen fehlgeschlagen', detail: 'Die Gruppe konte nicht gelöscht werden' }, error),
      });
  }
}
