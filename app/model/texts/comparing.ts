/**
 * Whether two answers are the same word: letter case doesn't count, nor the blank that tablets put behind a word, nor how a
 * computer puts an "ä" together. Accents count.
 */
export function isSameWord(first: string, second: string): boolean {
  return asWord(first) === asWord(second);
}

const asWord = (text: string) => text.normalize('NFC').trim().toLowerCase();

/** For searching: whether a text holds what somebody is looking for, whatever accents, capitals and line breaks either is written with. */
export function searchFor(search: string): (...texts: (string | null | undefined)[]) => boolean {
  const wanted = plain(search).trim();
  return (...texts) => texts.some((text) => plain(text ?? '').includes(wanted));
}

const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').replace(/\s+/g, ' ').toLowerCase();

const collator = new Intl.Collator('de', { numeric: true });

/** Sorts names as people do: "Woche 2" before "Woche 10". */
export const compareNames = collator.compare;
