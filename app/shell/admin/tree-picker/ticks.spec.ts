/*
 * Checks how `trueTicks` reduces a tree and its ticked nodes to the ticks that hold, and which
 * groups it marks as partly selected.
 */
import type { TreeNode } from 'primeng/api';
import { trueTicks } from './ticks';

const node = (key: string, ...children: TreeNode[]): TreeNode => ({ key, children });

it('ticks a group only when all in it are ticked, also those that a search has hidden', () => {
  const kitchen = node('kitchen', node('mia'), node('aylin'));
  const workshop = node('workshop', kitchen, node('mia'));
  const tick = (...keys: string[]) =>
    trueTicks(
      [workshop],
      keys.map((key) => node(key)),
    ).map(({ key }) => key);
  // Aylin is missing, so both groups drop out; mia counts twice because she is in both.
  expect(tick('workshop', 'kitchen', 'mia')).toEqual(['mia', 'mia']);
  expect([workshop.partialSelected, kitchen.partialSelected]).toEqual([true, true]);
  expect(tick('aylin', 'mia')).toEqual(['aylin', 'mia', 'mia', 'kitchen', 'workshop']);
  expect(workshop.partialSelected).toBe(false);
});
