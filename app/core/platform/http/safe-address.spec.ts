/*
 * Puts each address through both checks at once, so a row shows where they differ: `mailto:` and
 * `tel:` pass for links only.
 */
import { isLinkAddress, isWebAddress } from './safe-address';

// URL parsing drops the leading space and the line break, so ` java\nscript:` still counts as
// `javascript:`.
it.each([
  ['https://example.org/bus', true, true],
  ['/assets/spiel.html', true, true],
  ['mailto:info@example.org', false, true],
  ['tel:+49123', false, true],
  ['javascript:alert(1)', false, false],
  [' java\nscript:alert(1)', false, false],
  ['data:text/html,<script>alert(1)</script>', false, false],
  ['file:///etc/passwd', false, false],
  ['https://', false, false],
  ['', false, false],
  [undefined, false, false],
])('lets frames load %j: %s, and links open it: %s', (address, isForFrames, isForLinks) => {
  expect([isWebAddress(address), isLinkAddress(address)]).toEqual([isForFrames, isForLinks]);
});
