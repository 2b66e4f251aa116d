/*
 * Pins down how strict each comparison is: answers must match in their accents, while a search
 * ignores them.
 */
import { compareNames, isSameWord, searchFor } from './comparing';

// "ß" equals "SS" only if one side is all capitals, hence "FUSS" passes and "Fuss" fails.
it.each([
  ['Haus ', 'haus', true],
  ['Ba\u0308r', 'Bär', true],
  ['Äpfel', 'Apfel', false],
  ['Fuß', 'FUSS', true],
  ['STRASSE ', 'straße', true],
  ['FUẞ', 'Fuß', true],
  ['Fuß', 'Fuss', false],
  ['Maße', 'Masse', false],
])('"%s" and "%s" are the same answer: %s', (first, second, same) => expect(isSameWord(first, second)).toBe(same));

// A search of blanks is trimmed to nothing and finds everything. Blanks inside a text are merged
// but not dropped, so "a b" doesn't find "ab".
it.each([
  ['äpfel ', 'A\u0308pfel pflücken.svg', true],
  ['getranke', 'Getränke', true],
  ['  ', 'alles', true],
  ['a b', 'ab', false],
  ['strasse', 'Bahnhofstraße', true],
  ['Straße', 'HAUPTSTRASSE', true],
])('searching for "%s" finds "%s": %s', (search, text, found) => expect(searchFor(search)('', null, text)).toBe(found));

// Plain sorting would put "Woche 10" before "Woche 2" and "Äpfel" last.
it('counts as people do', () => {
  expect(['Woche 10', 'Woche 2', 'Äpfel', 'Birnen'].sort(compareNames)).toEqual(['Äpfel', 'Birnen', 'Woche 2', 'Woche 10']);
});
