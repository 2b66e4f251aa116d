/*
 * Builds the topic of the house and its surroundings: a walk to the workshop in four maps, a board
 * that introduces the team, and tiles for saying where one is going. The maps come from one
 * function, so road and landmarks stay put from page to page and only the walker moves. The scenes
 * are composed while the module loads, but the topic's background waits for the store.
 */
import { photo } from '../colors';
import { picture, scene } from '../pictures';
import { leads, shows, speaks } from '../tiles';

/** The same map for each step, with the walker where the step ends. */
function map(step: number, x: number, y: number) {
  // The road is one path drawn twice, first broad and white, then as a thin dashed line on top, so
  // both copies must change together. Its corners are at 860, 720 and 860, 380.
  const ground = `<rect width="1600" height="900" fill="#dcefc6"/>
    <path d="M300 720H860V380H1240" fill="none" stroke="#fff" stroke-width="90" stroke-linejoin="round" stroke-linecap="round"/>
    <path d="M300 720H860V380H1240" fill="none" stroke="#c9b99a" stroke-width="6" stroke-dasharray="24 24"/>`;
  // The step in the name keeps the four maps apart. The walker's position is the centre of the
  // figure, so it is set a little above the road: 680 where the road runs at 720, and 350 where it
  // runs at 380.
  return scene(`Weg ${step}`, ground, [
    ['house', 300, 500, 300],
    ['fountain', 1080, 690, 240],
    ['factory', 1370, 250, 340],
    ['deciduous-tree', 620, 200, 220],
    ['evergreen-tree', 760, 250, 180],
    ['tulip', 620, 560, 110],
    ['bus-stop', 120, 740, 130],
    ['person-standing', x, y, 190],
  ]);
}

/**
 * Left and right are meant from the walker's view. He goes right across the map to 860, so turning
 * left takes him up, from 680 to 350, and turning right leads on to 1180. A changed road needs new
 * positions and new directions.
 */
const toWorkshop = shows(
  'Der Weg zur Werkstatt',
  'world-map',
  ...[
    { picture: map(1, 330, 680), text: 'Du startest am Haus.' },
    { picture: map(2, 860, 680), text: 'Geh geradeaus bis zum Brunnen.' },
    { picture: map(3, 860, 350), text: 'Dann geh nach links, bis zum Ende.' },
    { picture: map(4, 1180, 350), text: 'Geh nach rechts. Da ist die Werkstatt!' },
  ].map((page) => ({ ...page, textScale: 0.6 })),
);

/**
 * Landscape only, with no figures placed in it, because the tiles of the topic lie over it.
 */
const hills = scene(
  'Hügel',
  `<rect width="1600" height="900" fill="#d8edfa"/><path d="M0 560Q400 420 800 540T1600 500V900H0z" fill="#cfe5b4"/>
  <path d="M0 740Q500 640 1000 730T1600 690V900H0z" fill="#b9d897"/>`,
  [],
);

/**
 * Sets its own colour, which differs from that of the topic it belongs to.
 */
const team = leads('Wer ist wer?', 'busts-in-silhouette', {
  color: 'ways',
  tiles: [
    speaks('Anna', 'woman-office-worker', 'Das ist Anna. Sie leitet das Haus.'),
    speaks('Karim', 'man-beard', 'Das ist Karim. Er hilft bei allen Fragen.'),
    speaks('Lena', 'woman-artist', 'Das ist Lena. Sie macht diese Ebenen.'),
    speaks('Miriam', 'woman-teacher', 'Das ist Miriam. Mit ihr lernen wir.'),
    speaks('Emil', 'man-cook', 'Das ist Emil. Er kocht für uns.'),
    speaks('Nadja', 'woman-farmer', 'Das ist Nadja. Sie weiß alles über Blumen.'),
  ],
});

/**
 * The garden tile has no content of its own: it links by names to the tile in the leisure topic.
 */
export const ways = leads('Haus und Wege', 'house', {
  color: 'glass',
  // A function because the picture's file comes from the store, which is not at hand when the
  // module loads.
  background: (store) => photo(picture(store, hills), 0),
  columns: 4,
  tiles: [
    toWorkshop,
    team,
    speaks('Küche', 'cooking', 'Ich gehe in die Küche.'),
    speaks('Bad', 'bathtub', 'Ich gehe ins Bad.'),
    speaks('Mein Zimmer', 'bed', 'Ich gehe in mein Zimmer.'),
    { name: 'Garten', picture: 'potted-plant', linksTo: ['Freizeit', 'Garten'] },
    speaks('Aufzug', 'elevator', 'Ich fahre mit dem Aufzug.'),
    speaks('Bushaltestelle', 'bus-stop', 'Ich gehe zum Bus.'),
  ],
});
