/*
 * Checks how clicks change the picked pages and how the printed area of a page becomes a frame in
 * picture pixels.
 */
import { contentArea, padded } from './content-crop';
import { type PagePick, clickPage, indices } from './page-pick';

/**
 * Feeds each click with the result of the one before, so lastIndex carries over to a following
 * shift click.
 */
function click(pick: PagePick, ...clicks: [index: number, isShift: boolean][]): readonly number[] {
  return clicks.reduce((current, [index, isShift]) => clickPage(current, index, isShift), pick).picked;
}

it('picks pages one by one or in runs, and remembers the order', () => {
  const all = { picked: indices(10) };
  expect(click(all, [2, false], [2, false])).toEqual([0, 1, 3, 4, 5, 6, 7, 8, 9, 2]);
  // Page 6 is still picked, so the shift click takes away the whole run from 3 to 6.
  expect(click(all, [3, false], [6, true])).toEqual([0, 1, 2, 7, 8, 9]);
  // Page 4 isn't picked, so 4 to 6 are added, counted from the last touched page 6. Page 3 stays
  // out.
  expect(click(all, [3, false], [6, true], [4, true])).toEqual([0, 1, 2, 7, 8, 9, 4, 5, 6]);
  // With no page touched before, a shift click acts like a plain one.
  expect(click({ picked: [] }, [5, true])).toEqual([5]);
});

describe('the frame around what is printed', () => {
  const picture = { width: 1000, height: 1414 };
  const page = { pageWidth: 595, pageHeight: 842 };

  it('leaves some room, but not beyond the page', () => {
    const area = contentArea({ ...page, contentBounds: { left: 50, top: 60, right: 545, bottom: 800 } }, picture);
    const rounded = Object.fromEntries(Object.entries(padded(area, 5, picture)).map(([side, value]) => [side, Math.round(value)]));
    // The scale is about 1.68: left 50 becomes 84, less 5 gives 79, and the width 495 becomes 832,
    // plus 10 gives 842.
    expect(rounded).toEqual({ x: 79, y: 96, width: 842, height: 1253 });
    const whole = contentArea({ ...page, contentBounds: { left: 0, top: 0, right: 595, bottom: 842 } }, picture);
    expect(padded(whole, 5, picture)).toEqual({ x: 0, y: 0, ...picture });
  });

  // Here the scales are about 1.68 across and 1.19 down, far beyond the tolerated difference of
  // 0.01.
  it('is refused for a picture of another shape', () => {
    const contentBounds = { left: 0, top: 0, right: 1, bottom: 1 };
    expect(() => contentArea({ ...page, contentBounds }, { width: 1000, height: 1000 })).toThrow('different ratio');
  });
});
