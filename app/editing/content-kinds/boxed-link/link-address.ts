/** What somebody has typed as the address of a site, which few begin with its scheme. Empty when there is nothing. */
export function completeLinkAddress(text: string): string {
  const address = text.trim();
  return !address || /^https?:\/\//i.test(address) ? address : `https://${address}`;
}

/** The same for what is to be shown, also beside the application. Another scheme, which can't be, must not pass for the name of a site. */
export function completeWebAddress(text: string): string {
  return /^\s*([a-z]+:|\/)/i.test(text) ? text.trim() : completeLinkAddress(text);
}
