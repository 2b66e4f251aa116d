/*
 * Checks the list of boards on small trees, with one board too large to be told in full.
 */
import { NameTreeNode } from '../../model/board/name-tree-node';
import { aPanel } from '../../testing/a-panel';
import { boardsBehind } from './boards-behind';

let id = 0;
/**
 * Arguments are built first, so children get lower ids than their parent: "Apfel" is 1, "Essen" 5.
 */
const node = (name: string, ...children: NameTreeNode[]) =>
  new NameTreeNode(++id, name, false, new Date(0), 0, children, children.length ? id : undefined);

it('names the boards that go with panels, also those further down, but not each of very many', () => {
  const food = node('Essen', node('Obst', node('Apfel')), node('Brot'), node('Suppe'));
  const many = node('Viele', ...Array.from({ length: 12 }, (_, index) => node(`Ebene ${index}`, node('Ja'))));
  const behind = (...panels: Parameters<typeof aPanel>[0][]) => boardsBehind(panels.map(aPanel), [node('Anderes'), food, many]);

  expect(behind({ id: food.id, navigationGridId: 4 }, { id: 4711, name: 'Eigene', navigationGridId: 5 }, { id: 1 })).toEqual([
    'Essen (3 Tasten)',
    'Essen >> Obst (1 Taste)',
    'Eigene',
  ]);
  // "Viele" and its 12 boards make 13 lines; 8 are told, 5 are counted.
  expect(behind({ id: many.id, navigationGridId: 6 }).at(-1)).toBe('5 weitere Ebenen');
});
