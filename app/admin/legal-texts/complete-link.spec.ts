/*
 * Checks `completeLink` with typed addresses: missing beginnings are added, blanks around them
 * trimmed, and complete links or paths stay unchanged.
 */
import { completeLink } from './complete-link';

it.each([
  ['www.haus.de', 'https://www.haus.de'],
  [' haus.de/wir@home ', 'https://haus.de/wir@home'],
  ['info@haus.de', 'mailto:info@haus.de'],
  ['http://haus.de', 'http://haus.de'],
  ['tel:+49123', 'tel:+49123'],
  ['/privacy', '/privacy'],
])('makes a link of what people type: %s', (typed, link) => {
  expect(completeLink(typed)).toBe(link);
});
