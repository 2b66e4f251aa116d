/** What somebody has typed as the address of a site, which few begin with its scheme. Empty when there is nothing. */
export function completeLinkAddress(text: string): string {
  const address = text.trim();
  return !address || /^https?:\/\//i.test(address) ? address : `https://${address}`;
}
