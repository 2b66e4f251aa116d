/*
 * Builds the family topic, a board of tiles opened by a picture composed here. Most tiles speak a
 * line, while two open pages: a photo album and a birthday secret. Both are constants built first
 * and then placed in the exported list, which is evaluated as the module loads, so they have to
 * stay above it.
 */
import { scene } from '../pictures';
import { leads, shows, speaks, type Tile } from '../tiles';

/**
 * Each entry gives a picture, the x and y of its centre, and its size. On this 900 by 900 canvas,
 * 225 and 675 are the middles of the left and right halves, and 450 is half the width.
 */
const together = scene(
  'Familie',
  '',
  [
    ['old-man', 225, 230, 450],
    ['woman-curly-hair', 675, 230, 450],
    ['boy', 225, 680, 450],
    ['dog-face', 675, 680, 430],
  ],
  [900, 900],
);

/** Whose birthday it is doesn't see this tile: a rule forbids it to him. */
const secret: Tile = shows(
  'Geheim: Oskars Feier',
  'shushing-face',
  { picture: 'birthday-cake', text: 'Oskar wird 70. Psst, er weiß von nichts!' },
  { picture: 'shortcake', text: 'Miriam backt den Kuchen.' },
  { picture: 'balloon', text: 'Tom bläst die Ballons auf.' },
);

const album: Tile = {
  ...shows(
    'Fotoalbum',
    'framed-picture',
    { picture: 'beach-with-umbrella', text: 'Wir waren am Meer.', says: null },
    { picture: 'camping', text: 'Wir haben im Zelt geschlafen.', says: null },
    { picture: 'ferris-wheel', text: 'Wir sind Riesenrad gefahren.', says: null },
    { picture: 'fireworks', text: 'Das war Silvester.', says: null },
  ),
  // Written after the spread so that it replaces any settings the spread brings along.
  settings: () => ({ pageInterval: 5 }),
};

export const family = leads('Familie', together, {
  color: 'family',
  columns: 4,
  tiles: [
    speaks('Mama', 'woman-curly-hair'),
    speaks('Papa', 'man-beard'),
    speaks('Oma', 'old-woman'),
    speaks('Opa', 'old-man'),
    speaks('Schwester', 'girl', 'Das ist meine Schwester.'),
    speaks('Bruder', 'boy', 'Das ist mein Bruder.'),
    speaks('Unser Hund', 'dog-face', 'Das ist unser Hund. Wau!'),
    speaks('Meine Freunde', 'people-hugging'),
    speaks('Ich habe dich lieb', 'red-heart', 'Ich habe dich lieb!'),
    speaks('Ich möchte jemanden anrufen', 'telephone-receiver'),
    album,
    secret,
  ],
});
