/*
 * Counts touches on panels and reports them per panel or by time. Both reports first collect the
 * panels of a board that the asker may read, with the boards below if wanted, and then ask Clicks
 * for the touches within a range. Times are wall-clock times handled as UTC throughout, so no time
 * zone may shift them.
 */
import type { FastifyInstance } from 'fastify';
import { Boards, type StoredPanel } from '../boards/boards';
import { Clicks } from '../boards/clicks';
import { Rights } from '../people/rights';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

interface Range {
  includeSubLevels: boolean;
  /** Both are wall-clock time, though they end in "Z". */
  startTime: string;
  endTime: string;
}

/**
 * The schema names the types because a query arrives as text.
 */
const range = { ...numbered, querystring: fields({ includeSubLevels: 'boolean', startTime: 'string', endTime: 'string' }) };
/**
 * In the order of getUTCDay, where 0 is Sunday.
 */
const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

function between(start: string, end: string) {
  // Both ends belong to the range. A date that can't be read becomes NaN, with which no comparison
  // is true, so nothing is counted.
  const [first, last] = [Date.parse(start), Date.parse(end)];
  return (hour: Date) => hour.getTime() >= first && hour.getTime() <= last;
}

/** How often the panels of boards are touched. */
export function statisticRoutes(core: FastifyInstance, { store }: Services): void {
  const clicks = new Clicks(store);
  const boards = new Boards(store);

  /** Also what lies in the recycle bin: people have touched it all the same. */
  const panelsOn = (gridId: number): StoredPanel[] => [
    ...boards.panels.where('parentGridId', gridId),
    ...boards.deletedPanels.where('parentGridId', gridId).map((panel) => ({ ...panel, name: `${panel.name} (gelöscht)` })),
  ];
  /** What is closed to somebody isn't named to him, nor what lies behind it. */
  const panelsOf = (gridId: number, withSubLevels: boolean, rights: Rights, seen = [gridId]): StoredPanel[] =>
    panelsOn(gridId).flatMap((panel) => {
      // Returns before the boards below are looked at, so they are left out with the panel.
      if (!rights.may('Read', panel)) return [];
      const below = panel.navigationGridId;
      if (!withSubLevels || !below || seen.includes(below)) return panel; // boards may lead in a circle
      // All levels share this one array, so a board that two panels lead to is counted once. If 1
      // leads to 2 and 2 back to 1, `seen` is 1, then 1 and 2, and the way back ends there.
      seen.push(below);
      return [panel, ...panelsOf(below, true, rights, seen)];
    });

  core.post<Numbered>('/statistics/clicks/:id', { schema: numbered }, async ({ params }) => clicks.add(params.id));

  core.get<Numbered & { Querystring: Range }>('/statistics/clicks/:id', { schema: range }, ({ params, query, asker }) => {
    const isWanted = between(query.startTime, query.endTime);
    const rights = new Rights(store, asker);
    // The last argument keeps touches from being told by panels that the asker may not read.
    const counted = panelsOf(params.id, query.includeSubLevels, rights).map(({ id, name, linkedPanelId }) => ({
      id,
      name,
      linkedPanelId,
      ...clicks.of(id, isWanted, (linking) => rights.may('Read', linking)),
    }));
    const isThere = (panel?: StoredPanel) => !!panel && !boards.isLeft(panel.parentGridId);
    // Panels without touches are listed only while they still exist. Deleted ones aren't among
    // `boards.panels`, so they stay only if they were touched in the range.
    return counted.filter(({ id, clickCountTotal }) => clickCountTotal > 0 || isThere(boards.panels.get(id)));
  });

  /** The same touches by hour, weekday, month and year. */
  core.get<Numbered & { Querystring: Range }>('/statistics/clicks/frequency/:id', { schema: range }, ({ params, query, asker }) => {
    // One map serves all four divisions, as their labels can't be confused: "15:00", "Monday", "3"
    // and "2024".
    const counts = new Map<string, number>();
    const panelIds = panelsOf(params.id, query.includeSubLevels, new Rights(store, asker)).map(({ id }) => id);
    for (const { hour, count } of clicks.hours(panelIds, between(query.startTime, query.endTime))) {
      // Hours are counted from 1, like months.
      const labels = [`${hour.getUTCHours() + 1}:00`, weekdays[hour.getUTCDay()], hour.getUTCMonth() + 1, hour.getUTCFullYear()];
      // Three touches at 14 o'clock on a Monday in March 2024 add 3 to each of "15:00", "Monday",
      // "3" and "2024". The totals therefore make sense only within one division.
      for (const label of labels.map(String)) counts.set(label, (counts.get(label) ?? 0) + count);
    }
    return [...counts].map(([label, count]) => ({ label, count }));
  });

  // Both dates are inclusive here as well, since `between` is used again.
  const cut = { ...numbered, querystring: fields({ cutonDate: 'string', cutoffDate: 'string' }) };
  core.delete<Numbered & { Querystring: { cutonDate: string; cutoffDate: string } }>(
    '/statistics/clicks/:id',
    { schema: cut },
    async ({ params, query }) => store.transaction(() => clicks.remove(params.id, between(query.cutonDate, query.cutoffDate))),
  );
}
