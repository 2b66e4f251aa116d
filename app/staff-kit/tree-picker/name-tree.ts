import type { TreeNode } from 'primeng/api';
import type { NameTreeNode } from '../../model/board/name-tree-node';

/** For a tree of panels in which those that match can be picked. Its data are the panels' ids. */
export function toTreeNode({ id, name, isHit, children }: NameTreeNode, expanded = false): TreeNode<number> {
  return {
    key: String(id),
    data: id,
    label: name,
    selectable: isHit,
    expanded,
    children: children.map((child) => toTreeNode(child)),
  };
}
