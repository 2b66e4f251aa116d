import { ChangeDetectionStrategy, Component, booleanAttribute, input, model } from '@angular/core';
import type { TreeNode } from 'primeng/api';
import { Tree } from 'primeng/tree';
import { trueTicks, withTick } from './ticks';
import { TreeSearchDirective } from './tree-search.directive';

/** Has entries picked from a tree that can be searched. It fills the place it is given, which must have a height. */
@Component({
  selector: 'frontend-tree-picker',
  imports: [Tree, TreeSearchDirective],
  template: `
    <p-tree
      filterPlaceholder="Suche"
      scrollHeight="flex"
      [virtualScroll]="true"
      [virtualScrollItemSize]="48"
      [ariaLabel]="label()"
      [filter]="true"
      [loading]="!nodes()"
      [selectionMode]="multiple() ? 'checkbox' : 'single'"
      [value]="nodes()"
      [selection]="multiple() ? picked() : picked()[0]"
      [trackBy]="sameNode"
      [propagateSelectionDown]="false"
      [propagateSelectionUp]="false"
      (selectionChange)="pick($event)"
      (onNodeSelect)="tick($event.node, true)"
      (onNodeUnselect)="tick($event.node, false)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
    p-tree {
      flex: 1;
      min-height: 0;
    }
    /* All rows have one height, since only those in sight are drawn. */
    p-tree ::ng-deep .p-tree-node-label {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TreePickerComponent<T> {
  /** For screen readers. */
  readonly label = input.required<string>();
  /** Nothing while they load. */
  readonly nodes = input.required<TreeNode<T>[] | undefined>();
  /** Several entries can be ticked; a ticked group ticks all below it. */
  readonly multiple = input(false, { transform: booleanAttribute });
  readonly picked = model<TreeNode<T>[]>([]);

  /** The kit makes new rows of all nodes whenever a branch opens; drawn anew, the one that was pressed would lose the focus. */
  protected readonly sameNode = (_: number, row: { node: TreeNode<T> }): TreeNode<T> => row.node;

  protected pick(selection: TreeNode<T> | TreeNode<T>[] | null | undefined): void {
    if (!this.multiple()) this.picked.set([selection ?? []].flat());
  }

  /** The kit would look through everything that is ticked once for each entry below this one. */
  protected tick(node: TreeNode<T>, isTicked: boolean): void {
    if (this.multiple()) this.picked.update((picked) => trueTicks(this.nodes() ?? [], withTick(picked, node, isTicked)));
  }
}
