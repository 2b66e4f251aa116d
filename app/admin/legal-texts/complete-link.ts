/** People type "www.haus.de" or "info@haus.de". Without what belongs before it, a browser would look for a page of ours. */
export function completeLink(address: string): string {
  const link = address.trim();
  if (!link || /^([a-z][a-z\d+-]*:|[/#])/i.test(link)) return link;
  return /^[^/\s]+@[^/\s]+$/.test(link) ? `mailto:${link}` : `https://${link}`;
}
