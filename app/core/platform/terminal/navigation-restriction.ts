/**
 * Whether an embedded site must be stopped from going to `target`.
 *
 * @param url the address its author configured
 * @param restrictionType "CurrentSite", "Domain" or "Whitelist"; anything else restricts nothing
 * @param whitelist sites; of a whole address, as staff copy it from their browser, the site counts
 */
export function restrictNavigation(
  target: string,
  url: string,
  restrictionType: string | undefined,
  whitelist: readonly string[],
): boolean {
  switch (restrictionType) {
    case 'CurrentSite':
      return parse(target)?.href !== (parse(url)?.href ?? '');
    case 'Domain':
      return !areSimilar(parse(target)?.host, parse(url)?.host);
    case 'Whitelist': {
      const origin = parse(target)?.origin;
      return !whitelist.some((site) => areSimilar(siteOf(site), origin));
    }
    default:
      return false;
  }
}

/** Compares two sites without regard to "https://", "www." and one final slash. An unreadable address resembles nothing. */
export function areSimilar(a: string | undefined, b: string | undefined): boolean {
  if (a === undefined || b === undefined) return false;
  return a === b || bare(a) === bare(b);
}

function bare(site: string): string {
  return site
    .replace(/^https:\/\//, '')
    .replace(/^www\./, '')
    .replace(/\/$/, '');
}

function siteOf(entry: string): string | undefined {
  const address = entry.trim();
  return parse(/^https?:\/\//i.test(address) ? address : `https://${address}`)?.origin;
}

function parse(address: string): URL | undefined {
  return URL.canParse(address) ? new URL(address) : undefined;
}
