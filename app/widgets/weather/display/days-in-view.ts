/** How many days of a forecast stand side by side; the others are reached by sliding. */
export function daysInView(width: number, days: number): number {
  const narrower = [500, 690, 950, 1150].filter((limit) => width >= limit).length + 1;
  return width > 1300 ? days : Math.min(days, narrower);
}
