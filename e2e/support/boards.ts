import type { Asker } from '../../backend/people/access';
import { Boards, type StoredGrid, knownGrids, newGrid, newPanel } from '../../backend/boards/boards';
import type { Store } from '../../backend/store/store';

const maker: Asker = { id: '', name: 'Dadez Beispiel', roles: ['Administrator'], groups: [] };

interface BoardPlan {
  /** Absent: a new board. */
  id?: number;
  /** The names of the tiles, row by row; an empty one leaves its place free. */
  tiles: string[][];
  /** The boards behind the tiles, by name. */
  leadsTo?: Record<string, number>;
  /** What else differs from a usual board, such as an editing space. Rows and columns follow from the tiles. */
  settings?: Partial<StoredGrid>;
}

/** Makes a board of tiles that look like those of the example world, but are silent. Gives its id. */
export function makeBoard(store: Store, { id, tiles, leadsTo = {}, settings }: BoardPlan): number {
  const boards = new Boards(store);
  const faces = boards.panels.all().flatMap(({ panelContentDescriptors: [face] }) => face ?? []);
  const gridId = id ?? boards.grids.nextId();
  const design = boards.grids.get(knownGrids.home)?.design;
  return store.transaction(() => {
    for (const former of boards.panels.where('parentGridId', gridId)) boards.panels.remove(former.id);
    boards.grids.put({ ...newGrid(gridId, tiles.length, tiles[0]?.length ?? 0, maker), design, ...settings });
    tiles.forEach((names, row) =>
      names.forEach((name, column) => {
        if (!name) return;
        const panelId = boards.panels.nextId();
        const face = structuredClone(faces[panelId % faces.length]);
        for (const { content } of face?.layoutContent.cells ?? []) {
          content.audioContents = [];
          for (const text of content.textContents) text.text = name;
        }
        boards.panels.put({
          ...newPanel({ id: panelId, parentGridId: gridId, row, column }, maker),
          name,
          panelContentDescriptors: face ? [face] : [],
          navigationGridId: leadsTo[name],
        });
      }),
    );
    return gridId;
  });
}
