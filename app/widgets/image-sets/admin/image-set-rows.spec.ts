/*
 * Checks order, authors and dates of the rows made from three stored sets and one default set.
 */
import type { ImageSetRecord } from '../../../model/mappers/records/image-set.record';
import { toRows } from './image-set-rows';

/**
 * Without a creator the whole meta is undefined, so the row gets neither an author's name nor a
 * date.
 */
const aSet = (id: number, creator?: { firstName: string; lastName: string }): ImageSetRecord => ({
  data: { id, name: `Set ${id}`, documentGuid: `guid ${id}` },
  meta: creator && ({ createInformation: { creatorId: '', creator, createdAt: '2026-02-01T10:00:00Z' } } as ImageSetRecord['meta']),
});

it('lists the newest set first, those of the application last, and names who made them', () => {
  // Set 3 has no meta, set 7 has the dashes of a nameless account, and set 5 has an empty first
  // name, whose leftover space is trimmed to give 'Berg'.
  const stored = [aSet(3), aSet(7, { firstName: '-', lastName: '-' }), aSet(5, { firstName: '', lastName: 'Berg' })];
  const rows = toRows(stored, [{ value: 'icons', description: 'Standard (Icons)' }]);
  expect(rows.map(({ id, author }) => [id, author])).toEqual([
    [7, 'Unbekannt'],
    [5, 'Berg'],
    [3, 'Unbekannt'],
    [-1, 'System'],
  ]);
  expect(rows[3]).toMatchObject({ name: 'Standard (Icons)', fileGuid: 'icons' });
  expect(rows[1].creation).toEqual(new Date('2026-02-01T10:00:00Z'));
});
