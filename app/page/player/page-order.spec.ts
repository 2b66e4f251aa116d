/*
 * Checks orderPages with a fixed draw in place of chance, so each expected order can be worked out
 * by hand. The table covers the unshuffled and single-page cases, and the last test covers full
 * shuffles with and without a preview.
 */
import { orderPages } from './page-order';

const pages = ['a', 'b', 'c', 'd', 'e'];
/** Draws the same part of what is left each time. */
const always = (part: number) => () => part;

it.each([
  { case: 'stored order', settings: {}, preview: undefined, expected: { pages, index: 0 } },
  {
    case: 'a preview of the first page',
    settings: { randomPageOrder: true, showSingleRandomPage: true },
    preview: 0,
    expected: { pages, index: 0 },
  },
  {
    case: 'one page by chance',
    settings: { randomPageOrder: true, showSingleRandomPage: true },
    preview: undefined,
    expected: { pages: ['d'], index: 0 },
  },
  {
    case: 'the page under preview alone',
    settings: { randomPageOrder: true, showSingleRandomPage: true },
    preview: 2,
    expected: { pages: ['c'], index: 0 },
  },
  { case: 'single pages only when shuffled', settings: { showSingleRandomPage: true }, preview: undefined, expected: { pages, index: 0 } },
])('shows $case', ({ settings, preview, expected }) => {
  const order = { randomPageOrder: false, showSingleRandomPage: false, ...settings };
  // A draw of 0.7 from five pages gives floor(3.5) = 3, hence 'd'. Under preview the index wins
  // over the draw: 2 gives 'c'.
  expect(orderPages(pages, preview ?? 0, order, preview, always(0.7))).toEqual(expected);
});

it('shuffles all pages, and keeps the place of the one under preview', () => {
  const order = { randomPageOrder: true, showSingleRandomPage: false };
  // Drawing 0 swaps each last place with the first, which ends in b, c, d, e, a.
  const shuffled = orderPages(pages, 0, order, undefined, always(0)).pages;
  expect(shuffled).not.toEqual(pages);
  expect([...shuffled].sort()).toEqual(pages);
  // Here 'd' strays to place 2 and is swapped back to 3: b, c, e, d, a.
  const preview = orderPages(pages, 3, order, 3, always(0));
  expect([preview.pages[preview.index], [...preview.pages].sort()]).toEqual(['d', pages]);
});
