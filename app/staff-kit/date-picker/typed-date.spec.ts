/*
 * Runs `completeDate` over a table of typed texts. The year is passed in as 2026, so that "25.12."
 * gets the same year whenever the tests run.
 */
import { type DateParts, completeDate } from './typed-date';

it.each<[text: string, parts: DateParts, completed: string | undefined]>([
  ['12.1.27', 'day', '12.1.2027'],
  ['25.12.', 'day', '25.12.2026'],
  [' 3. 4. 2028 ', 'day', '3.4.2028'],
  ['12.1.2', 'day', undefined],
  ['morgen', 'day', undefined],
  ['9.15', 'time', '9:15'],
  ['9.15 Uhr', 'time', '9:15'],
  ['0915', 'time', '09:15'],
  ['9', 'time', '9:00'],
  ['', 'time', undefined],
  ['12.1.27 9.15', 'day and time', '12.1.2027 9:15'],
  ['1.2. 14 Uhr', 'day and time', '1.2.2026 14:00'],
])('"%s" as a %s is %s', (text, parts, completed) => {
  expect(completeDate(text, parts, 2026)).toBe(completed);
});
