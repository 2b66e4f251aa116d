/*
 * Fills the store with 450 linked boards and 2,000 participants, then takes the longest frame
 * during three actions on long lists. Two people log in one after the other, an editor for the
 * search among boards and a second one for the choice of participants. All data is written before
 * the first login, so both find it complete.
 */
import type { Asker } from '../../backend/people/access';
import { type Person, newPerson } from '../../backend/people/people';
import { Boards, knownGrids, newGrid, newPanel } from '../../backend/boards/boards';
import type { Store } from '../../backend/store/store';
import { personId } from '../../backend/world/people';
import { inApplication, longestFrame } from './application';

/**
 * Together with TILES this makes the 9,000 tiles of the search.
 */
const BOARDS = 450;
const TILES = 20;
const PARTICIPANTS = 2000;

const maker: Asker = { id: '', name: 'Dadez Beispiel', roles: ['Administrator'], groups: [] };

/** The longest frame, in milliseconds, while somebody chooses from everything that a large organisation has. */
export interface LargeOrganisationFigures {
  /** The first letter in a search among 9,000 tiles. */
  treeSearch: number;
  openFilter: number;
  /** Ticking 2,000 participants at once. */
  tickAll: number;
}

export function measureLargeOrganisation(): Promise<LargeOrganisationFigures> {
  return inApplication(async ({ store, logIn }) => {
    fill(store);
    const boards = await logIn('Bearbeiter', '/menu', 'frames');
    await boards.locator('frontend-empty-panel').first().click({ button: 'right' });
    await boards.getByRole('menuitem', { name: 'Ansicht bearbeiten' }).click();
    await boards.getByRole('button', { name: 'Andere Ebene suchen' }).click();
    await boards.getByRole('treeitem').first().waitFor();
    const treeSearch = await longestFrame(boards, async () => {
      await boards.getByRole('dialog').getByPlaceholder('Suche').press('e');
      // The search has no clear end to wait for here, so a second is allowed for its slow frames
      // to occur.
      await boards.waitForTimeout(1000);
    });

    const protocols = await logIn('Bildungsbegleiter', '/user-management', 'frames');
    await protocols.getByRole('tab', { name: 'Teilnehmerprotokolle' }).click();
    await protocols.getByRole('button', { name: 'Teilnehmer auswählen' }).click();
    const openFilter = await longestFrame(protocols, async () => {
      // Disabled lists are passed over, as a click on them would open nothing.
      await protocols.locator('p-multiselect:not(.p-disabled)').first().click();
      await protocols.getByRole('option').first().waitFor();
    });
    const tickAll = await longestFrame(protocols, async () => {
      await protocols.locator('.p-multiselect-header .p-checkbox').click();
      await protocols.getByRole('option', { selected: true }).first().waitFor();
    });
    return { treeSearch, openFilter, tickAll };
  });
}

/** Boards of 20 tiles, each of which leads to further boards until there are enough; and many participants. */
function fill(store: Store): void {
  const boards = new Boards(store);
  const people = store.records<Person>('people');
  store.transaction(() => {
    const home = boards.grids.get(knownGrids.home)!;
    // The extra row gives the tile to the first new board a free place; rows count from 0, so the
    // old number of rows is the index of the new one.
    boards.grids.put({ ...home, rows: home.rows + 1 });
    const places = [{ parentGridId: knownGrids.home as number, row: home.rows, column: 0 }];
    for (let board = 1; board <= BOARDS; board++) {
      const gridId = boards.grids.nextId();
      // 4 rows of 5 must equal TILES, and the place of a tile below is reckoned with the same 5.
      boards.grids.put(newGrid(gridId, 4, 5, maker));
      // Four tiles of each board lead on: five levels below the first.
      const leading = { ...places.shift()!, id: boards.panels.nextId() };
      boards.panels.put({ ...newPanel(leading, maker), name: `Werkstatt ${board}`, navigationGridId: gridId });
      for (let tile = 0; tile < TILES; tile++) {
        const place = { parentGridId: gridId, row: Math.floor(tile / 5), column: tile % 5 };
        // places holds tiles promised to later boards, so a place is added only while boards are
        // left for it. After board 1 four wait; at board 113 the sum reaches 450 with 337 waiting,
        // exactly enough for boards 114 to 450. The queue is therefore never empty at shift and
        // ends empty.
        if (tile < 4 && board + places.length < BOARDS) places.push(place);
        else boards.panels.put({ ...newPanel({ ...place, id: boards.panels.nextId() }, maker), name: `Gerät ${board}.${tile}` });
      }
    }
    for (let number = 0; number < PARTICIPANTS; number++) {
      const name = { firstName: `Anna ${number}`, lastName: 'Muster' };
      // Counting from 10,000 gives each participant an id and a user name of their own, t0 to
      // t1999.
      people.put({ ...newPerson({ id: personId(10_000 + number), username: `t${number}`, ...name }), kind: 'student' });
    }
  });
}
