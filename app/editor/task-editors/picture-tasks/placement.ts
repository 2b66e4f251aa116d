import type { LocationRecord } from '../../../model/mappers/records/boxed-content.record';

/** In percent of the picture. */
export interface Shift {
  x: number;
  y: number;
}

/** How far a thing may go. */
export type Limits = 'inside' | 'anywhere';

const LEAST_SIZE = 2;
/** Labels may be larger than their picture, but not without end. */
const LARGEST_SIZE = 125;

export function moved({ x, y, width, height }: LocationRecord, shift: Shift, limits: Limits): LocationRecord {
  const place = { x: x + shift.x, y: y + shift.y, width, height };
  if (limits === 'anywhere') return place;
  return { ...place, x: clamp(place.x, 0, 100 - width), y: clamp(place.y, 0, 100 - height) };
}

/** The corner at the lower right follows. */
export function resized({ x, y, width, height }: LocationRecord, shift: Shift, limits: Limits): LocationRecord {
  const [mostWidth, mostHeight] = limits === 'inside' ? [100 - x, 100 - y] : [LARGEST_SIZE, LARGEST_SIZE];
  return { x, y, width: clamp(width + shift.x, LEAST_SIZE, mostWidth), height: clamp(height + shift.y, LEAST_SIZE, mostHeight) };
}

/** What the arrow keys do; nothing for other keys. */
export function shiftOf({ key, shiftKey }: Pick<KeyboardEvent, 'key' | 'shiftKey'>): Shift | undefined {
  const step = shiftKey ? 5 : 1;
  return (
    { ArrowLeft: { x: -step, y: 0 }, ArrowRight: { x: step, y: 0 }, ArrowUp: { x: 0, y: -step }, ArrowDown: { x: 0, y: step } } as Partial<
      Record<string, Shift>
    >
  )[key];
}

function clamp(value: number, least: number, most: number): number {
  return Math.max(least, Math.min(most, value));
}
