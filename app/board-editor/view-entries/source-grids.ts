import type { GridViewEntry } from '../../model/board/grid-view-entry';
import type { NameTreeNode } from '../../model/board/name-tree-node';

/** A board from which areas can be chosen, by the name of a panel that leads there. */
export interface SourceGridOption {
  id: number;
  name: string;
}

/** The boards that views show already, in the order of the tree; once for each panel that leads there. */
export function sourceGridsOf(entries: readonly GridViewEntry[], roots: readonly NameTreeNode[]): SourceGridOption[] {
  const ids = new Set(entries.map(({ sourceGridId }) => sourceGridId));
  const flatten = ({ navigationGridId: id, name, children }: NameTreeNode): SourceGridOption[] => [
    ...(id && ids.has(id) ? [{ id, name }] : []),
    ...children.flatMap(flatten),
  ];
  return roots.flatMap(flatten);
}
