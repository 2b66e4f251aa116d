/*
 * Replaces the home board of the example world with boards of known size, so that the benchmark
 * compares like with like. The former tiles serve as patterns: they are read first, then removed
 * from the store, and copied in turn onto each new board.
 */
import type { Asker } from '../../backend/access';
import { Boards, newGrid, newPanel } from '../../backend/boards';
import type { Store } from '../../backend/store';

/** Boards that the benchmark opens, by the number of their tiles. */
export interface ExampleBoards {
  home: number;
  next: number;
  large: number;
}

const maker: Asker = { id: '', name: 'Bench', roles: ['Administrator'], groups: [] };

/** A home board of 30 tiles, of which the first leads to another of 30 and the second to one of 200; none has a sound. */
export function addExampleBoards(store: Store): ExampleBoards {
  const boards = new Boards(store);
  const home = 1;
  const former = boards.panels.where('parentGridId', home);
  const content = former[0]?.panelContentDescriptors[0];
  if (!content) throw new Error('The example world has no tile to copy');
  for (const { id } of former) boards.panels.remove(id);

  const fill = (id: number, rows: number, columns: number, name: string, targets: number[] = []) => {
    // The home board is filled last, and its design is read before put replaces it, so all three
    // boards share that design.
    boards.grids.put({ ...newGrid(id, rows, columns, maker), design: boards.grids.get(home)?.design });
    for (let index = 0; index < rows * columns; index++) {
      const place = { parentGridId: id, row: Math.floor(index / columns), column: index % columns };
      const source = former[index % former.length]?.panelContentDescriptors[0] ?? content;
      // A deep copy, since the next line empties the sounds and several tiles come from the same
      // source.
      const tile = structuredClone(source);
      for (const cell of tile.layoutContent.cells) cell.content.audioContents = [];
      boards.panels.put({
        ...newPanel({ ...place, id: boards.panels.nextId() }, maker),
        name: `${name} ${index + 1}`,
        panelContentDescriptors: [tile],
        navigationGridId: targets[index],
      });
    }
    return id;
  };
  // The home board needs the ids of both others as targets; its tiles from the third on find no
  // target and lead nowhere.
  const next = fill(boards.grids.nextId(), 5, 6, 'Nächste');
  const large = fill(boards.grids.nextId(), 10, 20, 'Viele');
  fill(home, 5, 6, 'Start', [next, large]);
  return { home, next, large };
}
