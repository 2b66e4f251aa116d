import type { NameTreeRecord } from '../../app/model/mappers/records/name-tree.record';
import { type Boards, knownGrids, type PanelDigest } from './boards';

/**
 * The names of all panels, each above those of the board behind it. The learning system has a tree of its own, and so have
 * the boards that were made for one person, group or terminal.
 * @param privateBoards the names of their owners, by board: no panel leads to them
 * @param mayRead what isn't for somebody is left out, with all that lies below
 * @param markTime hours for which panels count as new where neither they nor those above say so
 */
export function nameTree(
  boards: Boards,
  mayRead: (panel: PanelDigest) => boolean,
  markTime: number,
  privateBoards: ReadonlyMap<number, string> = new Map(),
): NameTreeRecord[] {
  const byGrid = new Map<number, PanelDigest[]>();
  for (const panel of boards.panelDigests.all()) {
    const beside = byGrid.get(panel.parentGridId);
    if (beside) beside.push(panel);
    else byGrid.set(panel.parentGridId, [panel]);
  }

  const below = (gridId: number, inheritedMarkTime: number, above: number[]): NameTreeRecord[] =>
    (byGrid.get(gridId) ?? []).filter(mayRead).map(({ id, name, newPanelMarkingTime, lastSignificantChange, navigationGridId }) => {
      const newPanelMarkTime = newPanelMarkingTime ?? inheritedMarkTime;
      const leadsOn = navigationGridId && !above.includes(navigationGridId); // boards may lead in a circle
      const children = leadsOn ? below(navigationGridId, newPanelMarkTime, [...above, navigationGridId]) : [];
      return { id, name, isHit: true, lastSignificantChange, newPanelMarkTime, children, navigationGridId: navigationGridId ?? undefined };
    });

  const treeOf = (id: number, name: string, gridId: number, newPanelMarkTime: number): NameTreeRecord => ({
    id,
    name,
    isHit: false,
    lastSignificantChange: new Date(0).toISOString(),
    newPanelMarkTime,
    children: below(gridId, newPanelMarkTime, [gridId]),
    navigationGridId: gridId,
  });
  return [
    ...below(knownGrids.home, markTime, [knownGrids.home]),
    ...Array.from(privateBoards, ([gridId, name]) => treeOf(-gridId, name, gridId, markTime)),
    treeOf(0, 'Lernsystem', knownGrids.learning, 0),
  ];
}
