import type { Size } from '../size';

/** Height of a line against that of its letters, as browsers have it for "normal". */
export const LINE_HEIGHT = 1.15;

/** Pixels on each side of a text that stay free. */
export const TEXT_PADDING = 10;

/**
 * The size of a page's letters (pixels) before they are made to fit. Large areas take theirs from the whole page, so that
 * their texts are equally large.
 * @param scale as staff have chosen it for the text
 */
export function textSize(whole: Size, cell: Size, scale: number): number {
  const isSmall = cell.width < 0.8 * whole.width || cell.height < 0.8 * whole.height;
  const base = isSmall ? 0.2 * Math.min(cell.width, cell.height) : 0.15 * Math.min(whole.width, whole.height);
  return base * scale * 0.9;
}
