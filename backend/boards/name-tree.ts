import type { NameTreeRecord } from '../../app/model/mappers/records/name-tree.record';
import { type Boards, knownGrids, type StoredPanel } from './boards';

/**
 * The names of all panels, each above those of the board behind it. The learning system has a tree of its own.
 * @param mayRead what isn't for somebody is left out, with all that lies below
 * @param markTime hours for which panels count as new where neither they nor those above say so
 */
export function nameTree(boards: Boards, mayRead: (panel: StoredPanel) => boolean, markTime: number): NameTreeRecord[] {
  const byGrid = new Map<number, StoredPanel[]>();
  for (const panel of boards.panels.all()) byGrid.set(panel.parentGridId, [...(byGrid.get(panel.parentGridId) ?? []), panel]);

  const below = (gridId: number, inheritedMarkTime: number, above: number[]): NameTreeRecord[] =>
    (byGrid.get(gridId) ?? []).filter(mayRead).map(({ id, name, settings, lastSignificantChange, navigationGridId }) => {
      const newPanelMarkTime = settings.newPanelMarkingTime ?? inheritedMarkTime;
      const leadsOn = navigationGridId && !above.includes(navigationGridId); // boards may lead in a circle
      const children = leadsOn ? below(navigationGridId, newPanelMarkTime, [...above, navigationGridId]) : [];
      return { id, name, isHit: true, lastSignificantChange, newPanelMarkTime, children, navigationGridId: navigationGridId ?? undefined };
    });

  const learningSystem: NameTreeRecord = {
    id: 0,
    name: 'Lernsystem',
    isHit: false,
    lastSignificantChange: new Date(0).toISOString(),
    newPanelMarkTime: 0,
    children: below(knownGrids.learning, 0, [knownGrids.learning]),
    navigationGridId: knownGrids.learning,
  };
  return [...below(knownGrids.home, markTime, [knownGrids.home]), learningSystem];
}
