import { wrappedLines } from './font.service';

it.each([
  ['words that share a line', [[2, 2, 2]], 6, 2],
  ['a word that fits exactly', [[6, 1]], 6, 2],
  ['lines of their own', [[1], [], [1]], 6, 2],
  ['a word that is too long', [[1, 7]], 6, Infinity],
])('counts the lines of %s', (_case, paragraphs, width, lines) => {
  expect(wrappedLines(paragraphs, 1, width)).toBe(lines);
});
