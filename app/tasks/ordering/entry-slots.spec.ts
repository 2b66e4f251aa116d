/*
 * Checks how entries are laid out and swapped, with both rows reduced to ids.
 */
import { OrderingEntry } from '../../model/tasks/ordering-task-content';
import { type EntrySlots, fillSlots, swap } from './entry-slots';

/**
 * Order numbers count from 0: the entry with id 3 belongs at index 2, and it alone is fixed there.
 */
const [a, b, c, d] = [1, 2, 3, 4].map(
  (id) => new OrderingEntry(id, id - 1, undefined, undefined, undefined, undefined, undefined, id === 3),
);
const ids = ({ ordered, available }: EntrySlots) => [ordered, available].map((row) => row.map((entry) => entry?.id));
const none = undefined;

it('lays out entries as they were left, or for the first time', () => {
  expect(ids(fillSlots([d, c, b, a], []))).toEqual([
    [none, none, 3, none],
    [4, 2, 1],
  ]);
  // With a record, being fixed no longer matters: 3 has its place because the record names it.
  expect(ids(fillSlots([d, c, b, a], [2, '', 3, '']))).toEqual([
    [2, none, 3, none],
    [4, 1],
  ]);
});

it('has entries change places, and keeps the place of one that has left', () => {
  let slots = fillSlots([d, c, b, a], []);
  slots = swap(slots, { row: 'available', index: 1 }, { row: 'ordered', index: 0 });
  expect(ids(slots)).toEqual([
    [2, none, 3, none],
    [4, none, 1],
  ]);
  slots = swap(slots, { row: 'available', index: 0 }, { row: 'ordered', index: 0 });
  expect(ids(slots)).toEqual([
    [4, none, 3, none],
    [2, none, 1],
  ]);
});
