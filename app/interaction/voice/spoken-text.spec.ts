/*
 * Checks with German sentences which name a spoken text means, and what is left of a text behind
 * the activation word.
 */
import { afterActivationWord, findNamed } from './spoken-text';

const things = ['', 'B', 'Ei', 'Woche 1', 'Woche 10', 'Reis', 'Waschen nehmen', 'Das Wetter', 'Kaffee\nund Kuchen', 'Bild', 'Bilderbuch'];

// "öffne das" finds nothing although "Das Wetter" holds "das": articles after "öffne" are dropped,
// which leaves nothing to look for.
it.each([
  ['Robo, öffne Reis!', 'Reis'],
  ['Robo, öffne Preis.', undefined],
  ['Robo, öffne bitte die Woche 10', 'Woche 10'],
  ['Robo, öffne Woche 100', undefined],
  ['Robo, Woche 1 öffnen, öffne', 'Woche 1'],
  ['Robo, öffne Waschen.', 'Waschen nehmen'],
  ['Robo, öffne mal den Kuchen', 'Kaffee\nund Kuchen'],
  ['Robo, öffne kaffee und kuchen', 'Kaffee\nund Kuchen'],
  ['Robo, öffne die Bilder', 'Bild'],
  ['Robo, öffne Eis', undefined],
  ['Robo, öffne das', undefined],
  ['Robo, öffne', undefined],
])('"%s" means %s', (text, thing) => {
  expect(findNamed(text, things, (name) => name)).toBe(thing);
});

// Words are counted, not compared: "Hallo Dadez" has two, so the first two go, with the signs
// around them.
it.each([
  ['Hallo Dadez', 'Hallo, Dadez! Öffne Ei.', 'Öffne Ei.'],
  ['Robo', 'Robo öffne', 'öffne'],
])('"%s" isn’t part of what "%s" names', (word, text, rest) => expect(afterActivationWord(text, word)).toBe(rest));
