/*
 * Builds a board for developers with broken, missing, overlong and circular things, and large
 * boards of up to 400 tiles. This takes two steps: awkwardCases describes the tiles as data, which
 * go into the store with the home board, and fillAwkwardCases then finds the stored tiles by name
 * and changes their records. So the home board has to be filled first, and whoever renames a tile
 * above has to rename it below as well.
 */
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import { Boards, newGrid, newPanel } from '../boards/boards';
import { storePages } from '../boards/contents';
import type { Store } from '../store/store';
import { type Page, toPages } from './pages';
import { exampleFileId, scene } from './pictures';
import { leads, maker, shows, speaks, tileAt } from './tiles';

/**
 * Boards of many silent tiles; each is called by this name and its number, and has a picture of its own. The benchmark
 * measures with the first three.
 */
export const largeBoards = {
  Start: { id: 1001, rows: 5, columns: 6 },
  Nächste: { id: 1002, rows: 5, columns: 6 },
  Viele: { id: 1003, rows: 10, columns: 20 },
  'Sehr viele': { id: 1004, rows: 20, columns: 20 },
} as const;

/**
 * Makes a file id from a name under which nothing is stored here, so that contents can refer to a
 * file that isn't there.
 */
const missing = (name: string) => exampleFileId(`missing ${name}`);
const style = { scaleType: 2, size: 100 };

/** For developers: what goes wrong in real life. */
export const awkwardCases = leads('Werkstatt für Entwickler', 'hammer-and-pick', {
  color: 'plain',
  columns: 5,
  rows: 3,
  tiles: [
    speaks('30 Tasten', 'keycap-3'),
    speaks('200 Tasten', 'keycap-2'),
    speaks('400 Tasten', 'keycap-4'),
    speaks('Kaputte Verknüpfung', 'broken-chain'),
    leads('Im Kreis', 'counterclockwise-arrows-button', {
      tiles: [leads('Weiter im Kreis', 'right-arrow-curving-down', { tiles: [speaks('Und von vorn', 'repeat-button')] })],
    }),
    speaks('Donaudampfschifffahrtsgesellschaftskapitänsmützenabzeichenverleihung', 'ship'),
    speaks(
      'Eine Taste, deren Name so lang ist, dass ihn niemand mehr lesen mag, und die trotzdem noch gut aussehen soll, auch auf einem kleinen Bildschirm',
      'scroll',
    ),
    { name: 'Ohne Bild' },
    { name: '', picture: 'ghost', says: null },
    { name: 'Bild fehlt', says: null },
    { name: 'Ton fehlt', picture: 'muted-speaker', says: null },
    shows('Unlesbare Seite', 'face-with-spiral-eyes', { text: 'Diese Seite ist lesbar, die nächste nicht.', says: null }),
    leads('Leere Ebene', 'hole', { rows: 2, tiles: [] }),
    shows('Seite ohne Inhalt', 'page-facing-up', {}),
    shows('Fehlende Dateien', 'magnifying-glass-tilted-left', {
      columns: '1fr 1fr',
      rows: '1fr 1fr',
      parts: [
        { content: () => ({ pictureContents: [{ file: missing('picture'), style }] }) },
        { area: [2, 3, 1, 2], content: () => ({ videoContents: [{ manifestFile: `m${missing('video')}`, volume: 1, startsAt: 0 }] }) },
        { area: [1, 2, 2, 3], content: () => ({ pdfContents: [{ file: missing('pdf') }] }) },
        {
          area: [2, 3, 2, 3],
          // Names that end in .invalid are reserved and never resolve, so this page fails to load
          // in any network.
          content: () => ({ webContents: [{ url: 'http://nirgendwo.invalid/', restrictionType: 'CurrentSite', whitelist: [] }] }),
        },
      ],
    }),
  ],
});

/** Breaks what the editors would not let anybody break. */
export function fillAwkwardCases(store: Store): void {
  const boards = new Boards(store);
  // Each further name goes one board deeper: "Im Kreis", "Weiter im Kreis" is a tile on the board
  // that "Im Kreis" opens.
  const tile = (...names: string[]) => tileAt(boards, 'Werkstatt für Entwickler', ...names);
  const face = (page: Page) => storePages(store, toPages(store, [page]));
  boards.panels.change(tile('Kaputte Verknüpfung').id, { linkedPanelId: 999_999 });
  // Closes the circle: the innermost tile opens the board of the outermost again. The nested
  // description above can't express this, since the board gets its id only when it is stored. Code
  // that follows navigationGridId from board to board must remember where it has been, or it never
  // ends here.
  boards.panels.change(tile('Im Kreis', 'Weiter im Kreis', 'Und von vorn').id, { navigationGridId: tile('Im Kreis').navigationGridId });
  boards.panels.change(tile('Bild fehlt').id, {
    panelContentDescriptors: face({
      text: 'Bild fehlt',
      says: null,
      content: () => ({ pictureContents: [{ file: missing('picture'), style }] }),
    }),
  });
  // Picture and text are in order here; only the sound is missing.
  boards.panels.change(tile('Ton fehlt').id, {
    panelContentDescriptors: face({
      picture: 'muted-speaker',
      text: 'Ton fehlt',
      content: () => ({ audioContents: [{ file: missing('sound'), volume: 1, startsAt: 0 }] }),
    }),
  });
  const unreadable = tile('Unlesbare Seite').id;
  const readable = boards.pages.get(unreadable)?.pages ?? [];
  // The readable page is kept as the first. The second has no templates, and its cell has a string
  // where an object belongs, hence the cast. It is put straight into the records, because face
  // builds only well-formed pages.
  boards.pages.put({
    id: unreadable,
    pages: [...readable, { order: 2, layoutContent: { cells: [{ content: 'kaputt' }] } } as unknown as ContentDescriptorRecord],
  });

  // The large boards have to exist before the lines below can look up their tiles and link to
  // them.
  for (const [name, board] of Object.entries(largeBoards)) addLargeBoard(store, name, board);
  const firstTiles = boards.panels.where('parentGridId', largeBoards.Start.id);
  // From the start board one tile leads to the next board of the same size and another to the one
  // with 200 tiles.
  boards.panels.change(firstTiles[0]?.id ?? 0, { navigationGridId: largeBoards['Nächste'].id });
  boards.panels.change(firstTiles[1]?.id ?? 0, { navigationGridId: largeBoards['Viele'].id });
  boards.panels.change(tile('30 Tasten').id, { navigationGridId: largeBoards.Start.id });
  boards.panels.change(tile('200 Tasten').id, { navigationGridId: largeBoards['Viele'].id });
  boards.panels.change(tile('400 Tasten').id, { navigationGridId: largeBoards['Sehr viele'].id });
}

/**
 * Text on the tile and name of its picture, in the order in which they appear. With 24 entries,
 * tile 25 is an apple again.
 */
const things = {
  Apfel: 'red-apple',
  Ball: 'basketball',
  Clown: 'clown-face',
  Dino: 'sauropod',
  Elefant: 'elephant',
  Fahrrad: 'bicycle',
  Gitarre: 'guitar',
  Haus: 'house',
  Igel: 'hedgehog',
  Jacke: 'coat',
  Katze: 'cat-face',
  Lampe: 'light-bulb',
  Maus: 'mouse-face',
  Nadel: 'sewing-needle',
  Orange: 'tangerine',
  Pinguin: 'penguin',
  Qualle: 'jellyfish',
  Rose: 'rose',
  Schiff: 'sailboat',
  Tasse: 'hot-beverage',
  Uhr: 'watch',
  Vogel: 'bird',
  Wal: 'whale',
  Zelt: 'tent',
} as const;

/** Two dozen things in turn, all of them silent, each time on a ground of another colour: no two boards share a picture. */
function addLargeBoard(store: Store, name: string, { id, rows, columns }: (typeof largeBoards)[keyof typeof largeBoards]): void {
  const boards = new Boards(store);
  const faces = Object.entries(things);
  boards.grids.put(newGrid(id, rows, columns, maker));
  for (let index = 0; index < rows * columns; index++) {
    // Counts row by row from 0: with 6 columns, index 7 is row 1, column 1.
    const place = { parentGridId: id, row: Math.floor(index / columns), column: index % columns };
    const [text, thing] = faces[index % faces.length]!;
    const tileName = `${name} ${index + 1}`;
    // Steps of 137 degrees set neighbours well apart: on board 1001 the hues begin with 221, 358
    // and 135. As 137 and 360 have no common divisor, a hue returns only after 360 tiles. The id
    // shifts the start by 61 degrees from one board to the next, so board 1002 begins with 282.
    const ground = `<circle cx="256" cy="256" r="256" fill="hsl(${(index * 137 + id * 61) % 360} 70% 85%)"/>`;
    const picture = scene(tileName, ground, [[thing, 256, 256, 352]], [512, 512]);
    // nextId is asked anew for each tile, after the one before has been put. Name and contents
    // come after the spread, so they replace those of the fresh panel.
    boards.panels.put({
      ...newPanel({ ...place, id: boards.panels.nextId() }, maker),
      name: tileName,
      panelContentDescriptors: storePages(store, toPages(store, [{ picture, text, says: null }])),
    });
  }
}
