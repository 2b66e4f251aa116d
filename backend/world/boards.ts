/*
 * Puts the boards of the example world into the store: one for learning, one for the tiles of
 * calendars, and the home board with its topics. The topics come from modules of their own and
 * mostly get their colour here. One BoardFiller adds all three boards and connects them, and only
 * then are the deleted tiles made.
 */
import { Boards, knownGrids } from '../boards/boards';
import { found } from '../store/refusal';
import type { Store } from '../store/store';
import { awkwardCases } from './awkward-cases';
import { colorTemplates, gradient } from './colors';
import { boardExamples } from './examples';
import { BoardFiller, shows, speaks, type Tile } from './tiles';
import { day, hello } from './topics/day';
import { family } from './topics/family';
import { feelings } from './topics/feelings';
import { food } from './topics/food';
import { health } from './topics/health';
import { help } from './topics/help';
import { learning } from './topics/learning';
import { leisure } from './topics/leisure';
import { ways } from './topics/ways';
import { work } from './topics/work';

const weather: Tile = {
  ...shows(
    'Wetter',
    'sun-behind-cloud',
    { picture: 'sun', text: 'Heute scheint die Sonne.' },
    { picture: 'sunglasses', text: 'Denk an die Sonnenbrille.' },
  ),
  color: 'weather',
};

/** Four by three: whoever can't read finds the topics by picture, place and colour. */
const home: Tile[] = [
  { ...food, color: 'food' },
  { ...feelings, color: 'feelings' },
  weather,
  hello,
  { ...work, color: 'work' },
  { ...leisure, color: 'leisure' },
  { ...help, color: 'help' },
  { ...day, color: 'day' },
  { ...health, color: 'health' },
  { ...family, color: 'family' },
  { ...learning, color: 'learning' },
  { ...ways, color: 'ways' },
];

/** Beside the board, where only editors look. */
const forStaff: Tile[] = [
  { ...boardExamples, place: [0, 4] },
  { ...awkwardCases, place: [1, 4] },
];

/** Deleted from the home board. The place of the first is free, that of the second is taken by now. */
const deleted: Tile[] = [
  { ...speaks('Schneemann bauen', 'snowman-without-snow'), place: [2, 4] },
  { ...speaks('Schlitten fahren', 'sled'), place: [0, 0] },
];

export function fillBoards(store: Store): void {
  const boards = new Boards(store);
  for (const template of colorTemplates()) boards.colorTemplates.put(template);
  const filler = new BoardFiller(store);
  filler.addBoard({ tiles: [], rows: 2, color: 'learning' }, knownGrids.learning);
  // Both boards start without tiles. fillCalendars puts the weekdays and ten events on this one
  // later, so it has to run after fillBoards.
  filler.addBoard({ tiles: [], rows: 3, columns: 7, color: 'day' }, knownGrids.calendarPanels);
  const morningSky = () => gradient('to bottom', '#cfe9fb', '#fdf6ec');
  // The twelve topics fill three rows of four. Places count from 0, so column 4 of the staff's
  // tiles is the fifth, the one that editingColumns adds.
  filler.addBoard(
    { tiles: [...home, ...forStaff], rows: 3, columns: 4, editingColumns: 1, color: 'plain', background: morningSky },
    knownGrids.home,
  );
  filler.connect();
  // Deleted tiles are first made like others, so that they have complete records. Each is copied
  // to the deleted ones before its removal, for afterwards there would be nothing left to read.
  for (const id of filler.fill(knownGrids.home, deleted)) {
    boards.deletedPanels.put(found(boards.panels.get(id)));
    boards.panels.remove(id);
  }
}
