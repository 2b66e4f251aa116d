import { Boards, knownGrids } from '../boards';
import type { Store } from '../store';
import { colorTemplates, gradient } from './colors';
import { BoardFiller, leads, shows, speaks, type Tile } from './tiles';
import { leisure } from './topics/leisure';
import { work } from './topics/work';

const food = leads('Essen und Trinken', 'fork-and-knife-with-plate', {
  color: 'food',
  tiles: [
    shows('Speiseplan', 'pot-of-food', { picture: 'spaghetti', text: 'Heute gibt es Spaghetti.' }, { picture: 'shortcake', text: 'Zum Nachtisch gibt es Kuchen.' }),
    speaks('Ich habe Durst', 'glass-of-milk'),
    speaks('Ich habe Hunger', 'hamburger'),
  ],
});

const feelings = leads('Gefühle', 'smiling-face-with-smiling-eyes', {
  color: 'feelings',
  tiles: [
    speaks('Mir geht es gut', 'beaming-face-with-smiling-eyes'),
    speaks('Ich bin traurig', 'crying-face'),
    speaks('Ich bin müde', 'sleeping-face'),
  ],
});

const weather = shows('Wetter', 'sun-behind-cloud', { picture: 'sun', text: 'Heute scheint die Sonne.' });

const home: Tile[] = [food, feelings, weather, work, leisure, speaks('Hilfe', 'sos-button')];

export function fillBoards(store: Store): void {
  const boards = new Boards(store);
  for (const template of colorTemplates()) boards.colorTemplates.put(template);
  const filler = new BoardFiller(store);
  const sky = () => gradient('to bottom', '#d9eefb', '#ffffff');
  for (const id of Object.values(knownGrids)) filler.addBoard({ tiles: [], rows: 2, color: 'plain' }, id);
  filler.addBoard({ tiles: home, color: 'plain', background: sky }, knownGrids.home);
}
