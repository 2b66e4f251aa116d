/*
 * Checks the search for an entry by id on a small tree built by hand.
 */
import { NameTreeNode } from './name-tree-node';

function aNode(id: number, ...children: NameTreeNode[]): NameTreeNode {
  return new NameTreeNode(id, `Panel ${id}`, false, new Date(), 0, children, undefined);
}

it('finds an entry anywhere in its branch, depth first', () => {
  const deep = aNode(4);
  const root = aNode(1, aNode(2, aNode(3, deep)), aNode(4));
  expect(root.getBranch(1)).toBe(root);
  // Two entries have id 4; the deeper one wins because its branch comes first.
  expect(root.getBranch(4)).toBe(deep);
  expect(root.getBranch(5)).toBeUndefined();
});
