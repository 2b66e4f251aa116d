import { clickedOffset, draggedOffset, thumbHeight, thumbTop } from './scroll-geometry';

const tall = { content: 1000, visible: 200, track: 200 };
const endless = { content: 100_000, visible: 200, track: 200 };

it('makes the thumb as large a part of the track as is seen of the content, but never too small to catch', () => {
  expect([thumbHeight(tall), thumbHeight(endless)]).toEqual([40, 30]);
});

it.each([tall, endless])('moves content and thumb together, from end to end', (geometry) => {
  const end = geometry.content - geometry.visible;
  const way = geometry.track - thumbHeight(geometry);
  expect(thumbTop(geometry, 0)).toBe(0);
  expect(thumbTop(geometry, end)).toBeCloseTo(way);
  expect(draggedOffset(geometry, 0, way)).toBeCloseTo(end);
  const position = 120;
  const offset = clickedOffset(geometry, position);
  expect(thumbTop(geometry, offset) + thumbHeight(geometry) / 2).toBeCloseTo(position);
});
