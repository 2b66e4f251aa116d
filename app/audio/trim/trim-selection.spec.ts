/*
 * Checks the selection, file name and length functions with plain inputs and expected results.
 */
import { buildTrimmedFileName, lengthText, minutesText, selectRange, toMp3FileName } from './trim-selection';

// The sound lasts 5000 ms in each row. From 4000 to 3000, the start falls back to 3000 - 100 =
// 2900.
it.each([
  ['the whole sound', [0, 5000], [0, 5000], false],
  ['a start behind the end', [4000, 3000], [2900, 3000], true],
  ['an end before the shortest sound', [0, 20], [0, 100], true],
  ['an end behind the sound', [1000, 9000], [1000, 5000], true],
])('keeps something to hear: %s', (_, [start, end], [startMs, endMs], hasChanges) => {
  expect(selectRange(5000, start, end)).toEqual({ startMs, endMs, durationMs: 5000, hasChanges });
});

it.each([
  ['Ansage.mp3', 'Ansage (geschnitten).mp3', 'Ansage.mp3'],
  ['Ansage (geschnitten).webm', 'Ansage (geschnitten).webm', 'Ansage (geschnitten).mp3'],
  ['1. Gruß .wav', '1. Gruß (geschnitten).wav', '1. Gruß .mp3'],
  ['Ansage', 'Ansage (geschnitten)', 'Ansage.mp3'],
])('names what is cut from %j', (name, trimmed, mp3) => {
  expect([buildTrimmedFileName(name), toMp3FileName(name)]).toEqual([trimmed, mp3]);
});

it('says how long it is', () => {
  // 83,450 ms rounds up to 835 tenths, hence ",5"; minutesText cuts 83,999 ms down to 83 seconds
  // instead.
  expect([lengthText(83_450), lengthText(900), minutesText(83_999)]).toEqual(['1:23,5', '0:00,9', '1:23']);
});
