/*
 * Checks that framedPage keeps a whole address within the iframe's src, and throws for one that
 * isn't a web address.
 */
import { framedPage } from './framed-page';

it('shows the page of an address, whatever stands in it', () => {
  const address = 'https://beispiel.de/?a="><script>alert(1)</script>&b=1';
  const { body } = new DOMParser().parseFromString(framedPage(address), 'text/html');
  // One element in all: the markup in the address has stayed text.
  expect([body.querySelector('iframe')?.getAttribute('src'), body.querySelectorAll('*').length]).toEqual([address, 1]);
  expect(() => framedPage('javascript:alert(1)')).toThrow();
});
