/*
 * Tests line counting by itself, then whole layouts with an invented letter width, so that results
 * can be worked out by hand without a font. The last cases run through rising scales and check
 * rules instead of exact sizes.
 */
import { type TextPlace, layOutText, wrappedLines } from './text-size';

it.each([
  ['words that share a line', [[2, 2, 2]], 6, 2],
  ['a word that fits exactly', [[6, 1]], 6, 2],
  ['lines of their own', [[1], [], [1]], 6, 2],
  ['a word that is too long', [[1, 7]], 6, Infinity],
])('counts the lines of %s', (_case, paragraphs, width, lines) => {
  expect(wrappedLines(paragraphs, 1, width)).toBe(lines);
});

/** Each letter is half as wide as it is high. */
const widthOf = (words: string) => words.length / 2;

// In the narrow area letters get 0.2 * 220 * 0.9 = 39.6 pixels; the 16-letter word is 8 wide and
// must fit into 200, hence 25.
it.each([
  ['as large as the page has it', 'Bus', 1000, { fontSize: 135, height: 155.25 }],
  ['with its own line breaks', 'a\n\nb', 1000, { fontSize: 135, height: 465.75 }],
  ['wrapped where its area is narrow', 'aaa bbb ccc', 220, { fontSize: 39.6, height: 91.08 }],
  ['smaller when its longest word would not fit', 'Donaudampfschiff', 220, { fontSize: 25, height: 28.75 }],
  ['never higher than its area', Array(20).fill('a').join('\n'), 1000, { fontSize: 1000 / 23, height: 1000 }],
])('lays a text out %s', (_, text, width, { fontSize, height }) => {
  const place = { whole: { width: 1000, height: 1000 }, cell: { width, height: 1000 }, room: width - 20, isAlone: true };
  const block = layOutText(text, 1, place, widthOf);
  // The search for a fitting size stops within 0.01 pixels, so exact equality could fail.
  expect(block.fontSize).toBeCloseTo(fontSize, 1);
  expect(block.height).toBeCloseTo(height, 0);
});

it.each([
  ['Bus', true],
  ['Bus', false],
  ['Heute gibt es Suppe', false],
  ['Wir gehen in den Park. '.repeat(10), true],
  ['Wir gehen in den Park. '.repeat(10), false],
  ['Wir gehen in den Park. '.repeat(40), false],
])('gives no smaller letters for a larger scale, and leaves room for contents beside it: %s (alone: %s)', (text, isAlone) => {
  const size = { width: 1366, height: 700 };
  const place: TextPlace = { whole: size, cell: size, room: 1346, isAlone };
  const blocks = Array.from({ length: 30 }, (_, step) => layOutText(text, 0.1 * (step + 1), place, widthOf));
  const sizes = blocks.map(({ fontSize }) => fontSize);
  // Equal neighbours pass: sizes stop growing once the text fills its room.
  expect(sizes).toEqual([...sizes].sort((a, b) => a - b));
  // Beside other contents a text gets at most 0.9 * 700 = 630.
  expect(Math.max(...blocks.map(({ height }) => height))).toBeLessThanOrEqual(isAlone ? 700 : 630);
});
