/*
 * Lets staff pick a person's groups from a tree and turns the picked nodes back into slim
 * references. The tree input is mapped to nodes, those are flattened, and the person's groups are
 * looked up among them by id. A pick writes to the groups model, from which the shown choice is
 * computed again. Ids are compared as text throughout, so 7 and '7' are the same group.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { TreeNode } from 'primeng/api';
import { TreeSelect } from 'primeng/treeselect';
import type { Group } from '../../model/users/group';
import type { GroupReference } from '../../model/users/user-details';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';

/** The groups of a person. A group doesn't bring along those below it. */
@Component({
  selector: 'frontend-group-choice',
  imports: [FormFieldComponent, FormsModule, TreeSelect],
  template: `
    <frontend-form-field label="Gruppen">
      <p-treeselect
        appendTo="body"
        display="chip"
        placeholder="Wählen Sie Gruppen aus"
        selectionMode="multiple"
        emptyMessage="Noch keine Gruppen."
        [fluid]="true"
        [metaKeySelection]="false"
        [filter]="true"
        [options]="nodes()"
        [ngModel]="pickedNodes()"
        (ngModelChange)="pick($event ?? [])"
      />
    </frontend-form-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupChoiceComponent {
  /** Those at the top, each with the tree below it. */
  readonly tree = input.required<readonly Group[]>();
  readonly groups = model.required<readonly GroupReference[]>();

  protected readonly nodes = computed(() => this.tree().map(toNode));
  private readonly allNodes = computed(() => flatten(this.nodes()));
  /**
   * Gives the same node objects that the options hold, not copies of them.
   */
  protected readonly pickedNodes = computed(() => {
    const ids = new Set(this.groups().map(({ id }) => String(id)));
    return this.allNodes().filter(({ data }) => ids.has(String(data!.id)));
  });

  protected pick(picked: readonly TreeNode<Group>[]): void {
    // With groups 1 and 9, a tree of 1 and 2, and only 2 picked, 9 is hidden and stays while 1
    // goes: the result is 9, 2.
    const shown = new Set(this.allNodes().map(({ data }) => String(data!.id)));
    // Somebody may belong to groups that aren't shown here. They are left alone.
    const hidden = this.groups().filter(({ id }) => !shown.has(String(id)));
    this.groups.set([...hidden, ...picked.map(({ data }) => referenceTo(data!))]);
  }
}

/**
 * Keeps three fields only, so the subgroups of a tree entry don't travel along with the person.
 */
export function referenceTo({ id, name, studentGridTemplateId }: Group): GroupReference {
  return { id, name, studentGridTemplateId };
}

/** Without groups that have gone meanwhile, unless the service itself still says that somebody belongs to them. */
export function groupsThatExist(
  groups: readonly GroupReference[],
  tree: readonly Group[],
  stored: readonly GroupReference[],
): readonly GroupReference[] {
  const known = new Set([...flatten(tree.map(toNode)).map(({ data }) => data!.id), ...stored.map(({ id }) => id)].map(String));
  // Gives back the same array when nothing has gone, so a comparison by identity sees no change.
  // With groups 1 and 5 and only 1 in the tree, 5 is dropped, unless it is among the stored ones.
  return groups.every(({ id }) => known.has(String(id))) ? groups : groups.filter(({ id }) => known.has(String(id)));
}

function toNode(group: Group): TreeNode<Group> {
  // The data is set on every node, which the data! elsewhere in these functions relies on.
  return { key: String(group.id), label: group.name, data: group, children: group.subGroups.map(toNode) };
}

function flatten(nodes: readonly TreeNode<Group>[]): TreeNode<Group>[] {
  // Depth first, each group ahead of those below it.
  return nodes.flatMap((node) => [node, ...flatten(node.children ?? [])]);
}
