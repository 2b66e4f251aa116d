/*
 * Loads the groups for a kind of user and shows them as a tree in which one can be picked. The
 * kind drives the request, its result is built into nodes, and the selected group is looked up
 * among them to mark its entry. A pick goes the other way: the data of the entry becomes
 * selectedGroup, and the top entry has none, which means everybody.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { TreeNode } from 'primeng/api';
import { GroupService } from '../../core/resources/people/group.service';
import type { UserKind } from '../../core/resources/people/user-kind';
import type { Group } from '../../model/users/group';
import { LoadedDirective } from '../../shell/admin/loading/loaded.directive';
import { TreePickerComponent } from '../../shell/admin/tree-picker/tree-picker.component';

/** The groups of users or of participants below one entry that stands for everybody. */
@Component({
  selector: 'frontend-group-tree',
  imports: [LoadedDirective, TreePickerComponent],
  template: `
    <frontend-tree-picker
      *frontendLoaded="groups; failure: 'Die Gruppen konnten nicht geladen werden.'"
      label="Gruppen"
      [nodes]="nodes()"
      [picked]="pickedNodes()"
      (pickedChange)="selectedGroup.set($event[0]?.data)"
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
export class GroupTreeComponent {
  private readonly groupService = inject(GroupService);

  readonly allMemberCaption = input.required<string>();
  readonly userType = input.required<UserKind>();
  /** None: everybody. */
  readonly selectedGroup = model<Group>();

  protected readonly groups = rxResource({ params: () => this.userType(), stream: ({ params }) => this.groupService.getAll(params) });

  protected readonly nodes = computed((): TreeNode<Group>[] => {
    // While there is no value, as before the first answer or after a failure, only the top entry
    // is built.
    const groups = this.groups.hasValue() ? this.groups.value() : [];
    // Only this level is sorted; groups within others keep the order in which they arrive.
    const children = groups.map(toNode).sort((a, b) => a.label!.localeCompare(b.label!));
    return [{ key: 'everybody', label: this.allMemberCaption(), expanded: true, children }];
  });
  protected readonly pickedNodes = computed(() => {
    const id = this.selectedGroup()?.id;
    // With no group selected id is undefined, and so is the data of the top entry, which therefore
    // matches. An id that isn't in the tree picks nothing.
    return flatten(this.nodes()).filter(({ data }) => data?.id === id);
  });
}

function toNode(group: Group): TreeNode<Group> {
  return { key: group.id, label: group.name, data: group, children: group.subGroups.map(toNode) };
}

function flatten(nodes: readonly TreeNode<Group>[]): TreeNode<Group>[] {
  return nodes.flatMap((node) => [node, ...flatten(node.children ?? [])]);
}
