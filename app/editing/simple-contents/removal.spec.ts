/*
 * Pins down which texts count as untouched placeholders, so that deleting them needs no question.
 */
import { isFilledIn } from './removal';

it.each([
  ['Neuer Text', false],
  ['Neue Beschriftung', false],
  [' Antwort 3', false],
  ['Antwort:', false],
  ['Antwort 3 stimmt', true],
  ['Haus', true],
])('asks before "%s" is deleted: %s', (text, isAsked) => {
  expect(isFilledIn({ textContent: { text } })).toBe(isAsked);
  // A sound counts, whatever the text says.
  expect(isFilledIn({ textContent: { text }, audioContent: {} })).toBe(true);
});
