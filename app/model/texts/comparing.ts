/**
 * Whether two answers are the same word: letter case doesn't count, nor the blank that tablets put behind a word, nor how a
 * computer puts an "ä" together. Accents count, and so does "ß", which only capitals write as "SS".
 */
export function isSameWord(first: string, second: string): boolean {
  const [a, b] = [first, second].map((text) => text.normalize('NFC').trim().toLowerCase());
  return a === b || ([first, second].some(isInCapitals) && withoutEszett(a) === withoutEszett(b));
}

const isInCapitals = (text: string) => text === text.toUpperCase();
const withoutEszett = (text: string) => text.replaceAll('ß', 'ss');

/** For searching: whether a text holds what somebody is looking for, whatever accents, capitals and line breaks either is written with. */
export function searchFor(search: string): (...texts: (string | null | undefined)[]) => boolean {
  const wanted = plain(search).trim();
  return (...texts) => texts.some((text) => plain(text ?? '').includes(wanted));
}

const plain = (text: string) => withoutEszett(text.normalize('NFD').replace(/\p{M}/gu, '').replace(/\s+/g, ' ').toLowerCase());

const collator = new Intl.Collator('de', { numeric: true });

/** Sorts names as people do: "Woche 2" before "Woche 10". */
export const compareNames = collator.compare;
