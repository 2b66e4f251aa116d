/*
 * Checks ticking on small hand-made trees whose nodes have only a key and children. What is ticked
 * is mostly passed as fresh nodes, so entries have to be matched by key, not by object.
 */
import type { TreeNode } from 'primeng/api';
import { trueTicks, withTick } from './ticks';

const node = (key: string, ...children: TreeNode[]): TreeNode => ({ key, children });

it('ticks a group only when all in it are ticked, also those that a search has hidden', () => {
  const kitchen = node('kitchen', node('mia'), node('aylin'));
  const workshop = node('workshop', kitchen, node('mia'));
  const tick = (...keys: string[]) =>
    trueTicks(
      [workshop],
      keys.map((key) => node(key)),
    ).map(({ key }) => key);
  expect(tick('workshop', 'kitchen', 'mia')).toEqual(['mia', 'mia']);
  // The call above writes these marks onto the nodes themselves, so it has to run first.
  expect([workshop.partialSelected, kitchen.partialSelected]).toEqual([true, true]);
  // Both groups are missing from the ticked keys, so they share the last place, 2, and stay in the
  // order they were read: kitchen before workshop.
  expect(tick('aylin', 'mia')).toEqual(['aylin', 'mia', 'mia', 'kitchen', 'workshop']);
  expect(workshop.partialSelected).toBe(false);
});

it('ticks what lies below an entry with it, and takes it back', () => {
  const [mia, aylin] = [node('mia'), node('aylin')];
  const keys = (ticked: readonly TreeNode[]) => ticked.map(({ key }) => key);
  const all = withTick([mia], node('kitchen', mia, aylin), true);
  expect(keys(all)).toEqual(['mia', 'kitchen', 'aylin']);
  // A search has found only one of both.
  expect(keys(withTick(all, node('kitchen', aylin), false))).toEqual(['mia']);
});
