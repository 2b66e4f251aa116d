import { NavigationMode } from '../../model/options/navigation-mode';

/**
 * The boards passed through, oldest first. A calendar view stands here as its negated id, behind the board from which it
 * was opened: views and boards are counted separately, so their bare ids could not be told apart.
 * `learningPathStop` stands for the learning path that the tab is on, which remembers the levels within it itself.
 */
export type WayBack = number[];

export const learningPathStop = 0;

/** Where the user is: one of the two. */
export type Stop = { gridId: number } | { calendarViewId: number };

/** Boards can lead in a circle: a way back without end would make an address that no server takes. */
const longestWayBack = 100;

/** The way back after a step that leaves `present`. */
export function changedWayBack(wayBack: WayBack, mode: NavigationMode, present: Stop): WayBack {
  switch (mode) {
    case NavigationMode.NAVIGATION_PUSH:
      return withStop(wayBack, present);
    case NavigationMode.NAVIGATION_POP:
      return wayBack.slice(0, -1);
    case NavigationMode.NAVIGATION_CLEAR:
      return [];
    default:
      return wayBack;
  }
}

export function withStop(wayBack: WayBack, stop: Stop): WayBack {
  const [id, entry] = 'gridId' in stop ? [stop.gridId, stop.gridId] : [stop.calendarViewId, -stop.calendarViewId];
  return id > 0 ? [...wayBack, entry].slice(-longestWayBack) : wayBack;
}

export function lastStop(wayBack: WayBack): Stop | 'learning path' | undefined {
  const last = wayBack.at(-1);
  if (last === undefined) return undefined;
  if (last === learningPathStop) return 'learning path';
  return last < 0 ? { calendarViewId: -last } : { gridId: last };
}

export function boardsOf(wayBack: WayBack): number[] {
  return wayBack.filter((id) => id > 0);
}
