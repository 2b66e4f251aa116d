import type { Size } from '../../model/size';
import type { Rectangle } from './areas';

/** A side of a box, or its middle. */
export type Snap = 'start' | 'center' | 'end';
export type Edge = 'top' | 'right' | 'bottom' | 'left';

/** Something that boxes are aligned with. */
export interface GuideLineStop {
  position: number;
  snap: Snap;
  /** Absent: the area itself. */
  box?: Rectangle;
}

interface SnappingPoint {
  guide: number;
  snap: Snap;
}

export interface Guide {
  guideLine: GuideLineStop;
  /** What of the moving box comes to lie on it. */
  snap: Snap;
}

/** By the direction in which the positions are measured: guides along `x` stand upright. */
export interface ByAxis<Value> {
  x: Value;
  y: Value;
}

export type Guides = Partial<ByAxis<Guide>>;

/** Pixels. */
const SNAP_DISTANCE = 5;
const parts: Record<Snap, number> = { start: 0, center: 0.5, end: 1 };
const snaps: readonly Snap[] = ['start', 'center', 'end'];
const lengths = { x: 'width', y: 'height' } as const;

/** The area first, then the other boxes in their order. */
export function getGuideLineStops(area: Size, others: readonly Rectangle[]): ByAxis<GuideLineStop[]> {
  const stopsOf = (box: Rectangle, axis: 'x' | 'y') =>
    snaps.map((snap) => ({ position: box[axis] + parts[snap] * box[lengths[axis]], snap }));
  const along = (axis: 'x' | 'y') => [
    ...stopsOf({ x: 0, y: 0, ...area }, axis),
    ...others.flatMap((box) => stopsOf(box, axis).map((stop) => ({ ...stop, box }))),
  ];
  return { x: along('x'), y: along('y') };
}

/** @param box with its border */
export function getObjectSnappingPoints(box: Rectangle): ByAxis<SnappingPoint[]> {
  const along = (axis: 'x' | 'y') => snaps.map((snap) => ({ guide: box[axis] + parts[snap] * box[lengths[axis]], snap }));
  return { x: along('x'), y: along('y') };
}

/** Of a box that is being resized only the edges that move. */
export function getObjectSnappingPointsForEdges(box: Rectangle, edges: readonly Edge[]): ByAxis<SnappingPoint[]> {
  const { x, y } = getObjectSnappingPoints(box);
  const moved = (points: SnappingPoint[], start: Edge, end: Edge) =>
    points.filter(({ snap }) => (snap === 'start' && edges.includes(start)) || (snap === 'end' && edges.includes(end)));
  return { x: moved(x, 'left', 'right'), y: moved(y, 'top', 'bottom') };
}

/** The nearest stop within reach in each direction; of equally near ones the first. */
export function getGuideLines(stops: ByAxis<GuideLineStop[]>, points: ByAxis<SnappingPoint[]>): Guides {
  return { x: nearest(stops.x, points.x), y: nearest(stops.y, points.y) };
}

function nearest(stops: readonly GuideLineStop[], points: readonly SnappingPoint[]): Guide | undefined {
  let found: Guide | undefined;
  let least = SNAP_DISTANCE;
  for (const guideLine of stops) {
    for (const { guide, snap } of points) {
      const distance = Math.abs(guideLine.position - guide);
      if (distance >= least) continue;
      least = distance;
      found = { guideLine, snap };
    }
  }
  return found;
}

/** The box with its points on the guides. */
export function movedOnto(box: Rectangle, guides: Guides): Rectangle {
  const along = (axis: 'x' | 'y') => {
    const guide = guides[axis];
    return guide ? guide.guideLine.position - parts[guide.snap] * box[lengths[axis]] : box[axis];
  };
  return { ...box, x: along('x'), y: along('y') };
}

/** The box with its moved edges on the guides; the edges across from them stay. */
export function resizedOnto(box: Rectangle, guides: Guides): Rectangle {
  const resized = { ...box };
  for (const axis of ['x', 'y'] as const) {
    const guide = guides[axis];
    if (!guide) continue;
    const { position } = guide.guideLine;
    const length = lengths[axis];
    if (guide.snap === 'end') resized[length] = position - box[axis];
    else Object.assign(resized, { [axis]: position, [length]: box[length] + box[axis] - position });
  }
  return resized;
}
