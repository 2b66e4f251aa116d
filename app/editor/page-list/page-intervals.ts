const LONGEST = 999;

/** An interval as somebody has typed it, within its bounds; absent for an empty field. */
export function validateInterval(seconds: number | undefined): number | undefined {
  return seconds === undefined ? undefined : Math.min(Math.max(seconds, 0), LONGEST);
}

interface WithInterval {
  interval?: number | null;
}

/** Whether all pages are shown as long as this one, so that people may want to change them together. */
export function areIntervalsAlike(pages: readonly WithInterval[], reference: WithInterval | undefined, panelInterval: number): boolean {
  const expected = reference?.interval ?? undefined;
  return pages.every(({ interval }) => (interval ?? undefined) === expected || (interval == null && expected === panelInterval));
}
