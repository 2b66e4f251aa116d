import Konva from 'konva';
import type { CanvasArea, CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import {
  type Edge,
  type Guide,
  type Guides,
  type Snap,
  getGuideLineStops,
  getGuideLines,
  getObjectSnappingPoints,
  getObjectSnappingPointsForEdges,
} from '../geometry/snapping';
import { rectangleOf } from './box-parts';

const NAME = 'guide-line';
/** Pixels to either side: further than any screen. */
const REACH = 6000;
const line: Konva.LineConfig = { name: NAME, stroke: 'rgb(0, 161, 255)', listening: false };
const parts: Record<Snap, number> = { start: 0, center: 0.5, end: 1 };

/**
 * What a box can be aligned with: its area and the other boxes there.
 * @param moved edges; without them the whole box is being moved
 */
export function findGuides(
  box: Konva.Rect,
  { transformer }: CanvasEditorState,
  { areaGroup, dynamicContents }: CanvasArea,
  moved?: readonly Edge[],
): Guides {
  // Several boxes keep their distances to each other.
  const selected = transformer?.nodes() ?? [];
  if (selected.length > 1 && selected.includes(box)) return {};
  const frames = dynamicContents.getChildren().map((group) => (group as Konva.Group).getChildren()[0] as Konva.Rect);
  const stops = getGuideLineStops(areaGroup.size(), frames.filter((frame) => frame !== box).map(rectangleOf));
  const { x, y, width, height } = rectangleOf(box);
  const border = box.strokeWidth();
  const outline = { x: x - border / 2, y: y - border / 2, width: width + border, height: height + border };
  return getGuideLines(stops, moved ? getObjectSnappingPointsForEdges(outline, moved) : getObjectSnappingPoints(outline));
}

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
