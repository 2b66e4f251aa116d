/*
 * Pins down how braces are marked and what completes a placeholder.
 */
import { completionOf, markPlaceholders } from './template-marks';

// "{hourly}" contains a known name and the last brace is still open, so both stay unmarked.
it('marks placeholders and braces that mean nothing', () => {
  const marks = markPlaceholders('Um {hour} {Uhr}{}{hourly} {');
  expect(marks.map(({ text, mark }) => [text, mark])).toEqual([
    ['Um ', undefined],
    ['{hour}', 'valid'],
    [' ', undefined],
    ['{Uhr}', 'invalid'],
    ['{}', 'invalid'],
    ['{hourly}', undefined],
    [' {', undefined],
  ]);
});

// Where several names fit, the last in the list wins: "{m" gives month, though minute fits too.
it.each([
  ['Es ist {d', 'aytime}'],
  ['{day', 'time}'],
  ['{m', 'onth}'],
  ['{hour} und {mi', 'nute}'],
  ['{season', '}'],
  ['{hour}', ''],
  ['{x', ''],
  ['{', ''],
  ['m', ''],
])('completes %s', (text, completion) => {
  expect(completionOf(text)).toBe(completion);
});
