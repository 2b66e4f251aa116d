/*
 * Checks how a canvas is divided into areas, how an area is shared between its text and the other
 * contents, and how contents are then scaled and placed there. The shares are parts of the area,
 * while the fitted results are in pixels. The last case converts a box's stored percentages to
 * pixels and back again.
 */
import { EditorCell, createEditorPage } from '../../model/editor/content-page';
import type { TextContentRecord } from '../../model/mappers/records/media.record';
import { ScalingMode } from '../../model/options/scaling-mode';
import { areaRectangles, trackSizes } from './areas';
import { boxOnPicture, fitContent, fitPicture, locationOnPicture, textTop } from './content-fitting';
import { cellConfigs } from './scaling-configs';

it('divides the canvas among the areas of a layout', () => {
  const { layout } = createEditorPage();
  // As the expected areas show, the numbers are grid lines counted from 1: first and last column
  // line, then first and last row line. The second cell thus spans both rows.
  const cells = [new EditorCell(undefined, 1, 2, 1, 2), new EditorCell(undefined, 2, 3, 1, 3)];
  const size = { width: 300, height: 200 };
  expect(areaRectangles({ ...layout, columnTemplate: '100px 1fr', rowTemplate: '1fr 1fr', cells }, size)).toEqual([
    { x: 0, y: 0, width: 100, height: 100 },
    { x: 100, y: 0, width: 200, height: 200 },
  ]);
  expect([trackSizes('50% 1fr', 200), trackSizes('0fr 50px', 200)]).toEqual([
    [100, 100],
    [0, 50],
  ]);
});

// A text a quarter high leaves 0.97 * 0.75 = 0.7275 to the contents. A centred text takes nothing
// away from them.
it.each([
  ['Top', 0.25, { y: 0.25, maxHeight: 0.7275, center: false }, { y: 0 }],
  ['Bottom', 0.25, { y: 0, maxHeight: 0.7275, center: false }, { y: 0.75 }],
  ['Center', 0.25, { maxHeight: 0.97, center: true }, { center: true }],
])('leaves the contents beside a text at "%s" that is %d high what it doesn’t need', (position, height, contents, text) => {
  const configs = cellConfigs({ position, style: { scale: 1 } } as TextContentRecord, { fontSize: 0.1, height });
  // Products such as 0.97 * 0.75 may be off in the last digits, and toMatchObject compares numbers
  // exactly, so they are rounded to four places first.
  const rounded = (config: object | undefined) =>
    JSON.parse(JSON.stringify(config), (_, value) => (typeof value === 'number' ? Number(value.toFixed(4)) : value));
  expect(rounded(configs.contents)).toMatchObject(contents);
  // The text's maxHeight is the size of its letters, 0.1, not the height of the whole block.
  expect(rounded(configs.text)).toMatchObject({ maxHeight: 0.1, ...text });
});

const area = { width: 1000, height: 500 };
const besideText = { y: 0.16, maxWidth: 0.97, maxHeight: 0.81, center: false };

// Fitting gives 0.81 * 500 / 600 = 0.675. At half size the picture is centred in that full height:
// 80 + 405 / 4 = 181.25. Covering takes the larger factor, 1000 / 800, and lets the picture stick
// out above and below.
it.each([
  [ScalingMode.ScaleToFit, 100, { scale: 0.675, x: 230, y: 80 }],
  [9, 100, { scale: 0.675, x: 230, y: 80 }],
  [ScalingMode.RelativeSize, 50, { scale: 0.3375, x: 365, y: 181.25 }],
  [ScalingMode.Cover, 100, { scale: 1.25, x: 0, y: -86.2371 }],
])('fits a picture in mode %i with size %i', (scaleType, size, fit) => {
  const fitted = fitPicture(area, { width: 800, height: 600 }, { scaleType, size }, besideText);
  // Spreading the expected values over the result keeps the result's key order, so both lists line
  // up.
  expect(Object.values(fitted).map((value) => value.toFixed(4))).toEqual(
    Object.values({ ...fitted, ...fit }).map((value) => value.toFixed(4)),
  );
});

it('keeps texts inside their area, and lets a content be as wide as its height makes it', () => {
  const text = { y: 0.84, maxWidth: 0, maxHeight: 0.15, center: false };
  // The top wanted is 0.84 * 500 = 420. A text 150 high must rise to 350, and one higher than the
  // area starts at 0.
  expect([textTop(500, 75, text), textTop(500, 150, text), textTop(500, 600, text)]).toEqual([420, 350, 0]);
  // A maxWidth of 0 means no limit on the width, so only 0.15 * 500 / 75 counts.
  expect(fitContent(area, { width: 100, height: 75 }, text).scale).toBe(1);
});

it('places a box on its picture and finds the same place again', () => {
  const picture = { x: 100, y: 50, width: 400, height: 200 };
  const location = { x: 10, y: 10, width: 50, height: 25 };
  const box = boxOnPicture(picture, location, 4);
  // Ten percent of 400 is 40, less half the border: 100 + 40 - 2 = 138. The size grows by the
  // whole border.
  expect(box).toEqual({ x: 138, y: 68, width: 204, height: 54 });
  expect(locationOnPicture(picture, box, 4)).toEqual(location);
});
