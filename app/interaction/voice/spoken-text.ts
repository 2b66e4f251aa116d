/** What was said, without what only writing knows: speech recognition sets its own signs. */
export function normalise(text: string): string {
  return text
    .normalize('NFC')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
}

/** Whether somebody has said this name. */
export function isNamedIn(text: string, name = ''): boolean {
  const wanted = normalise(name);
  return !!wanted && normalise(text).includes(wanted);
}
