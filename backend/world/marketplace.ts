/*
 * Builds a catalogue of offered panels, each stored with its categories, its preview pictures and
 * its package as text. An offer is described as a tile; to pack it, the tile is really laid on a
 * temporary board, read back as a panel and serialised. The previews are drawn from the
 * description alone, without the stored panel. Clearing the temporary board has to come last,
 * because packing reads from the stored boards.
 */
import type { MarketplaceCategoryRecord, MarketplaceTemplateRecord } from '../../app/model/mappers/records/marketplace.record';
import { Boards } from '../boards/boards';
import { packPanel } from '../boards/panel-packages';
import { found } from '../store/refusal';
import type { Store } from '../store/store';
import { picture, scene } from './pictures';
import { BoardFiller, leads, shows, speaks, type Tile } from './tiles';

export interface OfferedPanel extends MarketplaceTemplateRecord {
  /** As boards export it: the bytes of a package, as text. */
  ksp: string;
  /** It belongs to an offer that this organisation hasn't booked. */
  isLocked?: boolean;
}

/**
 * The numbers under "in" are category ids, and one offer may stand in several. The optional marks
 * are left out where the default holds: thumbnailFit falls back to 'cover', and the other two
 * count as no.
 */
interface Offer {
  tile: Tile;
  in: number[];
  description: string;
  thumbnailFit?: 'contain';
  hasNoPictures?: boolean;
  isLocked?: boolean;
}

/**
 * Each child is copied with the id of the category around it, so the tree can be written without
 * naming parents again. Categories at the top end up without a parentCategoryId.
 */
const category = (id: number, name: string, icon?: string, ...categories: MarketplaceCategoryRecord[]): MarketplaceCategoryRecord => ({
  id,
  name,
  iconPictureId: icon,
  categories: categories.map((each) => ({ ...each, parentCategoryId: id })),
});

/**
 * The ids are given by hand and the offers refer to them, so a number must stay unique and keep
 * its meaning. Icons are still names of drawings here; they are replaced when the catalogue is
 * filled.
 */
const categories = [
  category(
    1,
    'Alltag',
    'house-with-garden',
    category(2, 'Im Bad', 'soap'),
    category(3, 'Unterwegs', 'bus'),
    category(4, 'In der Küche', 'cooking'),
  ),
  category(5, 'Sich mitteilen', 'speech-balloon', category(6, 'Gefühle', 'grinning-face'), category(7, 'Gesundheit', 'hospital')),
  category(8, 'Lernen', 'abacus', category(9, 'Tiere und Pflanzen', 'seedling'), category(10, 'Zahlen und Farben')),
  category(11, 'Sicherheit', 'sos-button'),
];

/**
 * The position decides the id under which an offer is stored, counting from 1. A new offer put in
 * between would shift the ids of all that follow, so the end is the place for it.
 */
const offers: Offer[] = [
  {
    tile: shows(
      'Hände waschen',
      'soap',
      { picture: 'potable-water', text: 'Mach das Wasser an.' },
      { picture: 'soap', text: 'Nimm Seife.' },
      { picture: 'clapping-hands', text: 'Reibe die Hände: innen, außen und zwischen den Fingern.' },
      { picture: 'droplet', text: 'Spüle die Seife ab.' },
      { picture: 'sparkles', text: 'Trockne die Hände ab. Fertig!' },
    ),
    in: [2, 7],
    description: 'In fünf Schritten zu sauberen Händen.\n\nPasst neben jedes Waschbecken. Jeder Schritt wird vorgelesen.',
  },
  {
    tile: shows(
      'Anziehen',
      't-shirt',
      { picture: 'briefs', text: 'Zuerst die Unterwäsche.' },
      { picture: 'socks', text: 'Dann die Socken.' },
      { picture: 'jeans', text: 'Jetzt die Hose.' },
      { picture: 't-shirt', text: 'Dann das Hemd.' },
      { picture: 'running-shoe', text: 'Zum Schluss die Schuhe.' },
    ),
    in: [1],
    description: 'Was kommt zuerst, was danach? Ein Bild für jedes Kleidungsstück.',
  },
  {
    tile: shows(
      'Mit dem Bus fahren',
      'bus',
      { picture: 'bus-stop', text: 'Geh zur Haltestelle.' },
      { picture: 'ticket', text: 'Zeig deine Fahrkarte.' },
      { picture: 'seat', text: 'Such dir einen Platz.' },
      { picture: 'raised-hand', text: 'Drück den Knopf, wenn du aussteigen möchtest.' },
    ),
    in: [3],
    description: 'Eine Busfahrt vom Warten bis zum Aussteigen.',
  },
  {
    tile: shows(
      'Obstsalat',
      'bowl-with-spoon',
      { picture: 'red-apple', text: 'Du brauchst einen Apfel, …' },
      { picture: 'banana', text: '… eine Banane …' },
      { picture: 'grapes', text: '… und Weintrauben.' },
      { picture: 'kitchen-knife', text: 'Schneide alles klein.' },
      { picture: 'bowl-with-spoon', text: 'Misch es in einer Schüssel. Guten Appetit!' },
    ),
    in: [4],
    description: 'Ein Rezept ohne Herd.\nFür zwei Personen, in einer Viertelstunde fertig.',
    thumbnailFit: 'contain',
  },
  {
    tile: leads('Einkaufszettel', 'shopping-cart', {
      tiles: [
        speaks('Brot', 'bread', 'Wir brauchen Brot.'),
        speaks('Äpfel', 'red-apple', 'Wir brauchen Äpfel.'),
        speaks('Möhren', 'carrot', 'Wir brauchen Möhren.'),
        speaks('Bananen', 'banana', 'Wir brauchen Bananen.'),
        speaks('Seife', 'soap', 'Wir brauchen Seife.'),
        speaks('Das ist alles', 'receipt', 'Das ist alles. Wir können bezahlen.'),
      ],
    }),
    in: [3, 4],
    description: 'Sagt beim Einkaufen, was noch fehlt.',
  },
  {
    tile: leads('Wie geht es dir?', 'grinning-face', {
      color: 'feelings',
      tiles: [
        speaks('Gut', 'grinning-face', 'Mir geht es gut.'),
        speaks('Traurig', 'crying-face', 'Ich bin traurig.'),
        speaks('Wütend', 'pouting-face', 'Ich bin wütend.'),
        speaks('Ängstlich', 'fearful-face', 'Ich habe Angst.'),
        speaks('Müde', 'sleeping-face', 'Ich bin müde.'),
        speaks('Krank', 'face-with-thermometer', 'Ich bin krank.'),
      ],
    }),
    in: [6],
    description: 'Sechs Gesichter für die Morgenrunde. Jedes sagt einen ganzen Satz.',
  },
  {
    tile: leads('Beim Arzt', 'hospital', {
      color: 'health',
      tiles: [
        speaks('Hier tut es weh', 'face-with-head-bandage'),
        speaks('Mein Zahn', 'tooth', 'Mein Zahn tut weh.'),
        speaks('Mein Ohr', 'ear', 'Mein Ohr tut weh.'),
        speaks('Mein Bein', 'leg', 'Mein Bein tut weh.'),
        speaks('Mir ist schlecht', 'nauseated-face'),
        speaks('Bitte langsam', 'raised-hand', 'Bitte langsam. Erklären Sie mir, was Sie tun.'),
      ],
    }),
    in: [7],
    description: 'Für Besuche in der Praxis: zeigen, was weh tut, und um Geduld bitten.',
  },
  {
    tile: leads('Auf dem Bauernhof', 'cow', {
      tiles: [
        speaks('Kuh', 'cow', 'Die Kuh macht: Muh!'),
        speaks('Schwein', 'pig', 'Das Schwein macht: Grunz!'),
        speaks('Hahn', 'rooster', 'Der Hahn macht: Kikeriki!'),
        speaks('Schaf', 'ewe', 'Das Schaf macht: Mäh!'),
        speaks('Pferd', 'horse', 'Das Pferd wiehert.'),
        speaks('Ente', 'duck', 'Die Ente macht: Quak!'),
      ],
    }),
    in: [9],
    description: 'Sechs Tiere und ihre Stimmen.',
  },
  {
    tile: leads('Farben', 'artist-palette', {
      tiles: [
        speaks('Rot', 'red-circle'),
        speaks('Blau', 'blue-circle'),
        speaks('Grün', 'green-circle'),
        speaks('Gelb', 'yellow-circle'),
        speaks('Orange', 'orange-circle'),
        speaks('Lila', 'purple-circle'),
      ],
    }),
    in: [10],
    description: 'Farben sehen und hören.',
  },
  {
    tile: leads('Zählen bis sechs', 'abacus', {
      tiles: ['Eins', 'Zwei', 'Drei', 'Vier', 'Fünf', 'Sechs'].map((name, index) => speaks(name, `keycap-${index + 1}`)),
    }),
    in: [10],
    description: 'Sechs Zahlen zum Antippen und Mitsprechen.',
  },
  {
    tile: leads('Musikinstrumente', 'guitar', {
      tiles: [
        speaks('Gitarre', 'guitar'),
        speaks('Trommel', 'drum'),
        speaks('Trompete', 'trumpet'),
        speaks('Geige', 'violin'),
        speaks('Klavier', 'musical-keyboard'),
        speaks('Saxofon', 'saxophone'),
      ],
    }),
    in: [8],
    description: 'Wie heißen die Instrumente?',
  },
  {
    tile: shows(
      'Feueralarm',
      'fire',
      { picture: 'loudspeaker', text: 'Es klingelt laut. Bleib ruhig.' },
      { picture: 'door', text: 'Geh nach draußen. Lass alles liegen.' },
      { picture: 'house', text: 'Warte am Treffpunkt, bis jemand kommt.' },
    ),
    // The second category has been given up.
    in: [11, 99],
    description: 'Zum Üben, bevor es ernst wird.\n\nBitte das Bild des Treffpunkts durch ein eigenes ersetzen.',
    hasNoPictures: true,
  },
  {
    tile: speaks('Notruf', 'telephone', 'Ich brauche Hilfe!'),
    in: [11],
    description: 'Gehört zu einem Paket, das hier nicht gebucht ist.',
    isLocked: true,
  },
];

/** A catalogue of panels that somebody else has made. */
export function fillMarketplace(store: Store): void {
  const boards = new Boards(store);
  const filler = new BoardFiller(store);
  // An empty board serves as the counter on which every offer is laid out for packing; it is no
  // part of the catalogue.
  const counter = filler.addBoard({ tiles: [] });

  // Copies the tree from top to bottom and swaps each drawing name for what picture gives back. A
  // category without an icon, like "Zahlen und Farben", stays without one because && stops at
  // undefined.
  const withIcons = (each: MarketplaceCategoryRecord): MarketplaceCategoryRecord => ({
    ...each,
    iconPictureId: each.iconPictureId && picture(store, each.iconPictureId),
    categories: each.categories.map(withIcons),
  });
  // Only the top categories become records; their children travel inside them.
  for (const each of categories) store.records<MarketplaceCategoryRecord>('marketplace categories').put(withIcons(each));

  offers.forEach(({ tile, in: categoryIds, description, thumbnailFit = 'cover', hasNoPictures, isLocked }, index) => {
    const [panelId = 0] = filler.fill(counter, [tile]);
    const packed = packPanel(boards, found(boards.panels.get(panelId)), true);
    // Previews are drawn and stored only where they are wanted: "Feueralarm" sets hasNoPictures
    // and gets an empty list. The package is kept whole in ksp, so the record doesn't need the
    // panel that is removed below.
    store.records<OfferedPanel>('marketplace panels').put({
      id: index + 1,
      name: tile.name,
      description,
      previewPictureIds: hasNoPictures ? [] : previews(tile).map((drawing) => picture(store, drawing)),
      tags: [],
      categoryIds,
      thumbnailFit,
      isLocked,
      ksp: JSON.stringify(packed),
    });
  });

  // Packed as others export theirs, on a board that is nobody's.
  for (const gridId of boards.gridsBelow(counter)) {
    // Panels are looked up by the board they lie on, so they go first, together with their pages,
    // and the board goes after them.
    for (const { id } of boards.panels.where('parentGridId', gridId)) {
      boards.panels.remove(id);
      boards.pages.remove(id);
    }
    boards.grids.remove(gridId);
  }
}

/** The board behind a tile; or its face, and each of its pages. */
function previews({ name, picture: face, board, pages = [] }: Tile) {
  const ground = '<rect width="1600" height="900" fill="#fbf7ee"/>';
  const words = (text: string, x: number, y: number, size: number) =>
    `<text x="${x}" y="${y}" font-family="Roboto, Arial, sans-serif" font-size="${size}" text-anchor="middle" fill="#1b242b">${text}</text>`;
  // A tile without a board gets a picture of its face and one of each page, so five pages give six
  // pictures, and no pages give one.
  if (!board) {
    // Up to 36 characters keep the size 72, and longer text shrinks to fit the width. The sentence
    // about rubbing the hands has 55 characters and gets 2600 / 55, about 47. An empty text
    // divides to Infinity, for which Math.min still gives 72.
    const steps = pages.map(({ picture: thing, text = '' }, index) =>
      scene(`${name} ${index + 1}`, ground + words(text, 800, 800, Math.min(72, 2600 / text.length)), [[String(thing), 800, 380, 560]]),
    );
    return [scene(name, ground, [[String(face), 800, 400, 640]]), ...steps];
  }
  // Three cards make a row: index 4 lands at x = 290 + 510 = 800 and y = 240 + 420 = 660. Two rows
  // fill the height of 900; a seventh tile would be centred at 1080, below the picture.
  const places = board.tiles.map((tile, index) => ({ tile, x: 290 + 510 * (index % 3), y: 240 + 420 * Math.floor(index / 3) }));
  // A card reaches 235 to each side of its centre and 190 up and down. That leaves a gap of 40
  // between neighbours, 510 - 470 across and 420 - 380 down.
  const cards = places.map(
    ({ tile, x, y }) =>
      `<rect x="${x - 235}" y="${y - 190}" width="470" height="380" rx="28" fill="#fff" stroke="#dbe2e7" stroke-width="4"/>` +
      words(tile.name, x, y + 150, 48),
  );
  // One picture covers the whole board. The cards are part of its background, and the tiles' own
  // pictures sit 40 above each centre to leave room for the name 150 below it.
  return [
    scene(
      `${name} Übersicht`,
      ground + cards.join(''),
      places.map(({ tile, x, y }) => [String(tile.picture), x, y - 40, 230]),
    ),
  ];
}
