/*
 * Checks waysIn alone, on a small tree without any requests.
 */
import { NameTreeNode } from '../../model/board/name-tree-node';
import { waysIn } from './way-up';

const node = (id: number, leadsTo: number | null, ...children: NameTreeNode[]) =>
  new NameTreeNode(id, `Taste ${id}`, false, new Date(0), 0, children, leadsTo);

it('knows the way to each board that only one panel leads to', () => {
  const ways = waysIn([node(10, 1, node(20, 2, node(30, 3)), node(21, 4)), node(11, 4), node(12, null)]);
  const way = (from: number | undefined): (number | undefined)[] => {
    const step = from === undefined ? undefined : ways.get(from);
    return step ? [step.panel?.id, ...way(step.parentGridId)] : [];
  };
  // Board 3 is reached by 30 on board 2, that by 20 on board 1, that by 10 at the top. Panels 21
  // and 11 both lead to 4, so it has no entry.
  expect(way(3)).toEqual([30, 20, 10]);
  expect(ways.has(4)).toBe(false);
});
