/*
 * Expects a sub-group to know its parent once added, and a lookup by name to heed upper and lower
 * case.
 */
import { ListGroup } from './list-group';

it('links a sub-group with its parent', () => {
  const parent = new ListGroup(1, 'Haus', '');
  const child = new ListGroup(2, 'Küche', '');
  parent.addSubGroup(child);
  expect(child.parentGroup).toBe(parent);
  expect(parent.findSubGroupByName('Küche')).toBe(child);
  expect(parent.findSubGroupByName('küche')).toBeUndefined();
});
