const LONGEST = 999;

/** An interval as somebody has typed it, in whole seconds and within its bounds; absent for an empty field. */
export function validateInterval(seconds: number | null | undefined): number | undefined {
  return seconds == null ? undefined : Math.round(Math.min(Math.max(seconds, 0), LONGEST));
}

/** Whether all pages are shown equally long, so that people may want to change them together. */
export function areIntervalsAlike(pages: readonly { interval?: number | null }[], panelInterval: number): boolean {
  return new Set(pages.map(({ interval }) => interval ?? panelInterval)).size < 2;
}
