const format = new Intl.NumberFormat('de-DE', { maximumFractionDigits: 2 });

/** As people write them: sums of 0.1 and 0.2 aren't quite 0.3. */
export function pointsText(points: number): string {
  return format.format(points);
}
