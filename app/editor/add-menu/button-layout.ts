/** Pixels. */
const EDGES = 20;
const OVERFLOW_BUTTON = 145;
const LEAST_REST = 50;

/**
 * How many of the buttons, from the first on, have room in the bar; the others go into its overflow.
 * @param widths of all buttons, in pixels, as are the others
 */
export function countFitting(widths: readonly number[], barWidth: number, gap: number): number {
  let total = widths.reduce((sum, width) => sum + width, 0);
  const inside = barWidth - EDGES;
  const available = total + OVERFLOW_BUTTON > inside ? inside - OVERFLOW_BUTTON : inside;
  let count = widths.length;
  while (count > 0 && available - total - gap * count < LEAST_REST) total -= widths[--count];
  return count;
}

/** Fingers need more room between the buttons. */
export function gapBetween(isTouched: boolean, { innerWidth, innerHeight }: Pick<Window, 'innerWidth' | 'innerHeight'>): number {
  if (!isTouched) return 8;
  return innerHeight <= 770 && innerWidth <= 1024 ? 30 : 20;
}
