import type { NameTreeNode } from '../../model/board/name-tree-node';

/** The boards of the learning management hang in the same tree. */
const LEARNING_SYSTEM = 'Lernsystem';

/** The nearest entry to the top that leads to the board. */
export function findNameTree(roots: readonly NameTreeNode[], gridId: number): NameTreeNode | undefined {
  let level = roots.filter(({ name }) => name !== LEARNING_SYSTEM);
  while (level.length) {
    const found = level.find(({ navigationGridId }) => navigationGridId === gridId);
    if (found) return found;
    level = level.flatMap(({ children }) => children);
  }
  return undefined;
}
