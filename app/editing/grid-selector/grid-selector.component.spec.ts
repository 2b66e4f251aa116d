import { NameTreeNode } from '../../model/board/name-tree-node';
import { mapToTreeNode } from './grid-selector.component';

it('lists boards by the panels that lead there, and panels that lead nowhere only at the top', () => {
  const node = (id: number, name: string, leadsTo?: number, children: NameTreeNode[] = []) =>
    new NameTreeNode(id, name, false, new Date(0), 0, children, leadsTo);
  const tree = node(0, 'Lernsystem', 2, [node(5, 'Obst', 9, [node(6, 'Apfel')]), node(7, 'Tee')]);
  const fruit = { key: '5', label: 'Obst', data: 9, selectable: true, expanded: false, children: [] };
  expect(mapToTreeNode(tree, true)).toEqual({
    ...{ key: '-2', label: 'Lernsystem', data: 2, selectable: true, expanded: true },
    children: [fruit],
  });
  expect(mapToTreeNode(node(7, 'Tee'), true)).toMatchObject({ key: '7', selectable: false, children: [] });
});
