import Konva from 'konva';
import type { Guide, Guides, Snap } from '../geometry/snapping';

const NAME = 'guide-line';
/** Pixels to either side: further than any screen. */
const REACH = 6000;
const line: Konva.LineConfig = { name: NAME, stroke: 'rgb(0, 161, 255)', listening: false };
const parts: Record<Snap, number> = { start: 0, center: 0.5, end: 1 };

/** Shows with what a box is being aligned, and marks the side of another box that it comes from. */
export function drawGuideLines(area: Konva.Group, { x: upright, y: level }: Guides): void {
  if (upright) draw(area, upright, (along, across) => [across, along], 'height', 'width');
  if (level) draw(area, level, (along, across) => [along, across], 'width', 'height');
}

export function deleteGuideLines(container: Konva.Container): void {
  container.find(`.${NAME}`).forEach((shape) => shape.destroy());
}

/** @param toPoint from where a point lies along the line, and across it */
function draw(
  area: Konva.Group,
  { guideLine: { position, snap, box } }: Guide,
  toPoint: (along: number, across: number) => [number, number],
  length: 'width' | 'height',
  breadth: 'width' | 'height',
): void {
  area.add(new Konva.Line({ ...line, points: [...toPoint(-REACH, position), ...toPoint(REACH, position)], strokeWidth: 2, dash: [4, 6] }));
  if (!box) return;
  const [start, across] = length === 'width' ? [box.x, box.y] : [box.y, box.x];
  const side = across + parts[snap] * box[breadth];
  area.add(new Konva.Line({ ...line, points: [...toPoint(start, side), ...toPoint(start + box[length], side)], strokeWidth: 4 }));
}
