/*
 * Feeds toTree hand-made name trees and compares the entries it returns, with and without the
 * learning system.
 */
import { NameTreeNode } from '../../model/board/name-tree-node';
import { toTree } from './grid-selector.component';

it('lists boards by the panels that lead there, and panels that lead nowhere only at the top', () => {
  const node = (id: number, name: string, leadsTo?: number, children: NameTreeNode[] = []) =>
    new NameTreeNode(id, name, false, new Date(0), 0, children, leadsTo);
  const tile = node(8, 'Lernsystem', 3); // of the home board
  const tree = node(0, 'Lernsystem', 2, [node(5, 'Obst', 9, [node(6, 'Apfel')]), node(7, 'Tee')]);
  // Panel 6 leads nowhere and lies below the top, so the children are empty; 7 is missing beside
  // this entry for the same reason, yet stays as a root.
  const fruit = { key: '5', label: 'Obst', data: 9, selectable: true, expanded: false, children: [] };
  const [first, second, last] = toTree([node(7, 'Tee'), tile, tree], true);
  expect(first).toMatchObject({ key: '7', selectable: false, children: [] });
  expect(second).toMatchObject({ key: '8', data: 3 });
  expect(last).toEqual({ key: '-2', label: 'Lernsystem', data: 2, selectable: true, expanded: true, children: [fruit] });
  expect(toTree([tile, tree], false)).toHaveLength(1);
});
