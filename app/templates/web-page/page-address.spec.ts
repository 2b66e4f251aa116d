/*
 * Checks which typed texts become addresses, and what the resulting sites are called.
 */
import { completePageAddress, siteName } from './page-address';

it.each([
  ['beispiel.de/zoo', 'https://www.beispiel.de/zoo', 'Beispiel'],
  [' www.beispiel.de ', 'https://www.beispiel.de', 'Beispiel'],
  ['http://beispiel.de', 'http://beispiel.de', 'Beispiel'],
  ['zoo.beispiel.de', 'https://zoo.beispiel.de', 'Zoo'],
  ['intranet', 'https://intranet', 'Intranet'],
  ['localhost:4200/a', 'https://localhost:4200/a', 'Localhost'],
  ['http://10.0.0.7:80/a', 'http://10.0.0.7:80/a', ''],
])('completes "%s"', (typed, address, name) => {
  // The name is taken from the completed address, as siteName parses it as a URL and
  // "beispiel.de/zoo" alone would throw.
  expect(completePageAddress(typed)).toBe(address);
  expect(siteName(address)).toBe(name);
});

it.each(['', '  ', 'javascript:alert(1)', 'ftp://beispiel.de', 'mailto:a@beispiel.de', 'zwei Wörter', 'https://'])(
  'refuses "%s"',
  (typed) => expect(completePageAddress(typed)).toBeUndefined(),
);
