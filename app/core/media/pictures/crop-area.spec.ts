/*
 * Checks how an area is scaled from an assumed picture size to the real one, and how a frame is
 * placed relative to a picture.
 */
import { areaInPicture, frameOnPicture } from './crop-area';

// For 101 by 100 pixels the factors are 1.01 and 1, a difference of 0.01 that still passes: x
// becomes 10 * 1.01 = 10.1, y stays 20.
it.each([
  { case: 'twice as large', picture: { width: 200, height: 200 }, expected: { x: 20, y: 40, width: 60, height: 80 } },
  { case: 'just within tolerance', picture: { width: 101, height: 100 }, expected: { x: 10.1, y: 20, width: 30.3, height: 40 } },
])('finds an area again in a picture $case', ({ picture, expected }) => {
  const area = Object.freeze({ x: 10, y: 20, width: 30, height: 40 });
  const found = areaInPicture(area, picture, { width: 100, height: 100 });
  for (const [side, length] of Object.entries(expected)) expect(found).toHaveProperty(side, expect.closeTo(length));
});

it('refuses a view of other proportions', () => {
  const area = { x: 0, y: 0, width: 1, height: 1 };
  expect(() => areaInPicture(area, { width: 102, height: 100 }, { width: 100, height: 100 })).toThrow(
    'Proper cropping impossible. Image has different ratio from assumption.',
  );
});

it('measures a frame from the corner of the picture below it, if any', () => {
  const picture = { x: 100, y: 50, width: 200, height: 100 };
  expect(frameOnPicture({ x: 90, y: 60, width: 50, height: 20 }, picture)).toEqual({ x: -10, y: 10, width: 50, height: 20 });
  // This frame ends at 50 + 50 = 100, just where the picture begins: touching edges don't overlap.
  expect(frameOnPicture({ x: 50, y: 60, width: 50, height: 20 }, picture)).toBeUndefined();
});
