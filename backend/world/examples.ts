/*
 * Describes a board of examples as a tree of tiles; nothing is stored here. Most tiles only link
 * to boards elsewhere that use a feature, while those made with leads bring a small board of their
 * own to show it.
 */
import { gradient } from './colors';
import { leads, speaks, type Tile } from './tiles';
import { widgets } from './widgets';

/**
 * Such a tile has no board of its own, just the names in linksTo, in the order given.
 */
const example = (name: string, picture: string, ...linksTo: string[]): Tile => ({ name, picture, linksTo });

/** For staff: what boards can do, and where in this house it is used. */
export const boardExamples = leads('Beispiele für Ebenen', 'light-bulb', {
  color: 'plain',
  columns: 5,
  tiles: [
    example('Ausschnitte anderer Ebenen', 'window', 'Mein Tag'),
    example('Farben nach Spalten', 'bar-chart', 'Essen und Trinken', 'Wochenplan'),
    leads('Farben nach Zeilen', 'artist-palette', {
      color: 'rows',
      tiles: ['Eins', 'Zwei', 'Drei', 'Vier', 'Fünf', 'Sechs', 'Sieben', 'Acht', 'Neun'].map((name, index) =>
        speaks(name, `keycap-${index + 1}`),
      ),
    }),
    leads('Verlauf als Hintergrund', 'sunset', {
      color: 'plain',
      // The three stops are spread evenly to 0, 50 and 100 percent, and the leading "circle" makes
      // the gradient radial.
      background: () => gradient('circle at bottom', '#ffd9a0', '#ffb3b3', '#b9c6f2'),
      rows: 2,
      tiles: [speaks('Abendrot', 'cityscape-at-dusk'), { ...speaks('Gute Nacht', 'crescent-moon'), place: [1, 2] }],
    }),
    example('Bild als Hintergrund', 'framed-picture', 'Haus und Wege'),
    example('Tasten neben der Ebene', 'card-index-dividers', 'Essen und Trinken', 'Wochenplan'),
    example('Verknüpfte Tasten', 'link', 'Hilfe'),
    example('Zurück und zum Anfang', 'left-arrow-curving-right', 'Hilfe'),
    example('Kalender', 'spiral-calendar', 'Mein Tag'),
    example('Anhänge', 'paperclip', 'Freizeit', 'Ausflug in den Zoo'),
    example('Seiten nach Wochentagen', 'tear-off-calendar', 'Hallo!'),
    example('Alles auf einer Seite', 'puzzle-piece', 'Freizeit', 'Garten'),
    widgets,
  ],
});
