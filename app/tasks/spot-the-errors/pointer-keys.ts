import type { Point } from '../../core/resources/tasks/guess-data';

/** Percent of the picture; the small steps are for what lies close together. */
const STEP = 5;
const SMALL_STEP = 1;

const directions: Record<string, Point> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/** Where an arrow key leads, nothing for other keys. With Shift it takes small steps. */
export function moveByKey({ x, y }: Point, { key, shiftKey }: Pick<KeyboardEvent, 'key' | 'shiftKey'>): Point | undefined {
  const direction = directions[key];
  const step = shiftKey ? SMALL_STEP : STEP;
  return direction && { x: within(x + step * direction.x), y: within(y + step * direction.y) };
}

function within(percent: number): number {
  return Math.min(100, Math.max(0, percent));
}
