import { type Boards, knownGrids } from '../boards/boards';
import type { Store } from '../store/store';
import { fullName, type Person } from './people';

/** Somebody or something that starts on a board. */
type Owner = { id: string; rootGridId?: number | null } & ({ name: string } | Pick<Person, 'firstName' | 'lastName'>);

/** A board on which its owner no longer starts. */
interface LeftBoard {
  /** Of the board. */
  id: number;
  ownerId: string;
  /** The owner's, who may be gone. */
  name?: string;
}

const leftBoards = (store: Store) => store.records<LeftBoard>('left boards');

const nameOf = (owner: Owner) => ('name' in owner ? owner.name : fullName(owner));

/**
 * What staff have made on the start board of a person, a group or a terminal stays his.
 *
 * @param now what has become of him; absent: he is gone
 */
export function rememberBoard(store: Store, former: Owner, now?: Owner): void {
  const { id: ownerId, rootGridId: id } = former;
  if (id && id !== knownGrids.home && id !== now?.rootGridId) leftBoards(store).put({ id, ownerId, name: nameOf(former) });
}

/** The boards to which no panel leads, with the names of the people, groups and terminals that they were made for. */
export function privateBoards(store: Store, boards: Boards): Map<number, string> {
  const owners = ['people', 'terminals', 'groups'].flatMap((kind) => store.records<Owner>(kind).all());
  const names = new Map(owners.map((owner) => [owner.id, nameOf(owner)]));
  const found = new Map<number, string>(); // several may share one
  for (const { id, ownerId, name = 'Private Ebene' } of leftBoards(store).all())
    if (boards.grids.get(id)) found.set(id, names.get(ownerId) ?? name);
  for (const owner of owners) if (owner.rootGridId) found.set(owner.rootGridId, nameOf(owner));
  for (const id of found.keys()) if (id === knownGrids.home || boards.panelAbove(id)) found.delete(id);
  return found;
}
