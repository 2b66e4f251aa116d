import { EditorCell, createEditorPage } from '../../model/editor/content-page';
import type { TextContentRecord } from '../../model/mappers/records/media.record';
import { ScalingMode } from '../../model/options/scaling-mode';
import { areaRectangles, trackSizes } from './areas';
import { boxOnPicture, fitContent, fitPicture, locationOnPicture, textTop } from './content-fitting';
import { cellConfigs } from './scaling-configs';

it('divides the canvas among the areas of a layout', () => {
  const { layout } = createEditorPage();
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

it.each([
  ['Top', 1, { y: 0.16, maxHeight: 0.81, center: false }, { y: 0.01, maxHeight: 0.15, center: false }],
  ['Top', 2, { y: 0.31, maxHeight: 0.66 }, { y: 0.01 }],
  ['Bottom', 1, { y: 0.01, maxHeight: 0.81 }, { y: 0.84 }],
  ['Center', 1, { maxHeight: 0.97, center: true }, { center: true }],
])('leaves the contents beside a text at "%s" with %i lines what it doesn’t need', (position, lines, contents, text) => {
  const configs = cellConfigs({ position, style: { scale: 1 } } as TextContentRecord, lines);
  const rounded = (config: object | undefined) =>
    JSON.parse(JSON.stringify(config), (_, value) => (typeof value === 'number' ? Number(value.toFixed(4)) : value));
  expect(rounded(configs.contents)).toMatchObject(contents);
  expect(rounded(configs.text)).toMatchObject(text);
});

const area = { width: 1000, height: 500 };
const besideText = { y: 0.16, maxWidth: 0.97, maxHeight: 0.81, center: false };

it.each([
  [ScalingMode.ScaleToFit, 100, { scale: 0.675, x: 230, y: 80 }],
  [9, 100, { scale: 0.675, x: 230, y: 80 }],
  [ScalingMode.RelativeSize, 50, { scale: 0.3375, x: 365, y: 181.25 }],
  [ScalingMode.Cover, 100, { scale: 1.25, x: 0, y: -125 }],
])('fits a picture in mode %i with size %i', (scaleType, size, fit) => {
  const fitted = fitPicture(area, { width: 800, height: 600 }, { scaleType, size }, besideText);
  expect(Object.values(fitted).map((value) => value.toFixed(4))).toEqual(
    Object.values({ ...fitted, ...fit }).map((value) => value.toFixed(4)),
  );
});

it('keeps texts inside their area, and lets a content be as wide as its height makes it', () => {
  const text = { y: 0.84, maxWidth: 0, maxHeight: 0.15, center: false };
  expect([textTop(500, 1, text), textTop(500, 2, text)]).toEqual([420, 350]);
  expect(fitContent(area, { width: 100, height: 75 }, text).scale).toBe(1);
});

it('places a box on its picture and finds the same place again', () => {
  const picture = { x: 100, y: 50, width: 400, height: 200 };
  const location = { x: 10, y: 10, width: 50, height: 25 };
  const box = boxOnPicture(picture, location, 4);
  expect(box).toEqual({ x: 138, y: 68, width: 204, height: 54 });
  expect(locationOnPicture(picture, box, 4)).toEqual(location);
});
