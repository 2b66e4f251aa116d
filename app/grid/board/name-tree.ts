import { NameTreeNode, learningSystemIn } from '../../model/board/name-tree-node';

/**
 * The nearest entry to the top that leads to the board; for a board to which no panel leads, an entry above all.
 * The boards of the learning system hang in the same tree: each is looked for among its like.
 */
export function findNameTree(roots: readonly NameTreeNode[], gridId: number, isInLearningSystem = false): NameTreeNode {
  const learningSystem = learningSystemIn(roots);
  const tops = roots.filter((root) => (root === learningSystem) === isInLearningSystem);
  let level = tops;
  while (level.length) {
    // Boards made for one person have entries of their own, with ids below 0. Most of their tiles are links to others.
    const found = level.find(({ id, navigationGridId }) => id >= 0 && navigationGridId === gridId);
    if (found) return found;
    level = level.flatMap(({ children }) => children);
  }
  return new NameTreeNode(0, '', false, new Date(0), 0, tops, gridId);
}
