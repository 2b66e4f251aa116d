import { type Boards, knownGrids } from '../boards/boards';
import type { Store } from '../store/store';
import { fullName, type Person } from './people';
import type { Terminal } from './terminal';

/** Somebody or something that starts on a board. */
interface Owner {
  id: string;
  rootGridId?: number | null;
}

/** A board on which its owner no longer starts. */
interface LeftBoard {
  /** Of the board. */
  id: number;
  ownerId: string;
}

const leftBoards = (store: Store) => store.records<LeftBoard>('left boards');

/** To be called before a person, a group or a terminal gets another start board: what staff have made on this one stays his. */
export function rememberBoard(store: Store, { id: ownerId, rootGridId }: Owner): void {
  if (rootGridId && rootGridId !== knownGrids.home) leftBoards(store).put({ id: rootGridId, ownerId });
}

/** The boards to which no panel leads, with the names of the people, groups and terminals that they were made for. */
export function privateBoards(store: Store, boards: Boards): Map<number, string> {
  const people = store.records<Person>('people').all();
  const owners: (Owner & { name: string })[] = [
    ...people.map((person) => ({ id: person.id, rootGridId: person.rootGridId, name: fullName(person) })),
    ...store.records<Terminal>('terminals').all(),
    ...store.records<Owner & { name: string }>('groups').all(),
  ];
  const names = new Map(owners.map(({ id, name }) => [id, name]));
  const found = new Map<number, string>(); // several may share one
  for (const { id, ownerId } of leftBoards(store).all()) if (boards.grids.get(id)) found.set(id, names.get(ownerId) ?? 'Private Ebene');
  for (const { rootGridId, name } of owners) if (rootGridId) found.set(rootGridId, name);
  for (const id of found.keys()) if (id === knownGrids.home || boards.panelAbove(id)) found.delete(id);
  return found;
}
