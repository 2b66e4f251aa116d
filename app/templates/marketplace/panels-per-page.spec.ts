/*
 * Checks the number of tiles for a font size of 16, including the single row that a low box still
 * gets.
 */
import { panelsPerPage } from './panels-per-page';

it.each([
  ['a usual window', 1000, 600, 20],
  ['less than a row', 1000, 40, 5],
  ['no size yet', 1000, 0, 0],
])('fills %s', (_case, width, height, panels) => {
  expect(panelsPerPage(width, height, 16)).toBe(panels);
});
