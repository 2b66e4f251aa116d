/**
 * What somebody has typed as the address of a web page, made complete; nothing when it can't be one. Whoever writes only
 * "beispiel.de" means the site that nearly always answers at "www.beispiel.de". Every other address stays as it is.
 */
export function completePageAddress(typed: string): string | undefined {
  const text = typed.trim();
  const hasScheme = /^https?:\/\//i.test(text);
  // "localhost:4200" is an address, "javascript:…" is none.
  if (!text || /\s/.test(text) || (!hasScheme && /^[a-z][\w+.-]*:(?!\d)/i.test(text))) return undefined;
  const address = hasScheme ? text : `https://${text}`;
  if (!URL.canParse(address)) return undefined;
  const isPlainDomain = /^[^.]+\.[a-z]{2,}$/i.test(new URL(address).hostname);
  return hasScheme || !isPlainDomain ? address : address.replace('://', '://www.');
}

/** "https://www.beispiel.de/zoo" is called "Beispiel". Numbers are no name. */
export function siteName(address: string | undefined): string {
  if (!address) return '';
  const { hostname } = new URL(address);
  if (/^[\d.]+$|:/.test(hostname)) return '';
  const [name = ''] = hostname.split('.').filter((part) => part !== 'www');
  return name.charAt(0).toUpperCase() + name.slice(1);
}
