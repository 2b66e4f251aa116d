import type { Point } from '../../core/resources/tasks/guess-data';

/** Place of the point that lies closest, if one is closer than `limit`; of several the first. */
export function nearestPoint(points: readonly Point[], { x, y }: Point, limit: number): number | undefined {
  const distances = points.map((point) => Math.hypot(point.x - x, point.y - y));
  const shortest = Math.min(...distances);
  return shortest < limit ? distances.indexOf(shortest) : undefined;
}
