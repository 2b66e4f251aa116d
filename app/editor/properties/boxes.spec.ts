/*
 * Checks the arithmetic that keeps boxes on the same detail of a picture when it is turned or cut,
 * and the numbering of boxes on a page with two areas. Locations are in percent of the picture, so
 * the expected numbers depend on its proportions. The last test fills a page through the model's
 * own functions before it sorts and numbers.
 */
import { createEditorPage } from '../../model/editor/content-page';
import { createBoxedAudio } from '../../editing/content-kinds/boxed-audio/boxed-audio-kind';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import { addContent } from '../../model/editor/add-content';
import { changeLayout } from '../pages/change-layout';
import { croppedLocation, photoLocation, turnedLocation } from './box-places';
import { boxesInOrder, numberBoxes } from './play-order';

describe('boxes keep their spot on a picture', () => {
  const box = { x: 10, y: 20, width: 30, height: 40 };

  it('that is turned', () => {
    // Turned right, the lower edge becomes the left one: x is 100 - 20 - 40 = 40, y is the old x,
    // and the sides swap.
    expect(turnedLocation(box, 'right')).toEqual({ x: 40, y: 10, width: 40, height: 30 });
    expect(turnedLocation(turnedLocation(box, 'right'), 'left')).toEqual(box);
  });

  it('that is turned and turned back: photos keep their size, too', () => {
    const [photo, wide, high] = [
      { width: 3, height: 2 },
      { width: 16, height: 9 },
      { width: 9, height: 16 },
    ];
    const start = photoLocation(box, photo, wide);
    const turned = photoLocation(turnedLocation(start, 'right'), photo, high);
    const back = photoLocation(turnedLocation(turned, 'left'), photo, wide);
    // Compared with start, not with box, since photoLocation has already fitted that one;
    // toBeCloseTo allows for rounding.
    for (const side of ['x', 'y', 'width', 'height'] as const) expect(back[side]).toBeCloseTo(start[side]);
  });

  it.each([
    ['goes with what was cut away', { x: 60, y: 0, width: 30, height: 50 }, undefined],
    ['is cut, too', { x: 25, y: 0, width: 50, height: 50 }, { x: 50, y: 0, width: 50, height: 50 }],
    ['stays whole', { x: 0, y: 50, width: 25, height: 50 }, { x: 0, y: 50, width: 50, height: 50 }],
  ])('of which the left half is kept: one %s', (_, location, kept) => {
    // The kept half is 50 percent wide, so a box from 25 to 75 is cut to 25 to 50, which becomes
    // 50 to 100.
    expect(croppedLocation(location, { width: 400, height: 200 }, { x: 0, y: 0, width: 200, height: 200 })).toEqual(kept);
  });
});

it('counts the boxes of all areas through, in the order in which they are played', () => {
  const page = createEditorPage();
  const area = { columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2 };
  changeLayout(page, { columnTemplate: '1fr', rowTemplate: '1fr', cells: [area, area].map((bounds, index) => ({ index, ...bounds })) });
  addContent(page, 0, 'PictureContent', createPicture('a'));
  // Order 5 goes in before 2, so the order of adding can't pass for that of playing.
  for (const [cellIndex, order] of [
    [0, 5],
    [0, 2],
    [1, 9],
  ])
    addContent(page, cellIndex, 'BoxedAudioContent', createBoxedAudio(String(order), order));
  numberBoxes(boxesInOrder(page));
  expect(boxesInOrder(page).map(({ content }) => content)).toMatchObject([
    { audioContent: { file: '2' }, order: 0 },
    { audioContent: { file: '5' }, order: 1 },
    { audioContent: { file: '9' }, order: 2 },
  ]);
});
