/*
 * Checks names made from file names, including doubled separators, a name that is all ending, and
 * one without any.
 */
import { nameFromFile } from './name-from-file';

it.each([
  ['max_mustermann.jpg', 'Max Mustermann'],
  ['anna-lena.png', 'Anna Lena'],
  ['team__lead.png', 'Team  Lead'],
  ['.jpg', '.jpg'],
  ['foto', 'Foto'],
])('"%s" shows "%s"', (file, name) => expect(nameFromFile(file)).toBe(name));
