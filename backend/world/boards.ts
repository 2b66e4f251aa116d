import type { ContentDescriptorRequest } from '../../app/model/mappers/records/content-descriptor.record';
import type { Asker } from '../access';
import { Boards, type ColorTemplate, knownGrids, newGrid, newPanel, newPanelSettings } from '../boards';
import { storePages } from '../contents';
import type { Store } from '../store';
import { picture, speech } from './pictures';

/** A tile: its name, its picture, and what lies behind it. */
interface Tile {
  name: string;
  picture: string;
  board?: Tile[];
  /** Pages with one picture and one text each. */
  pages?: { picture: string; text: string }[];
}

/** Boards of the example world belong to nobody in particular. */
const maker: Asker = { id: '', name: 'Dadez Beispiel', roles: ['Administrator'], groups: [] };

const home: Tile[] = [
  {
    name: 'Essen und Trinken',
    picture: 'fork-and-knife-with-plate',
    board: [
      { name: 'Speiseplan', picture: 'pot-of-food', pages: [{ picture: 'spaghetti', text: 'Heute gibt es Spaghetti.' }, { picture: 'shortcake', text: 'Zum Nachtisch gibt es Kuchen.' }] },
      { name: 'Ich habe Durst', picture: 'glass-of-milk' },
      { name: 'Ich habe Hunger', picture: 'hamburger' },
    ],
  },
  {
    name: 'Gefühle',
    picture: 'smiling-face-with-smiling-eyes',
    board: [
      { name: 'Mir geht es gut', picture: 'beaming-face-with-smiling-eyes' },
      { name: 'Ich bin traurig', picture: 'crying-face' },
      { name: 'Ich bin müde', picture: 'sleeping-face' },
    ],
  },
  { name: 'Wetter', picture: 'sun-behind-cloud', pages: [{ picture: 'sun', text: 'Heute scheint die Sonne.' }] },
  { name: 'Arbeit', picture: 'hammer-and-wrench' },
  { name: 'Freizeit', picture: 'soccer-ball' },
  { name: 'Hilfe', picture: 'sos-button' },
];

const colors: ColorTemplate = {
  id: 1,
  name: 'Dadez',
  colors: [{ normal: '#ffffffff', hover: '#eaf3f9ff', down: '#cfe3f1ff' }],
  secondaryEnabled: false,
  columnColored: false,
};

export function fillBoards(store: Store): void {
  const boards = new Boards(store);
  boards.colorTemplates.put(colors);
  const plain = { type: 'solid', solidColor: '#ffffffff', gradientConfig: { direction: 'to bottom', gradientColors: [] }, imageConfig: { url: '', opacity: 1 } };
  const design = { templateId: colors.id, gridBackground: plain };
  for (const id of Object.values(knownGrids)) boards.grids.put({ ...newGrid(id, 2, 3, maker), design });
  fillGrid(store, boards, knownGrids.home, home);
}

/** Places tiles row by row. */
function fillGrid(store: Store, boards: Boards, gridId: number, tiles: Tile[]): void {
  const columns = boards.grids.get(gridId)?.columns ?? 3;
  tiles.forEach((tile, index) => {
    const place = { parentGridId: gridId, row: Math.floor(index / columns), column: index % columns };
    const panel = newPanel({ ...place, id: boards.panels.nextId() }, maker);
    let navigationGridId: number | undefined;
    if (tile.board) {
      navigationGridId = boards.grids.put(newGrid(boards.grids.nextId(), Math.ceil(tile.board.length / 3), 3, maker)).id;
      fillGrid(store, boards, navigationGridId, tile.board);
    }
    if (tile.pages) boards.pages.put({ id: panel.id, pages: storePages(store, tile.pages.map((page, order) => cell(store, order + 1, page.picture, page.text))) });
    boards.panels.put({
      ...panel,
      name: tile.name,
      navigationGridId,
      hasPageContent: !!tile.pages,
      settings: newPanelSettings,
      panelContentDescriptors: storePages(store, [cell(store, 1, tile.picture, tile.name)]),
    });
  });
}

/** One cell with a picture, a text below it, and the text spoken. */
function cell(store: Store, order: number, pictureName: string, text: string): ContentDescriptorRequest {
  const style = { bold: false, italic: false, underline: false, fontFamily: 'Roboto, sans-serif', scale: 1, color: '#000000' };
  const transcriptionData = { text, speed: 1, voice: 'de-DE-ConradNeural' };
  return {
    order,
    hasSignificantChanges: false,
    layoutContent: {
      columnTemplate: '1fr',
      rowTemplate: '1fr',
      cells: [
        {
          columnStart: 1,
          columnEnd: 2,
          rowStart: 1,
          rowEnd: 2,
          content: {
            pictureContents: [{ file: picture(store, pictureName), style: { scaleType: 2, size: 100 } }],
            textContents: [{ text, position: 'Bottom', style }],
            audioContents: [{ file: speech(store, text), volume: 1, startsAt: 0, transcriptionData }],
            pictureWithContents: [],
            videoContents: [],
            pdfContents: [],
            webContents: [],
            gameContents: [],
            youTubeContents: [],
          },
        },
      ],
    },
  };
}
