/*
 * Checks that `momentText` adds a `Z` only to texts with a time and no zone.
 */
import { momentText } from './reading';

it('takes moments without a zone for universal time', () => {
  const texts = ['2026-05-01T10:00:00', '2026-05-01T10:00:00.123', '2026-05-01T10:00:00Z', '2026-05-01T10:00:00+02:00', '2026-05-01'];
  expect(texts.map(momentText)).toEqual([`${texts[0]}Z`, `${texts[1]}Z`, ...texts.slice(2)]);
});
