import type { TreeNode } from 'primeng/api';

/** All below an entry are ticked with it, or no longer; of those that a search has hidden none are below it. */
export function withTick<T>(ticked: readonly TreeNode<T>[], node: TreeNode<T>, isTicked: boolean): TreeNode<T>[] {
  const meant = withDescendants(node);
  const keys = new Set((isTicked ? ticked : meant).map(({ key }) => key));
  return isTicked ? [...ticked, ...meant.filter(({ key }) => !keys.has(key))] : ticked.filter(({ key }) => !keys.has(key));
}

function withDescendants<T>(node: TreeNode<T>): TreeNode<T>[] {
  return [node, ...(node.children ?? []).flatMap(withDescendants)];
}

/**
 * What is ticked in the whole tree. While people search, the kit knows only what was found: it ticks a group as soon as the
 * only member in sight is ticked. An entry that stands in several groups is ticked in all of them. Who was ticked first
 * stays first.
 */
export function trueTicks<T>(nodes: readonly TreeNode<T>[], ticked: readonly TreeNode<T>[]): TreeNode<T>[] {
  const order = new Map(ticked.map(({ key }, index) => [key, index]));
  const result: TreeNode<T>[] = [];
  const read = (node: TreeNode<T>): 'all' | 'some' | 'none' => {
    const states = (node.children ?? []).map(read);
    const isTicked = states.length ? states.every((state) => state === 'all') : order.has(node.key);
    if (isTicked) result.push(node);
    node.partialSelected = !isTicked && states.some((state) => state !== 'none');
    if (isTicked) return 'all';
    return node.partialSelected ? 'some' : 'none';
  };
  nodes.forEach(read);
  const placeOf = ({ key }: TreeNode<T>) => order.get(key) ?? order.size;
  return result.sort((a, b) => placeOf(a) - placeOf(b));
}
