import type { CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest } from '../../app/model/mappers/records/content-descriptor.record';
import type { Asker } from '../access';
import { Boards, type ColorTemplate, knownGrids, newGrid, newPanel, newPanelSettings } from '../boards';
import { storePages } from '../contents';
import type { Store } from '../store';
import { news, picture, speech, video } from './pictures';

/** A tile: its name, its picture, and what lies behind it. */
export interface Tile {
  name: string;
  picture: string;
  board?: Tile[];
  pages?: Page[];
}

/** One text, with a picture or something else above it. */
interface Page {
  text: string;
  picture?: string;
  content?: (store: Store) => Partial<CompositionContentRequest>;
}

/** Boards of the example world belong to nobody in particular. */
export const maker: Asker = { id: '', name: 'Dadez Beispiel', roles: ['Administrator'], groups: [] };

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
  {
    name: 'Arbeit',
    picture: 'hammer-and-wrench',
    board: [
      { name: 'Werkstatt', picture: 'toolbox' },
      { name: 'Garten', picture: 'potted-plant' },
    ],
  },
  {
    name: 'Freizeit',
    picture: 'soccer-ball',
    board: [
      {
        name: 'Videos',
        picture: 'television',
        pages: [
          { text: 'So geht die Sonne auf.', content: (store) => ({ videoContents: [{ manifestFile: video(store), volume: 1, startsAt: 0 }] }) },
          { text: 'Das ist ein Clip aus dem Internet.', content: () => ({ youTubeContents: [clip] }) },
        ],
      },
      {
        name: 'Nachrichten',
        picture: 'newspaper',
        pages: [{ text: 'Das ist heute passiert.', content: (store) => ({ webContents: [{ file: news(store, 'tagesschau-simple-speech'), restrictionType: 'CurrentSite', whitelist: [] }] }) }],
      },
    ],
  },
  { name: 'Hilfe', picture: 'sos-button' },
];

const clip = {
  videoId: 'sonnenlicht',
  enhancedPrivacyMode: true,
  autoplay: false,
  mute: false,
  showControls: true,
  forceClosedCaptions: false,
  closedCaptionsLanguage: '',
};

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
export function fillGrid(store: Store, boards: Boards, gridId: number, tiles: Tile[]): void {
  const columns = boards.grids.get(gridId)?.columns ?? 3;
  tiles.forEach((tile, index) => {
    const place = { parentGridId: gridId, row: Math.floor(index / columns), column: index % columns };
    const panel = newPanel({ ...place, id: boards.panels.nextId() }, maker);
    let navigationGridId: number | undefined;
    if (tile.board) {
      navigationGridId = boards.grids.put(newGrid(boards.grids.nextId(), Math.ceil(tile.board.length / 3), 3, maker)).id;
      fillGrid(store, boards, navigationGridId, tile.board);
    }
    if (tile.pages) boards.pages.put({ id: panel.id, pages: storePages(store, tile.pages.map((page, index) => cell(store, index + 1, page))) });
    boards.panels.put({
      ...panel,
      name: tile.name,
      navigationGridId,
      hasPageContent: !!tile.pages,
      settings: newPanelSettings,
      panelContentDescriptors: storePages(store, [cell(store, 1, { picture: tile.picture, text: tile.name })]),
    });
  });
}

/** A page or a tile's face: one cell, whose text is spoken, too. */
function cell(store: Store, order: number, { text, picture: name, content }: Page): ContentDescriptorRequest {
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
            pictureContents: name ? [{ file: picture(store, name), style: { scaleType: 2, size: 100 } }] : [],
            textContents: [{ text, position: 'Bottom', style }],
            audioContents: [{ file: speech(store, text), volume: 1, startsAt: 0, transcriptionData }],
            pictureWithContents: [],
            videoContents: [],
            pdfContents: [],
            webContents: [],
            gameContents: [],
            youTubeContents: [],
            ...content?.(store),
          },
        },
      ],
    },
  };
}
