/*
 * Checks, with worked numbers, how boxes snap to guides, stay on the seen part of their picture,
 * are copied and keep their proportions, and where icons and number labels go inside them. The
 * functions get plain rectangles and return new ones, so the cases need neither a canvas nor an
 * order. Geometry inside a box and of its place is in pixels; the places of copies and new
 * pictures are in percent of the picture.
 */
import { iconIn, inProportion, movedWithin, orderLabelIn, placeOnPicture, resizedWithin, soundIconIn, speakerIn } from './box-parts';
import { fitIcon, locationOfCopy, locationOfNewPicture } from './content-fitting';
import {
  getGuideLineStops,
  getGuideLines,
  getObjectSnappingPoints,
  getObjectSnappingPointsForEdges,
  movedOnto,
  resizedOnto,
} from './snapping';

const at = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });

describe('snapping', () => {
  // Stops along x are 0, 500 and 1000 for the area, then 200, 240 and 280 for the box; along y 0,
  // 300, 600, then 100, 120, 140.
  const stops = getGuideLineStops({ width: 1000, height: 600 }, [at(200, 100, 80, 40)]);
  const move = (box: ReturnType<typeof at>) => movedOnto(box, getGuideLines(stops, getObjectSnappingPoints(box)));

  // The reach is below five pixels: 204 snaps to 200, 205 doesn't. In the third case the box's
  // middle, 498, goes to 500, which puts its left side at 475.
  it.each([
    ['the edge of another box', at(204, 300, 50, 50), at(200, 300, 50, 50)],
    ['nothing that is five pixels away', at(205, 333, 50, 50), at(205, 333, 50, 50)],
    ['the middle of the area', at(473, 333, 50, 50), at(475, 333, 50, 50)],
    ['the nearer of two', at(947, 552, 50, 50), at(950, 550, 50, 50)],
  ])('aligns a moving box with %s', (_, box, aligned) => expect(move(box)).toEqual(aligned));

  it('moves only the edge that somebody pulls at', () => {
    const resize = (box: ReturnType<typeof at>, edge: 'left' | 'right') =>
      resizedOnto(box, getGuideLines(stops, getObjectSnappingPointsForEdges(box, [edge])));
    expect(resize(at(800, 0, 197, 50), 'right')).toEqual(at(800, 0, 200, 50));
    // The top lies three pixels from the stop at 0 and still stays, because only the left edge is
    // offered as a point.
    expect(resize(at(203, 3, 197, 50), 'left')).toEqual(at(200, 3, 200, 50));
  });
});

it('keeps a box on the part of its picture that is seen', () => {
  // The picture spans y from -50 to 650, but only 0 to 600 is seen. Half the border is added on
  // each side, hence -1 and 602.
  const place = placeOnPicture(at(100, -50, 800, 700), { width: 1000, height: 600 }, 2);
  expect(place).toEqual(at(99, -1, 802, 602));
  expect([movedWithin(at(1200, -300, 100, 100), place), movedWithin(at(200, 200, 100, 100), place)]).toEqual([
    at(801, -1, 100, 100),
    at(200, 200, 100, 100),
  ]);
  // From 701 to the place's right side at 901 there are 200 pixels for a width of 400, so the
  // factor is 0.5. Kept in proportion, the height is halved too.
  expect(resizedWithin(at(701, 101, 400, 200), place, ['right'], false)).toEqual(at(701, 101, 200, 200));
  expect(resizedWithin(at(701, 101, 400, 200), place, ['right'], true)).toEqual(at(701, 101, 200, 100));
  // Pulled at the left and the top, the box keeps its right side at 299 and its bottom at 301
  // while it shrinks.
  expect(resizedWithin(at(-101, 101, 400, 200), place, ['left', 'top'], true)).toEqual(at(99, 201, 200, 100));
});

it('has a box that is as wide as its picture stay in its place where the picture is cut off', () => {
  const box = { x: -60, y: 20, width: 720, height: 50 };
  // The box is 120 wider than the place, so x may lie anywhere from -120 to 0, and -60 is left
  // alone.
  expect(movedWithin(box, { x: 0, y: 0, width: 600, height: 400 })).toEqual(box);
});

it('has a box on the hidden part of its picture follow the hand, and not turn over', () => {
  const box = at(100, 420, 80, 40);
  // The room below is 400 - 420 = -20. Used as a factor, it would give a negative height, so a box
  // without room keeps its size.
  for (const edge of ['bottom', 'right'] as const) expect(resizedWithin(box, at(0, 0, 600, 400), [edge], false)).toEqual(box);
});

it('puts the copy of a box beside it, where the picture has room', () => {
  expect(locationOfCopy(at(10, 10, 30, 30))).toEqual(at(10, 40, 30, 30));
  // The first step down, to y 30, is taken by the first copy; the second step, to y 50, is free.
  expect(locationOfCopy(at(10, 10, 30, 20), [at(10, 10, 30, 20), at(10, 30, 30, 20)])).toEqual(at(10, 50, 30, 20)); // the second copy
  expect(locationOfCopy(at(10, 60, 30, 30))).toEqual(at(40, 60, 30, 30));
  // No direction has room for a box of the full width and more than half the height, so the copy
  // lies on the original.
  expect(locationOfCopy(at(0, 0, 100, 60))).toEqual(at(0, 0, 100, 60));
});

it('keeps the proportions of a picture, and the edges that nobody touches', () => {
  const before = { width: 100, height: 50 };
  expect(inProportion(at(10, 10, 200, 55), before, ['right'])).toEqual(at(10, 10, 200, 100));
  // The height changed by 50 and the width by only 2, so the height stays and the width becomes
  // 200. The right side remains at 112, which moves x to -88.
  expect(inProportion(at(10, 10, 102, 100), before, ['top', 'left'])).toEqual(at(-88, 10, 200, 100));
});

describe('what lies in a box', () => {
  it('is as large as there is room for it', () => {
    expect([iconIn(at(0, 0, 30, 200)), iconIn(at(0, 0, 400, 300))]).toEqual([at(0, 85, 30, 30), at(175, 125, 50, 50)]);
    expect([soundIconIn(at(0, 0, 100, 100), 'top-left').width, soundIconIn(at(0, 0, 50, 50), undefined).width]).toEqual([40, 20]);
    // The loudspeaker takes 28 in the middle; (100 - 28) / 2 - 4 leaves 32 beside it for the icon.
    expect(soundIconIn(at(0, 0, 100, 100), 'center')).toEqual(at(4, 64, 32, 32));
    expect(speakerIn(at(0, 0, 20, 100), 'bottom-right')).toEqual(at(0, 80, 16, 16));
  });

  // Two digits want 12 + 2 * 8 = 28 pixels, cut to 22 in a box 30 wide. A box 19 high leaves 11,
  // less than the smallest label of 12.
  it.each([
    ['1', at(0, 0, 100, 100), undefined, at(4, 4, 24, 24)],
    ['10', at(0, 0, 100, 100), 'top-left', at(68, 72, 28, 24)],
    ['10', at(0, 0, 30, 100), 'center-left', at(4, 4, 22, 24)],
    ['1', at(0, 0, 100, 19), undefined, undefined],
  ] as const)('shows the number %s in %j away from a loudspeaker at %s', (text, box, speaker, place) => {
    if (place) expect(orderLabelIn(box, text, speaker)).toMatchObject(place);
    else expect(orderLabelIn(box, text, speaker)).toBeUndefined();
  });
});

it('shows icons in the middle of their frame, never larger than they are', () => {
  // The frame less its margin is 100 by 60, so the width decides: 100 / 200 = 0.5.
  expect(fitIcon({ width: 200, height: 100 }, at(0, 0, 120, 80))).toEqual(at(10, 15, 100, 50));
  expect(fitIcon({ width: 40, height: 40 }, at(0, 0, 120, 80))).toEqual(at(40, 20, 40, 40));
});

it('gives a new picture its own size, inside the picture below', () => {
  // With the border taken off, the picture is 149.5 by 49 percent. Divided by 1.495 it becomes 100
  // by 32.78, and x must go to 0. The -1 sizes of the given place aren't read.
  const { width, height, x } = locationOfNewPicture({ width: 400, height: 200 }, { width: 600, height: 100 }, 2, at(30, 30, -1, -1));
  expect([width, height, x].map((value) => value.toFixed(2))).toEqual(['100.00', '32.78', '0.00']);
});
