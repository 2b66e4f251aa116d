/*
 * Describes the board "Mein Tag" with the boards behind it, and the greeting tile. It is plain
 * data: nothing is stored until a BoardFiller walks through it. Pages for single weekdays are
 * built from `week`, and their display times decide which of them is due.
 */
import { calendarViews } from '../calendars';
import { leads, shows, speaks, type Tile } from '../tiles';
import { week, workdays } from './week';

/**
 * Stands before weatherOutside because that board takes it as a tile while the module loads.
 */
const clothes = leads('Was ziehe ich an?', 'coat', {
  columns: 4,
  tiles: [
    speaks('Jacke', 'coat', 'Ich ziehe eine Jacke an.'),
    speaks('Hose', 'jeans', 'Ich ziehe eine Hose an.'),
    speaks('T-Shirt', 't-shirt', 'Ich ziehe ein T-Shirt an.'),
    speaks('Kleid', 'dress', 'Ich ziehe ein Kleid an.'),
    speaks('Mütze', 'billed-cap', 'Ich setze eine Mütze auf.'),
    speaks('Schal', 'scarf', 'Ich nehme einen Schal.'),
    speaks('Schuhe', 'running-shoe', 'Ich ziehe Schuhe an.'),
    speaks('Regenschirm', 'umbrella', 'Ich nehme einen Regenschirm mit.'),
  ],
});

/**
 * Twelve tiles in 4 columns need 3 rows, and `clothes`, being last, lands in the bottom right
 * corner. Tiles without a sentence speak their name.
 */
const weatherOutside = leads('Wie ist es draußen?', 'thermometer', {
  color: 'weather',
  columns: 4,
  tiles: [
    speaks('Sonnig', 'sun-with-face', 'Die Sonne scheint.'),
    speaks('Wolkig', 'cloud', 'Es ist wolkig.'),
    speaks('Regen', 'cloud-with-rain', 'Es regnet.'),
    speaks('Gewitter', 'cloud-with-lightning-and-rain', 'Es gibt ein Gewitter.'),
    speaks('Schnee', 'snowman', 'Es schneit.'),
    speaks('Wind', 'wind-face', 'Es ist windig.'),
    speaks('Mir ist warm', 'hot-face'),
    speaks('Mir ist kalt', 'cold-face'),
    speaks('Nebel', 'foggy', 'Es ist neblig.'),
    speaks('Es ist dunkel', 'night-with-stars'),
    speaks('Ein Regenbogen!', 'rainbow', 'Schau mal, ein Regenbogen!'),
    clothes,
  ],
});

/**
 * Order is position here: with 5 columns, "Arbeiten" ends the first row and "Mittagessen" begins
 * the second.
 */
const course = leads('Mein Tagesablauf', 'sunrise-over-mountains', {
  columns: 5,
  tiles: [
    speaks('Aufstehen', 'alarm-clock', 'Ich stehe auf.'),
    speaks('Waschen', 'shower', 'Ich wasche mich.'),
    speaks('Frühstücken', 'bread', 'Ich frühstücke.'),
    speaks('Bus fahren', 'bus', 'Ich fahre mit dem Bus.'),
    speaks('Arbeiten', 'hammer-and-wrench', 'Ich arbeite.'),
    speaks('Mittagessen', 'spaghetti', 'Ich esse zu Mittag.'),
    speaks('Feierabend', 'waving-hand', 'Ich habe Feierabend.'),
    speaks('Freizeit', 'soccer-ball', 'Ich habe frei.'),
    speaks('Abendessen', 'sandwich', 'Ich esse zu Abend.'),
    speaks('Schlafen', 'person-in-bed', 'Ich gehe schlafen. Gute Nacht!'),
  ],
});

/** The dish of the day comes from the plan of the week. */
const dishOfTheDay = workdays.map(({ code }, column) => ({
  of: ['Essen und Trinken', 'Wochenplan'],
  sourceRowStart: 1,
  sourceRowEnd: 1,
  sourceColumnStart: column,
  sourceColumnEnd: column,
  targetRow: 0,
  targetColumn: 3,
  displayTime: `EVERY:${code}`,
}));

/** Its own page is its face, and so the tile changes from day to day. */
const today: Tile = {
  ...shows(
    'Heute',
    'tear-off-calendar',
    ...week.map(({ name, code, sign, color }) => ({
      picture: sign,
      text: name,
      says: `Heute ist ${name}.`,
      displayTime: `EVERY:${code}`,
      color,
    })),
  ),
  // addTile spreads these settings last, so they win over the defaults.
  settings: () => ({ inheritPageContent: true }),
};

const calendar = (name: string, picture: string, calendarViewId: number): Tile => ({ name, picture, calendarViewId });

/**
 * The first three tiles fill row 0 up to column 2; row 0, column 3 is left to the dish of the day.
 * The others therefore need a `place`, or the fourth tile would fall on that spot. The views and
 * the link to "Zähne putzen" are resolved by `connect`, once all boards are stored, and tileAt
 * throws if a tile on the way has been renamed. The columns of the views follow the order of
 * `workdays`, which must match that of the weekly plan.
 */
export const day = leads('Mein Tag', 'spiral-calendar', {
  color: 'day',
  columns: 4,
  rows: 2,
  tiles: [
    today,
    course,
    weatherOutside,
    { ...calendar('Diese Woche', 'calendar', calendarViews.week), place: [1, 0] },
    { ...calendar('Was kommt heute?', 'tear-off-calendar', calendarViews.day), place: [1, 1] },
    { name: 'Zähne putzen', picture: 'toothbrush', linksTo: ['Gesundheit', 'Zähne putzen'], place: [1, 2] },
    { ...speaks('Wann ist Pause?', 'hourglass-not-done'), place: [1, 3] },
  ],
  views: dishOfTheDay,
});

/** Greets, tells how it goes, and names the day. */
export const hello: Tile = {
  ...shows(
    'Hallo!',
    'waving-hand',
    { picture: 'smiling-face-with-smiling-eyes', text: 'Schön, dass du da bist!' },
    ...week.map(({ name, code, sign }) => ({ picture: sign, text: `Heute ist ${name}.`, displayTime: `EVERY:${code}` })),
    { picture: 'christmas-tree', text: 'Bald ist Weihnachten.', displayTime: 'BETWEEN:12-01,12-24' },
    { picture: 'backhand-index-pointing-up', text: 'Tippe auf ein Bild. Dann geht es los.' },
  ),
  color: 'hello',
};
