/*
 * Checks how areas are chosen, measured and placed on a board, and how frames for views are
 * derived from their entries.
 */
import { GridViewEntry } from '../../model/board/grid-view-entry';
import { areaAround, areaAt, fitsOn, sizeOf } from './areas';
import { entryFrames } from './entry-frames';

/**
 * Columns come before rows here, and a missing area stays undefined.
 */
const edges = (area?: ReturnType<typeof areaAround>) =>
  area && [area.columnIndexStart, area.columnIndexEnd, area.rowIndexStart, area.rowIndexEnd];

it('chooses the whole rectangle around what was touched, and tells its size', () => {
  // Two opposite corners are enough: the columns run from 1 to 3 and the rows from 0 to 2.
  const area = areaAround([
    { x: 3, y: 0 },
    { x: 1, y: 2 },
  ]);
  expect(edges(area)).toEqual([1, 3, 0, 2]);
  // Three columns make a width of 2, because the first one isn't counted.
  expect(area && sizeOf(area)).toEqual({ width: 2, height: 2 });
  expect(areaAround([])).toBeUndefined();
});

// In the first case the start would be 3 - 2 / 2 = 2, but with 4 columns it may be at most 4 - 2 -
// 1 = 1, so the area covers columns 1 to 3. In the last one 0.5 is rounded down to 0.
it.each([
  { place: { x: 3, y: 1 }, size: { width: 2, height: 0 }, lies: [1, 3, 1, 1] },
  { place: { x: 0, y: 0 }, size: { width: 2, height: 1 }, lies: [0, 2, 0, 1] },
  { place: { x: 2, y: 1 }, size: { width: 0, height: 0 }, lies: [2, 2, 1, 1] },
  { place: { x: 1, y: 1 }, size: { width: 1, height: 1 }, lies: [0, 1, 0, 1] },
])('places an area of $size around $place within the board', ({ place, size, lies }) => {
  expect(edges(areaAt(place, size, { columns: 4, rows: 2 }))).toEqual(lies);
});

it('knows which areas are too large', () => {
  const board = { columns: 4, rows: 2 };
  // A width of 3 covers all four columns; a width of 4 would need a fifth.
  expect([fitsOn(board, { width: 3, height: 1 }), fitsOn(board, { width: 4, height: 0 })]).toEqual([true, false]);
});

it('marks the views of the chosen source by colours of their own on both boards', () => {
  // The source is rows 1 to 2 of column 0, the target begins at row 3 and column 4. Only the first
  // entry has a display time.
  const entry = (id: number, source: number) => new GridViewEntry(id, source, 1, 2, 0, 0, 3, 4, id === 1 ? 'EVERY:MO' : null);
  const { source, target } = entryFrames([entry(1, 7), entry(2, 8), entry(3, 7)], 7);
  expect(source.map(({ entryId }) => entryId)).toEqual([1, 3]);
  expect(target.map(({ color }) => color)).toEqual([source[0].color, 'rgba(128, 128, 128, 0.3)', source[1].color]);
  expect(source[0].color).not.toBe(source[1].color);
  expect([edges(source[0]), edges(target[0])]).toEqual([
    [0, 0, 1, 2],
    [4, 4, 3, 4],
  ]);
  expect(target.map(({ displayTimeData }) => displayTimeData?.option)).toEqual(['Anzeigen an Wochentagen', undefined, undefined]);
});
