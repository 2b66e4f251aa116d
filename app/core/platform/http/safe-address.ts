/**
 * The one check for addresses that come from contents, packages and other people's sites. Many people write them: a
 * `javascript:` address would run with the application's own rights, a `file:` address would open a terminal's files.
 */

/** What frames and players may load. A relative address takes the page's own scheme, so it passes too. */
export function isWebAddress(address: string | null | undefined): boolean {
  return hasScheme(address, ['http:', 'https:']);
}

/** What a link may open. */
export function isLinkAddress(address: string | null | undefined): boolean {
  return hasScheme(address, ['http:', 'https:', 'mailto:', 'tel:']);
}

/** What comes from there could act as the application itself. */
export function isOwnAddress(address: string): boolean {
  return URL.canParse(address, document.baseURI) && new URL(address, document.baseURI).origin === window.location.origin;
}

function hasScheme(address: string | null | undefined, schemes: string[]): boolean {
  if (!address || !URL.canParse(address, document.baseURI)) return false;
  return schemes.includes(new URL(address, document.baseURI).protocol);
}
