import type { Size } from '../../../model/size';

/**
 * Dots across the smaller side of what is covered, at most. People still know a familiar face that is drawn with about seven
 * by ten dots.
 */
const DOTS = 6;
/** What the strongest setting adds where the least would be enough. */
const FURTHER_STRENGTH = 20;

/** Edge length of the blocks in a pixelated picture (pixels). */
export function blockSize(strength: number, covered: readonly Size[]): number {
  return Math.max(strength, leastToHide(strength, covered), 1);
}

/** Radius of the blur in a picture (pixels). */
export function blurRadius(strength: number, { width, height }: Size, covered: readonly Size[]): number {
  return Math.max(Math.floor(Math.max(width, height) / (1000 / strength)), leastToHide(strength, covered), 1);
}

/**
 * Hides a face as large as the largest thing that is covered, however weak the setting is. Above that, too, a stronger setting
 * hides more: otherwise it would seem to do nothing.
 */
function leastToHide(strength: number, covered: readonly Size[]): number {
  const largest = Math.max(0, ...covered.map(({ width, height }) => Math.min(width, height)));
  return Math.ceil((largest / DOTS) * (1 + strength / FURTHER_STRENGTH));
}
