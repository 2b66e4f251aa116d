import type { LocationRecord } from '../../../model/mappers/records/boxed-content.record';

/** Where a new box lies on its picture unless somebody has drawn it. */
export function locationOf(width: number, height: number): LocationRecord {
  return { x: 30, y: 30, width, height };
}

/** In percent of the picture. */
export interface BoxSize {
  width: number;
  height: number;
}

/** How a box is played among the others of its picture. */
export function playOrder(playWithPreviousSimultaneously = false, playAfterDelay = 0) {
  return { playWithPreviousSimultaneously, playAfterDelay };
}
