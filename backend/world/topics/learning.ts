/*
 * Builds the learning topic. The boards for numbers, clock times and animals are mapped from the
 * lists below, so one new entry there makes one new tile. Colours are written out by hand, and the
 * tasks come ready from their own module. A guide to crossing the road and a ball game are tiles
 * with pages.
 */
import { leads, shows, speaks } from '../tiles';
import { tasks } from './tasks';

/**
 * The position gives the figure: "drei" at index 2 becomes the tile "3" with the picture keycap-3
 * and is spoken as "drei". The list must stay in counting order without gaps.
 */
const numbers = ['eins', 'zwei', 'drei', 'vier', 'fünf', 'sechs', 'sieben', 'acht', 'neun', 'zehn'];
/**
 * English because the words become picture names, while the visible hour comes from the index:
 * "three" at index 2 gives three-oclock, "3 Uhr" and "Es ist 3 Uhr."
 */
const clock = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten', 'eleven', 'twelve'];

/**
 * Each entry is spread straight into the call that makes a tile, so name, picture and sentence
 * must keep this order.
 */
const animals: [name: string, picture: string, says: string][] = [
  ['Hund', 'dog', 'Der Hund macht: Wau, wau!'],
  ['Katze', 'cat', 'Die Katze macht: Miau!'],
  ['Kuh', 'cow', 'Die Kuh macht: Muh!'],
  ['Schwein', 'pig', 'Das Schwein macht: Grunz!'],
  ['Schaf', 'ewe', 'Das Schaf macht: Mäh!'],
  ['Ente', 'duck', 'Die Ente macht: Quak, quak!'],
  ['Hahn', 'rooster', 'Der Hahn macht: Kikeriki!'],
  ['Frosch', 'frog', 'Der Frosch macht: Quak!'],
  ['Biene', 'honeybee', 'Die Biene macht: Summ, summ!'],
  ['Eule', 'owl', 'Die Eule macht: Schuhu!'],
  ['Löwe', 'lion', 'Der Löwe brüllt.'],
  ['Fisch', 'tropical-fish', 'Der Fisch sagt nichts.'],
];

/**
 * The twelve hours and the twelve animals each fill three rows of four, and the ten numbers two
 * rows of five.
 */
export const learning = leads('Lernen', 'books', {
  color: 'learning',
  tiles: [
    leads('Zahlen', 'input-numbers', {
      columns: 5,
      tiles: numbers.map((number, index) => speaks(String(index + 1), `keycap-${index + 1}`, number)),
    }),
    leads('Farben', 'artist-palette', {
      columns: 4,
      tiles: [
        speaks('Rot', 'red-circle'),
        speaks('Orange', 'orange-circle'),
        speaks('Gelb', 'yellow-circle'),
        speaks('Grün', 'green-circle'),
        speaks('Blau', 'blue-circle'),
        speaks('Lila', 'purple-circle'),
        speaks('Braun', 'brown-circle'),
        speaks('Schwarz', 'black-circle'),
      ],
    }),
    leads('Uhr', 'mantelpiece-clock', {
      columns: 4,
      tiles: clock.map((name, index) => speaks(`${index + 1} Uhr`, `${name}-oclock`, `Es ist ${index + 1} Uhr.`)),
    }),
    leads('Tiere', 'cat-face', { columns: 4, tiles: animals.map((animal) => speaks(...animal)) }),
    shows(
      'Über die Straße gehen',
      'children-crossing',
      { picture: 'stop-sign', text: 'Bleib am Rand stehen.' },
      { picture: 'left-arrow', text: 'Schau nach links.' },
      { picture: 'right-arrow', text: 'Schau nach rechts.' },
      { picture: 'automobile', text: 'Kommt ein Auto? Dann warte.' },
      { picture: 'person-walking', text: 'Alles frei? Dann geh los.' },
    ),
    tasks,
    shows('Fang den Ball', 'basketball', { content: () => ({ gameContents: [{ url: '/sites/games/ball/', name: 'Fang den Ball' }] }) }),
  ],
});
